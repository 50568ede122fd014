#pragma once
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

#define ITEM_NAMES(...)                          \
  enum class ItemType : int32_t { __VA_ARGS__ }; \
  inline constexpr std::string_view itemNames = #__VA_ARGS__

// The items that the code uses. Negative values are currencies.
ITEM_NAMES(None, Gold = -1, Crystal = -2, Topaz = -3, Warppoint = -4, SkyLight = -5, StrengthenStone_01 = 1,
           HPPotion_01 = 9, MPPotion_01 = 12, Pet_Rename = 4247, HPPotion_ALL = 4397, MPPotion_ALL = 4398,
           rewardBox_Additive_Basic = 4402, PetExp_1 = 4809, PetExp_2 = 4810, PetExp_3 = 4811, PetExp_4 = 4812,
           Ability_PhysicalAttack_1 = 4840, Ability_MagicalAttack_1 = 4842, Ticket_CostumeSet = 5601,
           RestoreStone = 5602, Ticket_Chaos1 = 5603, Ticket_ResetSkillpoints = 5604, Ticket_Chaos2 = 6963,
           Ticket_Chaos3 = 6964, Ticket_Chaos4 = 6965, Ticket_Chaos5 = 6966, Ticket_Chaos6 = 6967,
           Ticket_SummonPet = 6968, Ticket_SummonVehicle = 6969, StrengthenStone_Weapon_01 = 6973,
           CooltimeReduce_3 = 7811, Pray_MoreTime_1 = 7816, Ticket_Identify_normal = 7824, Ticket_Identify_super = 7825,
           Percent_Up_Inherite = 7830, ChatWorldSpeaker = 7911, Ticket_SummonPet_sub = 8187,
           Ticket_SummonVehicle_sub = 8188, Percent_Up_InheriteAll = 8254);

#undef ITEM_NAMES

}  // namespace KelvoBattleLib
