#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace Kelvo::ItemDescTool {

// In the colour of its grade, if wanted.
Text BuildName(ItemType type, bool hasColor, bool returnNull);

}  // namespace Kelvo::ItemDescTool
