/*
 * Finds the localized name of a point type, keyed by its enum text.
 */
#include "Kelvo/screens/store/StoreDescTool.h"

#include "Kelvo/core/LocalStringMgr.h"

namespace Kelvo::StoreDescTool {

Text BuildPointName(RewardType type) { return LocalStringMgr::getString("pointnames", toText(type)); }

}  // namespace Kelvo::StoreDescTool
