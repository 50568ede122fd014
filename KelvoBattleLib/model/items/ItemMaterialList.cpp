/*
 * Keeps a selection as a flat list of entries, each holding an item or a count from a stack.
 * Adding and counting identify a stack by its record, while Remove() and hasMaterial() go by type.
 * pack() turns the selection into request lists, page by page: the caller passes each result as
 * the next firstIndex until it gets -1.
 */
#include "KelvoBattleLib/model/items/ItemMaterialList.h"

#include <algorithm>

#include "KelvoBattleLib/model/items/Belongings.h"

namespace KelvoBattleLib {

static bool isFull(const ItemMaterialList& list, int maxCount) { return maxCount > 0 && list.Count() >= maxCount; }

bool ItemMaterialList::AddItem(const Ref<ItemSchema>& item, int maxCount) {
  if (isFull(*this, maxCount)) return false;
  elements.add({item, nullptr, 0});
  return true;
}

bool ItemMaterialList::AddMaterial(const Ref<MaterialSchema>& mat, int num, bool stack, int maxCount) {
  auto* same = stack ? elements.find([&](auto& element) { return element.mat == mat; }) : nullptr;
  if (same)
    same->addNum(num);
  else if (isFull(*this, maxCount))
    return false;
  else
    elements.add({nullptr, mat, num});
  return true;
}

void ItemMaterialList::Remove(ItemType itemType) {
  int at = elements.indexIf([&](auto& element) { return element.itemType() == itemType; });
  if (at >= 0) elements.removeAt(at);
}

void ItemMaterialList::forEach(FunctionRef<void(ItemType, int)> callback) const {
  elements.forEach([&](auto& element) { callback(element.itemType(), element.num()); });
}
void ItemMaterialList::forEachItems(FunctionRef<void(const Ref<ItemSchema>&)> callback) const {
  elements.forEach([&](auto& element) {
    if (element.item) callback(element.item);
  });
}

int ItemMaterialList::getNumOfItem(const Ref<MaterialSchema>& mat) const {
  // Sums over entries, because a stack added with `stack` false may have several.
  return elements.sum([&](auto& element) { return element.mat == mat ? element.matNum : 0; });
}

bool ItemMaterialList::hasItem(const ItemSchema& item) const {
  return elements.any([&](auto& element) { return element.item && element.item->Id == item.Id; });
}

bool ItemMaterialList::hasMaterial(const MaterialSchema& mat, int count) const {
  return elements.any(
      [&](auto& element) { return element.mat && element.mat->subId == mat.subId && element.matNum >= count; });
}

int ItemMaterialList::pack(List<uint64_t>* items, List<Ref<MaterialSchema>>* mats, int firstIndex,
                           int maxSellItemCount) const {
  if (!elements.has(firstIndex)) return -1;
  // has() ensures that at least one entry is left, so the bounds of the clamp are in order. With 5
  // entries, firstIndex 2 and a maximum of 10, the page ends at 5.
  int end = firstIndex + std::clamp(maxSellItemCount, 1, Count() - firstIndex);
  for (int i = firstIndex; i < end; ++i) {
    auto& [item, mat, num] = elements[i];
    if (item && items) items->add(item->Id);
    // Merges by type into records without an owner: 4 and 5 of one type become a single 9.
    if (mat && mats) Stacks::add(*mats, 0, mat->type(), num);
  }
  return end;
}

}  // namespace KelvoBattleLib
