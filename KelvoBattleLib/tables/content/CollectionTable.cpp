/*
 * Decides which items, pets and vehicles can fill a slot of a collection, and prepares the data
 * for this once the table is loaded. OnPostLoadData() groups the collections by type and lets
 * findItemTypes() turn material names into item types. checkItemType() and CheckItem() depend on
 * that step, while CheckPet() and CheckVehicle() compare the id text directly.
 */
#include "KelvoBattleLib/tables/content/CollectionTable.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(CollectionBuff, CollectionMaterial, CollectionData)
TABLES(CollectionTable)

void CollectionMaterial::findItemTypes() {
  constexpr std::string_view crafted = "_craft";
  std::string_view name = matId;
  auto find = [](std::string_view text, ItemType& type) {
    int32_t value = 0;
    bool found = enumNames<ItemType>().find(text, true, value);
    if (found) type = ItemType(value);
    return found;
  };
  if (!find(name, itemType_)) Logger::error(matId + " is Not Exist ItemType!!!! CollectionTable Error!");
  // A name such as "Sword_craft" is looked up both whole and as "Sword". If the short name is
  // unknown, nothing is logged and itemType2_ keeps its initial value.
  if (name.ends_with(crafted)) find(name.substr(0, name.size() - crafted.size()), itemType2_);
}

Ptr<const ItemData> CollectionMaterial::getItemData() const { return Data::GetItemData(itemType_); }
Ptr<const ItemData> CollectionMaterial::getItemData2() const { return Data::GetItemData(itemType2_); }

bool CollectionMaterial::checkItemType(ItemType type) const {
  for (auto row : {getItemData(), getItemData2()})
    if (row && row->IsSubgrade(type)) return true;
  return false;
}

bool CollectionMaterial::CheckItem(const ItemSchema& item, const CollectionData& data) const {
  if (!checkItemType(item.itemType())) return false;
  if (item.noImprint() || item.equiped() || item.GetFlag(ItemFlag::Locked, true)) return false;
  auto row = item.data();
  // The grade comes from the item's table row and the other values from the item itself. A value
  // equal to its limit is enough.
  return row && row->grade >= data.limitGrade && item.tier.value >= data.limitTier &&
         item.optionSlotGrade.value >= int(data.limitSocket) && item.strengthen.value >= data.limitStrengthen;
}

bool CollectionMaterial::CheckPet(const PetSchema& pet, const TeamInfo& teamInfo) const {
  return pet.type == matId && pet.Id != teamInfo.team->selectedPetId && !pet.isSearching() &&
         !pet.GetFlag(PetVehicleFlag::Locked);
}
bool CollectionMaterial::CheckVehicle(const VehicleSchema& vehicle, const TeamInfo& teamInfo) const {
  return vehicle.type == matId && vehicle.Id != teamInfo.team->selectedVehicleId &&
         !vehicle.GetFlag(PetVehicleFlag::Locked);
}

Ref<const CollectionBuff> CollectionData::getBuffByAbilType(MonsterAbilityType ability) const {
  return buffs.getIf([&](auto& buff) { return buff->abilityType == ability; });
}

void CollectionTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  // Starting from an empty index keeps a repeated call from listing collections twice.
  datasByType_ = empty;
  for (auto [id, row] : GetAll()) {
    datasByType_.getOrAdd(row->type).add(row.get());
    // Pets and vehicles are in the index by now, but their matId is no item name, so
    // findItemTypes() would log an error for it.
    if (row->type == CollectionType::Pet || row->type == CollectionType::Vehicle) continue;
    for (auto& material : row->materials) asMutable(material).findItemTypes();
  }
}

}  // namespace KelvoBattleLib
