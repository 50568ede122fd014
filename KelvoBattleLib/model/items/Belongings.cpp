#include "KelvoBattleLib/model/items/Belongings.h"

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace KelvoBattleLib {

namespace {

auto hasId(uint64_t id) {
  return [id](auto& item) { return item->Id == id; };
}
auto isOfType(ItemType type) {
  return [type](auto& entry) { return entry->itemType() == type; };
}

void setFlag(ItemSchema& item, ItemFlag flag, bool on) { on ? item.SetFlag(flag) : item.UnsetFlag(flag); }

}  // namespace

// --- items

template <class Place>
Ref<ItemSchema> Belongings<Place>::findItem(uint64_t id) const {
  for (auto* list : Place::itemLists(place()))
    if (auto* item = list->find(hasId(id))) return *item;
  return nullptr;
}

template <class Place>
void Belongings<Place>::addItem(const Ref<ItemSchema>& item) {
  if (!item->data()) return;
  item->teamId = teamId;
  place().listFor(*item).add(item);
}

template <class Place>
bool Belongings<Place>::setItem(const Ref<ItemSchema>& item) {
  auto own = findItem(item->Id);
  if (!own) return false;
  item->teamId = teamId;
  own->CopyFrom(*item);
  return true;
}

template <class Place>
bool Belongings<Place>::removeItem(uint64_t id) {
  for (auto* list : Place::itemLists(place()))
    if (list->removeIf(hasId(id)) > 0) return true;
  return false;
}

// --- stacks

template <class Place>
Ref<MaterialSchema> Belongings<Place>::findMaterial(ItemType type) const {
  for (auto* list : Place::stackLists(place()))
    if (auto* stack = list->find(isOfType(type))) return *stack;
  return nullptr;
}

template <class Place>
int Belongings<Place>::countMaterial(ItemType type) const {
  int count = 0;
  for (auto* list : Place::stackLists(place()))
    count += list->sum([&](auto& stack) { return stack->type() == type ? stack->num : 0; });
  return count;
}

template <class Place>
int Belongings<Place>::countAllNumMaterials() const {
  int count = 0;
  for (auto* list : Place::stackLists(place())) count += list->sum([](auto& stack) { return stack->num; });
  return count;
}

template <class Place>
bool Belongings<Place>::hasMaterial(ItemType type, int amt) const {
  return amt >= 0 && findMaterial(type) && countMaterial(type) >= amt;
}

template <class Place>
Ref<MaterialSchema> Belongings<Place>::addMaterial(ItemType type, int num) {
  auto& list = place().listFor(type);
  auto* stack = list.find(isOfType(type));
  if (!stack) return list.add(make<MaterialSchema>(teamId, type, num));
  (*stack)->num += num;
  return *stack;
}

template <class Place>
Ref<MaterialSchema> Belongings<Place>::removeMaterial(ItemType type, int amt) {
  auto stack = findMaterial(type);
  if (!stack) throw Error("[removeMaterial] insufficient material (no material)");
  if (stack->num < amt) throw Error("[removeMaterial] insufficient material");
  stack->num -= amt;
  if (stack->num == 0)
    for (auto* list : Place::stackLists(place())) list->remove(stack);
  return stack;
}

// --- both

template <class Place>
void Belongings<Place>::add(const Ref<IBelongItem>& entry) {
  if (auto stack = entry.as<MaterialSchema>())
    addMaterial(stack->type(), stack->num);
  else
    addItem(entry.as<ItemSchema>());
}

template <class Place>
void Belongings<Place>::remove(const Ref<IBelongItem>& entry) {
  if (auto stack = entry.as<MaterialSchema>())
    removeMaterial(stack->type(), stack->num);
  else
    removeItem(entry->ID());
}

template <class Place>
void Belongings<Place>::foreachAllMaterials(FunctionRef<void(const Ref<MaterialSchema>&)> func) const {
  for (auto* list : Place::stackLists(place()))
    for (auto& stack : *list) func(stack);
}

template <class Place>
List<Ref<MaterialSchema>> Belongings<Place>::FindAllMaterials(FunctionRef<bool(const MaterialSchema&)> filter) const {
  List<Ref<MaterialSchema>> found = empty;
  foreachAllMaterials([&](auto& stack) {
    if (filter(*stack)) found.add(stack);
  });
  return found;
}

template <class Place>
void Belongings<Place>::removeInvalidItems() {
  auto isInvalid = [](auto& entry) { return !entry->data(); };
  for (auto* list : Place::itemLists(place())) list->removeIf(isInvalid);
  for (auto* list : Place::stackLists(place())) list->removeIf(isInvalid);
}

template <class Place>
void Belongings<Place>::lockItem(ItemSchema& item, bool isLocked) {
  setFlag(item, ItemFlag::Locked, isLocked);
}
template <class Place>
void Belongings<Place>::hideCostume(ItemSchema& item, bool isHide) {
  setFlag(item, ItemFlag::HideCostume, isHide);
}

template class Belongings<Inventory>;
template class Belongings<WarehouseInfo>;

}  // namespace KelvoBattleLib
