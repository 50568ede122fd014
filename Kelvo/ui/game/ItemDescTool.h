#pragma once
#include "engine/scene/Live.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

// Names and descriptions of items, the same on all screens.
namespace Kelvo::ItemDescTool {

// With hasColor, the name is in the colour of its grade. With returnNull, a missing name is returned as null.
Text BuildName(ItemType type, bool hasColor = true, bool returnNull = false);
Text BuildName(const Text& itemId);                           // without colour
Text BuildNameWithStrengthen(const ItemSchema& item);         // includes the tier
Text BuildNameWithStrengthen(ItemType type, int strengthen);  // without colour if strengthen is 0
Text BuildItemNameWithCount(ItemType type, int count);
Text BuildRewardDesc(ItemType type, int min, int max);

Text BuildType(ItemType type);
Text BuildKind(ItemKindType kind);
Text BuildGradeName(GradeType grade);  // not localized
Text BuildOption(int option);
Text BuildDesc(ItemType type);            // empty for items that need no description, such as weapons
Text BuildAffectLifeTime(ItemType type);  // duration of its effect; empty if it has none
Text BuildTicketRemainPerDay(int remainCountForToday, int totalCountPerDay);
Text BuildFatiguePotionRemainPerDay(int remainCountForToday, int totalCountPerDay);

// Sets name and description. ItemOptionWidget.h has functions that show the options, too.
void Build(ItemType type, Live<Label> name, Live<Label> desc);

// Returns the icon and an overlay; both are null if there is no icon. Some items have a different icon for each race.
std::pair<TexturePath, TexturePath> getIcon(const ItemData& item, const RaceType& race);
std::pair<TexturePath, TexturePath> getIcon(const ItemData& item);  // for the race of the signed-in character
TexturePath getSlotIconPath(int buffType);                          // icon of the buff slot that an item's effect uses

}  // namespace Kelvo::ItemDescTool
