#pragma once
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// Categories in the preview of possible rewards, which shows those from Equip to Etc.
ENUM(RewardTypeCategory, None, Equip, Accessory, Potion, Summon, Material, Treasure, Box, OptionStone, StrengthenStone,
     RuneStone, TovakStone, Consumption, Durable, Ticket, Etc, MaxCount);

RewardTypeCategory GetWorldBossRewardKind(ItemKindType kind);

}  // namespace KelvoBattleLib
