/*
 * Keeps a character's stored things in three lists: items, costumes and material stacks. Mixed
 * entries go through add() and remove(), which tell stacks from items and pass them on. Items are
 * looked up by id and go to the list that listFor() picks, while stacks are looked up by type and
 * left to the Stacks helpers.
 */
#include "KelvoBattleLib/model/items/WarehouseInfo.h"

#include "KelvoBattleLib/model/items/Belongings.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(WarehouseInfo)

void WarehouseInfo::Clear() {
  // teamId is kept, as refilling the lists needs it.
  items.clear();
  costumes.clear();
  materials.clear();
}

void WarehouseInfo::add(const Ref<IBelongItem>& entry) {
  if (auto stack = entry.as<MaterialSchema>())
    addMaterial(stack->type(), stack->num);
  else
    addItem(entry.as<ItemSchema>());
}

// An item that isn't stored is ignored, but a stack that is too small throws.
void WarehouseInfo::remove(const Ref<IBelongItem>& entry) {
  if (auto stack = entry.as<MaterialSchema>())
    removeMaterial(stack->type(), stack->num);
  else
    removeItem(entry->ID());
}

void WarehouseInfo::removeInvalidItems() {
  removeInvalid(items);
  removeInvalid(costumes);
  removeInvalid(materials);
}

int WarehouseInfo::calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems,
                                          const List<Ref<MaterialSchema>>& addedMaterials) const {
  // Any item takes a slot, a stack only if its type isn't stored yet: with ore stored, two items
  // and ore need 2.
  return addedItems.size() + addedMaterials.count([&](auto& mat) { return !findMaterial(mat->type()); });
}

// --- items

List<Ref<ItemSchema>>& WarehouseInfo::listFor(const ItemSchema& item) {
  // An id doesn't tell which list was chosen here, so findItem() and removeItem() try both.
  return Items::isCostume(item) ? costumes : items;
}

Ref<ItemSchema> WarehouseInfo::findItem(uint64_t id) const {
  auto item = Items::find(items, id);
  return item ? item : Items::find(costumes, id);
}

void WarehouseInfo::addItem(const Ref<ItemSchema>& item) {
  // Items of unknown types are dropped silently.
  if (!item->data()) return;
  item->teamId = teamId;
  listFor(*item).add(item);
}

bool WarehouseInfo::setItem(const Ref<ItemSchema>& item) {
  auto own = findItem(item->Id);
  if (!own) return false;
  item->teamId = teamId;
  // The stored object stays in place and takes over the values, so whoever holds it sees them.
  own->CopyFrom(*item);
  return true;
}

bool WarehouseInfo::removeItem(uint64_t id) { return Items::remove(items, id) || Items::remove(costumes, id); }

void WarehouseInfo::lockItem(ItemSchema& item, bool isLocked) { item.SetFlag(ItemFlag::Locked, isLocked); }
void WarehouseInfo::hideCostume(ItemSchema& item, bool isHide) { item.SetFlag(ItemFlag::HideCostume, isHide); }

List<Ref<ItemSchema>> WarehouseInfo::FindAllItems(FunctionRef<bool(const ItemSchema&)> filter) const {
  return filtered(concat(items, costumes), filter);
}
void WarehouseInfo::foreachAllItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const {
  // Runs over the joined list, so func may remove items from the warehouse.
  for (auto& item : concat(items, costumes)) func(item);
}

bool WarehouseInfo::CollectionMaterial::operator()(const ItemSchema& item) const {
  return item.itemType() == type && !item.noImprint() && !item.equiped();
}

// --- stacks

Ref<MaterialSchema> WarehouseInfo::findMaterial(ItemType type) const { return Stacks::find(materials, type); }
int64_t WarehouseInfo::countMaterial(ItemType type) const { return Stacks::count(materials, type); }
int64_t WarehouseInfo::countAllNumMaterials() const { return Stacks::countAll(materials); }
// A negative amount is refused before the stacks are asked.
bool WarehouseInfo::hasMaterial(ItemType type, int amt) const { return amt >= 0 && Stacks::has(materials, type, amt); }

Ref<MaterialSchema> WarehouseInfo::addMaterial(ItemType type, int num) {
  return Stacks::add(materials, teamId, type, num);
}

void WarehouseInfo::setCountMaterial(ItemType type, int amt) {
  auto stack = findMaterial(type);
  if (!stack) return;
  stack->num = amt;
  // Setting 0 drops the stack, so setting 5 afterwards finds none and does nothing.
  if (amt < 1) materials.remove(stack);
}

Ref<MaterialSchema> WarehouseInfo::removeMaterial(ItemType type, int amt) {
  return Stacks::removeFromFirst(materials, type, amt);
}

void WarehouseInfo::payMaterial(ItemType type, int amt) {
  // Checked before any stack is touched, so a payment that fails here changes nothing. An amount
  // of 0 skips the check, because hasMaterial() would then ask for at least one stack.
  if (amt > 0 && !hasMaterial(type, amt)) throw Error("[removeMaterial] insufficient material");
  Stacks::removeFromAll(materials, type, amt);
}

List<Ref<MaterialSchema>> WarehouseInfo::FindAllMaterials(FunctionRef<bool(const MaterialSchema&)> filter) const {
  return filtered(concat(materials), filter);
}

}  // namespace KelvoBattleLib
