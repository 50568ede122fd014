#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

namespace KelvoBattleLib {

struct CollectionData;
struct ItemData;
struct ItemSchema;
struct PetSchema;
struct TeamInfo;
struct VehicleSchema;

ENUM(CollectionType, Item, Costume, Pet, Vehicle, Monster);

struct CollectionBuff : Record {
  MonsterAbilityType abilityType = MonsterAbilityType::None;
  Ref<Amount> amount;
  bool isNull() const { return abilityType == MonsterAbilityType::None; }
  FIELDS(abilityType, amount)
  COLUMNS(abilityType, orElse(amount, Amount::Point(0)))
};

// A slot of a collection, which the player fills by giving away items, pets or vehicles.
struct CollectionMaterial : Record {
  Text matId;  // id of a pet or vehicle, or name of an item, which may end with "_craft"
  int count = 0;
  int imprintCost = 0;
  bool isNull() const { return matId.isEmpty() || count == 0; }
  FIELDS(matId, count, imprintCost)

  ItemType getItemType() const { return itemType_; }
  Ptr<const ItemData> getItemData() const;
  Ptr<const ItemData> getItemData2() const;  // the item without "_craft"; null if the name doesn't end with it
  bool checkItemType(ItemType type) const;  // also true for other grades of the item, and for the item without "_craft"

  // Returns whether the player can use this item, pet or vehicle for the slot.
  bool CheckItem(const ItemSchema& item, const CollectionData& data) const;
  bool CheckPet(const PetSchema& pet, const TeamInfo& teamInfo) const;
  bool CheckVehicle(const VehicleSchema& vehicle, const TeamInfo& teamInfo) const;

 private:
  friend class CollectionTable;
  void findItemTypes();
  ItemType itemType_{};
  ItemType itemType2_{};  // the item without "_craft"
};

// A collection, which gives a permanent buff once the player has filled all its slots.
struct CollectionData : CSVTableData {
  int id = 0;
  bool disabled = false;
  CollectionType type = CollectionType::Costume;
  TexturePath icon;
  int collectCost = 0;
  // Minimum requirements for an item.
  GradeType limitGrade{};
  int limitTier = 0;
  OptionSlotNum limitSocket{};
  int limitStrengthen = 0;
  List<Ref<const CollectionBuff>> buffs;
  List<Ref<const CollectionMaterial>> materials;
  FIELDS(id, disabled, type, icon, collectCost, limitGrade, limitTier, limitSocket, limitStrengthen, buffs, materials)
  COLUMNS(id, disabled, type, icon, collectCost, limitGrade, limitTier, limitSocket, limitStrengthen, upTo<3>(buffs),
          untilEmpty(materials))

  Ref<const CollectionMaterial> getMaterial(int matIdx) const { return materials.get(matIdx); }
  Ref<const CollectionBuff> getBuffByAbilType(MonsterAbilityType ability) const;
};

class CollectionTable : public DataTable<CollectionData> {
 public:
  void OnPostLoadData(bool fromRawFiles) override;
  // Returns all collections of a type. Empty if there are none.
  List<Ptr<const CollectionData>> get(CollectionType type) const { return datasByType_.get(type); }

 private:
  Dict<CollectionType, List<Ptr<const CollectionData>>> datasByType_ = empty;
};

}  // namespace KelvoBattleLib
