#pragma once
#include <map>

#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct ISchema;
}

namespace Kelvo {

// Rules for automatically selecting items: for each category, the names of the selected choices. Categories have the
// names of kinds of items and materials, but not their numbers.
class ItemFilterRules {
 public:
  // Purpose of the selection.
  ENUM(WidgetType, PetLevelUp, VehicleLevelUp, InventorySell, CostumeSell, PetSell, VehicleSell);
  ENUM(CategoryType, Equip, Armor, Accessory, Weapon, Consumable, Material, Pet, Vehicle,
       // named like ItemKindType
       Box, StrengthenStone, HPPotion, MPPotion, OptionStone, GuildRaidStone, Consumption, RecoverDurable, GaurdDurable,
       GuildGive, TicketStore, TicketChaosDungeon, FatiguePotion, UseItem, StrengthenPet, SummonPet, SummonVehicle,
       Praysuccess, PromoteStonePet, ExpPotion, ExpPet, Rename, TempObject, WeddingRing, Quest,
       // named like MaterialType
       Additive, Plant, Jewel, Ore, Fish, Cloth, Leather, CostumeKindType);
  ENUM(EquipType, C, Unidentified_C, B, Unidentified_B, A, Unidentified_A, S, Unidentified_S, RS, Unidentified_RS,
       Archer, Crusader, Healer, Warrior, Wizard, Warlock, Knight, Saint, Strengthen_0_5, Strengthen_6_10,
       Strengthen_11_15, Option_0, Option_1, Option_2, Option_3, Option_4);
  ENUM(PetVehicleConsumableType, Exp_1, Exp_2, Exp_3, Exp_4);
  ENUM(PetVehicleType, C, B, A, S, RS, U, UR);
  using Names = List<Text>;

  std::map<CategoryType, Names> names;

  // Reads stored rules. Names that are invalid or no longer used are left out.
  static ItemFilterRules read(const Text& stored);
  Text write() const;

  bool picks(WidgetType purpose, const ISchema& thing) const;

  bool isOn(CategoryType category, const Text& name) const;
  void set(CategoryType category, const Text& name, bool on);
  void sort();  // by the order on the pages; costumes and items keep the order in which they were selected
  // Equipment must match in grade, class, strengthening and slots, so a rule that lacks one of them would never match.
  bool isComplete(CategoryType equipment) const;

  static bool isEquipment(CategoryType category);
  static bool isItemKind(CategoryType category);      // whether the category belongs to `Consumable`
  static bool isMaterialKind(CategoryType category);  // whether the category belongs to `Material`
  static CategoryType groupOf(CategoryType category);
  static List<CategoryType> categoriesOf(CategoryType group);
  static Names choicesOf(CategoryType category);

  // Equipment has four lists of choices.
  static constexpr int equipColumns = 4;
  static Names equipChoices(int column);
};

}  // namespace Kelvo
