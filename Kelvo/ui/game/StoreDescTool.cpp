#include "Kelvo/ui/game/StoreDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo::StoreDescTool {

Text BuildPointName(RewardType type) { return LocalStringMgr::getString("pointnames", toText(type)); }

}  // namespace Kelvo::StoreDescTool
