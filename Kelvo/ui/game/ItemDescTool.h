#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

// Names and descriptions of items, the same on all screens.
namespace Kelvo::ItemDescTool {

// In the colour of its grade, if wanted. With returnNull a missing name is none.
Text BuildName(ItemType type, bool hasColor = true, bool returnNull = false);
Text BuildName(const Text& itemId);                           // plain
Text BuildNameWithStrengthen(const ItemSchema& item);         // with its tier, too
Text BuildNameWithStrengthen(ItemType type, int strengthen);  // plain when it isn't strengthened
Text BuildItemNameWithCount(ItemType type, int count);
Text BuildRewardDesc(ItemType type, int min, int max);

Text BuildType(ItemType type);
Text BuildKind(ItemKindType kind);
Text BuildGradeName(GradeType grade);  // the same in all languages
Text BuildOption(int option);
Text BuildDesc(ItemType type);            // empty for what speaks for itself, such as a weapon
Text BuildAffectLifeTime(ItemType type);  // how long its effect lasts; empty without one
Text BuildTicketRemainPerDay(int remainCountForToday, int totalCountPerDay);
Text BuildFatiguePotionRemainPerDay(int remainCountForToday, int totalCountPerDay);

// Name and description; ItemOptionWidget.h has the forms that show the options, too.
void Build(ItemType type, Live<Label> name, Live<Label> desc);

// The picture, and one over it; both absent when there is none. Of some items each race has its own.
std::pair<TexturePath, TexturePath> getIcon(const ItemData& item, const RaceType& race);
std::pair<TexturePath, TexturePath> getIcon(const ItemData& item);  // for the signed-in character
TexturePath getSlotIconPath(int buffType);                          // marks what an item's effect takes the place of

}  // namespace Kelvo::ItemDescTool
