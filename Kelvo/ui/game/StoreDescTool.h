#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo::StoreDescTool {

Text BuildPointName(RewardType type);
Text BuildGetPointText(RewardType type, int64_t value);

}  // namespace Kelvo::StoreDescTool
