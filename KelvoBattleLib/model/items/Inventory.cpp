#include "KelvoBattleLib/model/items/Inventory.h"

#include <algorithm>

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/content/CollectionTable.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(Inventory, WarehouseInfo)

namespace {

bool isCostume(const ItemSchema& item) {
  auto row = item.data();
  return row && row->isCostume();
}

template <class... Lists>
List<Ref<ItemSchema>> filterItems(FunctionRef<bool(const ItemSchema&)> filter, const Lists&... lists) {
  List<Ref<ItemSchema>> found = empty;
  for (auto* list : {&lists...})
    for (auto& item : *list)
      if (filter(*item)) found.add(item);
  return found;
}

}  // namespace

// --- what the character wears

Ref<ItemSchema> Inventory::getEquipItem(ItemSlotType slot) const {
  return equips.getIf([&](auto& worn) { return worn->equipedSlot == slot; });
}

bool Inventory::isEquiped(uint64_t itemId) const {
  return equips.any([&](auto& item) { return item->Id == itemId; });
}

void Inventory::equip(const Ref<ItemSchema>& item, ItemSlotType slot) {
  auto kept = item;  // the caller's may be the one in the list
  kept->equipedSlot = slot;
  equips.remove(kept);  // it changes its slot
  unwornListFor(*kept).remove(kept);
  equips.add(kept);
}

Ref<ItemSchema> Inventory::unequip(ItemSlotType slot) {
  auto item = getEquipItem(slot);
  if (!item) return nullptr;
  item->equipedSlot = ItemSlotType::None;
  equips.remove(item);
  return unwornListFor(*item).add(item);
}

void Inventory::addTestEquip(ItemType itemType, ItemSlotType slot) {
  auto item = ItemSchema::createTmp(itemType);
  equip(item, slot != ItemSlotType::None ? slot : item->data()->slot);
}

bool Inventory::isBetterThanEquipped(const ItemSchema& item, int chrLevel) const {
  auto row = item.data();
  if (!row) return false;
  auto worn = getEquipItem(row->slot);
  auto table = Data::table<ItemTable>();
  return !worn || table->CalcRating(*worn, chrLevel) < table->CalcRating(item, chrLevel);
}

// --- items

List<Ref<ItemSchema>>& Inventory::unwornListFor(const ItemSchema& item) { return isCostume(item) ? costumes : items; }
List<Ref<ItemSchema>>& Inventory::listFor(const ItemSchema& item) {
  return item.equiped() ? equips : unwornListFor(item);
}

List<Ref<ItemSchema>> Inventory::FindAllItems(FunctionRef<bool(const ItemSchema&)> filter, bool includeEquips) const {
  return includeEquips ? filterItems(filter, equips, items, costumes) : filterItems(filter, items, costumes);
}

void Inventory::foreachEquipItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const {
  for (auto& item : equips) func(item);
}
void Inventory::foreachAllItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const {
  for (auto* list : {&equips, &items, &costumes})
    for (auto& item : *list) func(item);
}

bool Inventory::hasCollectionMaterialItem(const CollectionData& data, const CollectionMaterial& mat, int count) const {
  return FindAllItems([&](auto& item) { return mat.CheckItem(item, data); }, false).size() >= count;
}

// --- stacks

bool Inventory::isCraftMaterial(ItemType type) {
  auto row = Data::GetItemData(type);
  return row && row->kindType == ItemKindType::Material;
}

Ref<MaterialSchema> Inventory::addMaterial(const Ref<MaterialSchema>& mat) {
  auto& list = listFor(mat->type());
  bool isFirst = !list.any([&](auto& stack) { return stack->subId == mat->subId; });
  return isFirst ? list.add(mat) : addMaterial(mat->type(), mat->num);
}

int Inventory::countMaterial(const List<ItemType>& types) const {
  return types.sum([&](auto type) { return countMaterial(type); });
}

Ref<MaterialSchema> Inventory::setMaterial(ItemType type, int num) {
  auto& list = listFor(type);
  int at = list.indexIf([&](auto& stack) { return stack->type() == type; });
  if (num < 1) {
    if (at >= 0) list.removeAt(at);
    return nullptr;
  }
  if (at < 0) return list.add(make<MaterialSchema>(teamId, type, num));
  list[at]->num = num;
  return list[at];
}

void Inventory::payMaterial(ItemType type, int amt) {
  if (amt > 0 && !hasMaterial(type, amt)) throw Error("[removeMaterial] insufficient material");
  while (amt > 0) {
    int taken = std::min(amt, findMaterial(type)->num);
    removeMaterial(type, taken);
    amt -= taken;
  }
}

// --- room

Inventory::Slots Inventory::calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems,
                                                   const List<Ref<MaterialSchema>>& addedMaterials,
                                                   bool checkProbMaterials) const {
  Slots need;
  need.bag = addedItems.count([](auto& item) { return item->data() && !isCostume(*item); });
  for (auto& mat : addedMaterials) {
    bool isCraft = !checkProbMaterials && isCraftMaterial(mat->type());
    bool isHere = (isCraft ? craftMaterials : stackables).any([&](auto& stack) { return stack->subId == mat->subId; });
    if (checkProbMaterials || !isHere) ++(isCraft ? need.craft : need.bag);
  }
  return need;
}

// --- storage

void WarehouseInfo::Clear() {
  items.clear();
  costumes.clear();
  materials.clear();
}

List<Ref<ItemSchema>>& WarehouseInfo::listFor(const ItemSchema& item) { return isCostume(item) ? costumes : items; }

void WarehouseInfo::setCountMaterial(ItemType type, int amt) {
  auto stack = findMaterial(type);
  if (!stack) return;
  stack->num = amt;
  if (amt < 1) materials.remove(stack);
}

List<Ref<ItemSchema>> WarehouseInfo::FindAllItems(FunctionRef<bool(const ItemSchema&)> filter) const {
  return filterItems(filter, items, costumes);
}
void WarehouseInfo::foreachAllItems(FunctionRef<void(const Ref<ItemSchema>&)> func) const {
  for (auto* list : {&items, &costumes})
    for (auto& item : *list) func(item);
}

bool WarehouseInfo::CollectionMaterial::operator()(const ItemSchema& item) const {
  return item.itemType() == type && !item.noImprint() && !item.equiped();
}

int WarehouseInfo::calcNeedEmptyInventory(const List<Ref<ItemSchema>>& addedItems,
                                          const List<Ref<MaterialSchema>>& addedMaterials) const {
  return addedItems.size() + addedMaterials.count([&](auto& mat) { return !findMaterial(mat->type()); });
}

}  // namespace KelvoBattleLib
