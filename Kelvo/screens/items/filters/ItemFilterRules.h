#pragma once
#include <map>

#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct ISchema;
}

namespace Kelvo {

// By which the game picks things for the player: for each category the names of what may go. Categories have the names
// of kinds of items and materials, but not their numbers.
class ItemFilterRules {
 public:
  ENUM(WidgetType, PetLevelUp, VehicleLevelUp, InventorySell, CostumeSell, PetSell, VehicleSell);  // what it picks for
  ENUM(CategoryType, Equip, Armor, Accessory, Weapon, Consumable, Material, Pet, Vehicle,
       // kinds of items
       Box, StrengthenStone, HPPotion, MPPotion, OptionStone, GuildRaidStone, Consumption, RecoverDurable, GaurdDurable,
       GuildGive, TicketStore, TicketChaosDungeon, FatiguePotion, UseItem, StrengthenPet, SummonPet, SummonVehicle,
       Praysuccess, PromoteStonePet, ExpPotion, ExpPet, Rename, TempObject, WeddingRing, Quest,
       // and of materials
       Additive, Plant, Jewel, Ore, Fish, Cloth, Leather, CostumeKindType);
  ENUM(EquipType, C, Unidentified_C, B, Unidentified_B, A, Unidentified_A, S, Unidentified_S, RS, Unidentified_RS,
       Archer, Crusader, Healer, Warrior, Wizard, Warlock, Knight, Saint, Strengthen_0_5, Strengthen_6_10,
       Strengthen_11_15, Option_0, Option_1, Option_2, Option_3, Option_4);
  ENUM(PetVehicleConsumableType, Exp_1, Exp_2, Exp_3, Exp_4);
  ENUM(PetVehicleType, C, B, A, S, RS, U, UR);
  using Names = List<Text>;

  std::map<CategoryType, Names> names;

  // Rules as they are stored. Names that can't be read, or are of no use any more, are left out.
  static ItemFilterRules read(const Text& stored);
  Text write() const;

  bool picks(WidgetType purpose, const ISchema& thing) const;

  bool isOn(CategoryType category, const Text& name) const;
  void set(CategoryType category, const Text& name, bool on);
  void sort();  // as the pages show them; costumes and items stay as they were ticked
  // Equipment is picked by its grade, class, strength and slots, so a rule without one of them would never pick any.
  bool isComplete(CategoryType equipment) const;

  static bool isEquipment(CategoryType category);
  static bool isItemKind(CategoryType category);      // of those below `Consumable`
  static bool isMaterialKind(CategoryType category);  // of those below `Material`
  static CategoryType groupOf(CategoryType category);
  static List<CategoryType> categoriesOf(CategoryType group);
  static Names choicesOf(CategoryType category);

  // Equipment has four lists of choices.
  static constexpr int equipColumns = 4;
  static Names equipChoices(int column);
};

}  // namespace Kelvo
