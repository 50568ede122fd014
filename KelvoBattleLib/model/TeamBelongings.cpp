/*
 * Finds, moves and changes what a character owns. Items pass between the inventory, the temporary
 * inventory and the warehouse, while pets and vehicles stay in two plain lists served by the same
 * templates. The selected pet and vehicle are stored as ids in the team row and looked up on each
 * call, so a lookup can return null even when an id is set.
 */
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/items/WarehouseInfo.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace KelvoBattleLib {

// --- items

Ref<ItemSchema> TeamInfo::findItem(uint64_t itemId, bool includeTempInven) const {
  auto item = inventory->findItem(itemId);
  // The temporary inventory holds materials as well as items, so its entry has to be converted.
  return item || !includeTempInven ? item : tempInventory->findItem(itemId).as<ItemSchema>();
}
Ref<ItemSchema> TeamInfo::findWarehouseItem(uint64_t itemId) const {
  // Reading a character doesn't require a warehouse, so there may be none.
  return warehouse ? warehouse->findItem(itemId) : nullptr;
}
bool TeamInfo::setItem(const Ref<ItemSchema>& item) { return inventory->setItem(item); }
bool TeamInfo::removeItemInTemp(uint64_t itemId) { return tempInventory->removeItem(itemId); }

void TeamInfo::moveItems(const List<uint64_t>& items) {
  for (auto id : items) {
    auto entry = tempInventory->findItem(id);
    // Ids that are no longer there are skipped, and the others are still moved.
    if (!entry) continue;
    entry->setBelong();
    // Added before it is removed: if add throws, the entry is still in the temporary inventory.
    inventory->add(entry);
    tempInventory->removeItem(id);
  }
}

void TeamInfo::expiredTempInventory(const List<uint64_t>& expired) { tempInventory->removeItems(expired); }

// Serves both directions between inventory and warehouse. An unknown id changes nothing. Free
// slots aren't checked here; hasEmptyWarehouse and hasEmptyInventory answer that beforehand.
template <class From, class To>
static void moveItemBetween(From& from, To& to, uint64_t itemId) {
  auto item = from.findItem(itemId);
  if (!item) return;
  from.removeItem(itemId);
  to.addItem(item);
}
// Both moves dereference the warehouse, so it has to exist.
void TeamInfo::moveItemToStorage(uint64_t itemId) { moveItemBetween(*inventory, *warehouse, itemId); }
void TeamInfo::moveItemToInventory(uint64_t itemId) { moveItemBetween(*warehouse, *inventory, itemId); }

bool TeamInfo::hasBelong(const IBelongItem& belong) const {
  // Looks in the inventory alone; what lies in the temporary inventory or the warehouse doesn't
  // count.
  return belong.isStackable() ? inventory->hasMaterial(belong.itemType(), 1) : bool(inventory->findItem(belong.ID()));
}

// --- pets and vehicles

namespace {

template <class T>
Ref<T> find(const List<Ref<T>>& owned, uint64_t id) {
  return owned.getIf([&](auto& one) { return one->Id == id; });
}

// Writes into the existing record instead of replacing the reference, so a hero that was created
// with this pet or vehicle sees the new values too. Without a matching id, nothing happens.
template <class T>
void setValues(const List<Ref<T>>& owned, const T& values) {
  for (auto& one : owned)
    if (one->Id == values.Id) one->CopyFrom(values);
}

void lock(IRebuyable& one, bool isLocked) {
  isLocked ? one.SetFlag(PetVehicleFlag::Locked) : one.UnsetFlag(PetVehicleFlag::Locked);
}

// With nothing selected there is nothing to compare with, and having table data is enough to be
// better.
template <class T>
bool isBetter(const T& one, const Ref<T>& selected) {
  return selected ? one.isBetterThan(*selected) : bool(one.data());
}

}  // namespace

Ref<PetSchema> TeamInfo::findPet(uint64_t id) const { return find(petList, id); }
Ref<VehicleSchema> TeamInfo::findVehicle(uint64_t id) const { return find(vehicleList, id); }
void TeamInfo::setPet(const PetSchema& pet) { setValues(petList, pet); }
void TeamInfo::setVehicle(const VehicleSchema& vehicle) { setValues(vehicleList, vehicle); }
void TeamInfo::lockPet(PetSchema& pet, bool isLocked) { lock(pet, isLocked); }
void TeamInfo::lockVehicle(VehicleSchema& vehicle, bool isLocked) { lock(vehicle, isLocked); }

Ref<PetSchema> TeamInfo::getSelectedPet() const { return findPet(team->selectedPetId); }
Ref<VehicleSchema> TeamInfo::getSelectedVehicle() const { return findVehicle(team->selectedVehicleId); }
Ref<PetSchema> TeamInfo::getSelectedPetOrDefault() const {
  auto selected = getSelectedPet();
  return selected ? selected : getFirstPet();
}
Ref<VehicleSchema> TeamInfo::getSelectedVehicleOrDefault() const {
  auto selected = getSelectedVehicle();
  return selected ? selected : getFirstVehicle();
}

void TeamInfo::removePet(uint64_t id) {
  // Keeps the row from naming a pet that is gone. getSelectedPetOrDefault then returns the first
  // remaining pet.
  if (team->selectedPetId == id) team->selectedPetId = 0;
  petList.removeIf([&](auto& pet) { return pet->Id == id; });
}

// Returns the removed vehicle, or null for an unknown id. If it was the selected one, its id no
// longer finds anything, and getSelectedVehicleOrDefault falls back to the first vehicle left.
Ref<VehicleSchema> TeamInfo::removeVehicle(uint64_t id) {
  auto vehicle = findVehicle(id);
  if (vehicle) vehicleList.remove(vehicle);
  return vehicle;
}

bool TeamInfo::isBetterThanCurPet(const PetSchema& pet) const { return isBetter(pet, getSelectedPet()); }
bool TeamInfo::isBetterThanCurVehicle(const VehicleSchema& vehicle) const {
  return isBetter(vehicle, getSelectedVehicle());
}

}  // namespace KelvoBattleLib
