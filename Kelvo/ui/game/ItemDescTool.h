#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {
struct ItemData;
}

namespace Kelvo::ItemDescTool {

// In the colour of its grade, if wanted.
Text BuildName(ItemType type, bool hasColor, bool returnNull);
Text BuildName(const Text& itemId);  // plain

// The picture, and one over it; both absent when there is none. Of some items each race has its own.
std::pair<TexturePath, TexturePath> getIcon(const ItemData& item, const RaceType& race);
std::pair<TexturePath, TexturePath> getIcon(const ItemData& item);  // for the signed-in character
TexturePath getSlotIconPath(int buffType);                          // marks what an item's effect takes the place of

}  // namespace Kelvo::ItemDescTool
