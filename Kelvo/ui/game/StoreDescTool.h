#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Names and descriptions of store entries and points.
namespace Kelvo::StoreDescTool {

Text BuildName(const StoreData& entry);
Text BuildDesc(const StoreData& entry);                        // several lines, with the placeholders of ReplaceNum()
Text ReplaceNum(const StoreData& entry, const Text& pattern);  // replaces {num}, {pointcount}, {count1} and {count2}

Text BuildPointName(RewardType type);
Text BuildPointText(RewardType type, int64_t value);
Text BuildGetPointText(RewardType type, int64_t value);

}  // namespace Kelvo::StoreDescTool
