#pragma once
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// The headings under which a preview lists what may be won; shown from Equip to Etc.
ENUM(RewardTypeCategory, None, Equip, Accessory, Potion, Summon, Material, Treasure, Box, OptionStone, StrengthenStone,
     RuneStone, TovakStone, Consumption, Durable, Ticket, Etc, MaxCount);

RewardTypeCategory GetWorldBossRewardKind(ItemKindType kind);

}  // namespace KelvoBattleLib
