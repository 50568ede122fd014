/*
 * Sorts item kinds into the coarser categories of world boss rewards. The result depends on the
 * kind alone, and several kinds can share a category.
 */
#include "KelvoBattleLib/tables/items/RewardTypeCategory.h"

namespace KelvoBattleLib {

RewardTypeCategory GetWorldBossRewardKind(ItemKindType kind) {
  using enum ItemKindType;
  using Category = RewardTypeCategory;
  // Both enums have names such as Equip and Material: the bare ones are item kinds, the qualified
  // ones categories.
  switch (kind) {
    case Equip:
      return Category::Equip;
    case Accessory:
      return Category::Accessory;
    case HPPotion:
    case MPPotion:
    case UseItem:
    case FatiguePotion:
      return Category::Potion;
    case SummonPet:
    case SummonVehicle:
      return Category::Summon;
    case Material:
    case Blueprint:
      return Category::Material;
    case Treasure:
      return Category::Treasure;
    case Box:
      return Category::Box;
    case OptionStone:
      return Category::OptionStone;
    case StrengthenStone:
      return Category::StrengthenStone;
    case RuneStone:
      return Category::RuneStone;
    case TovakStone:
      return Category::TovakStone;
    case Consumption:
    case Praysuccess:
    case MoreTimeDeongeon:
      return Category::Consumption;
    case RecoverDurable:
    case GaurdDurable:
      return Category::Durable;
    case TicketStore:
    case TicketChaosDungeon:
      return Category::Ticket;
    // Costume, Rune and ExpPotion are among the kinds that end here. A new kind does too until it
    // gets a case.
    default:
      return Category::Etc;
  }
}

}  // namespace KelvoBattleLib
