#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo::StoreDescTool {

Text BuildPointName(RewardType type);

}  // namespace Kelvo::StoreDescTool
