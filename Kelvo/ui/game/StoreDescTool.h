#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Names of the store's goods and of points.
namespace Kelvo::StoreDescTool {

Text BuildName(const StoreData& entry);
Text BuildDesc(const StoreData& entry);                        // in lines, with the places that ReplaceNum fills
Text ReplaceNum(const StoreData& entry, const Text& pattern);  // {num}, {pointcount}, {count1}, {count2}

Text BuildPointName(RewardType type);
Text BuildPointText(RewardType type, int64_t value);
Text BuildGetPointText(RewardType type, int64_t value);

}  // namespace Kelvo::StoreDescTool
