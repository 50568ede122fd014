/*
 * Looks up the texts for reward points, with the text of the reward type as the key.
 */
#include "Kelvo/ui/game/StoreDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo::StoreDescTool {

Text BuildPointName(RewardType type) { return LocalStringMgr::getString("pointnames", toText(type)); }
Text BuildGetPointText(RewardType type, int64_t value) {
  return LocalStringMgr::getFormat("getpointtexts", toText(type), {value});
}

}  // namespace Kelvo::StoreDescTool
