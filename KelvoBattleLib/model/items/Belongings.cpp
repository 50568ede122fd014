/*
 * Implements the searches and changes that the inventories share, on whatever list the caller
 * passes in. No state is kept here. Counting covers all stacks of a type, whereas adding and
 * removing start with the first one found, so an amount may be spread over several stacks.
 */
#include "KelvoBattleLib/model/items/Belongings.h"

#include <algorithm>

#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace KelvoBattleLib {

static auto isOfType(ItemType type) {
  return [type](auto& stack) { return stack->type() == type; };
}
static auto hasId(uint64_t id) {
  return [id](auto& item) { return item->Id == id; };
}

Ref<MaterialSchema> Stacks::find(const All& stacks, ItemType type) { return stacks.getIf(isOfType(type)); }

int64_t Stacks::count(const All& stacks, ItemType type) {
  // Summed in 64 bits, since several stacks together can exceed an int.
  return stacks.sum([&](auto& stack) { return stack->type() == type ? int64_t(stack->num) : 0; });
}
int64_t Stacks::countAll(const All& stacks) {
  return stacks.sum([](auto& stack) { return int64_t(stack->num); });
}
bool Stacks::has(const All& stacks, ItemType type, int amt) {
  return stacks.any(isOfType(type)) && count(stacks, type) >= amt;
}

Ref<MaterialSchema> Stacks::add(All& stacks, uint64_t teamId, ItemType type, int num) {
  auto stack = find(stacks, type);
  if (!stack) return stacks.add(make<MaterialSchema>(teamId, type, num));
  stack->addNum(num);
  return stack;
}

Ref<MaterialSchema> Stacks::removeFromFirst(All& stacks, ItemType type, int amt) {
  auto stack = find(stacks, type);
  if (!stack) throw Error("[removeMaterial] insufficient material (no material)");
  // Both checks come before the change, so the list is untouched if this throws.
  if (stack->num < amt) throw Error("[removeMaterial] insufficient material");
  stack->num -= amt;
  // An emptied stack leaves the list, but is still returned, with an amount of 0.
  if (stack->num == 0) stacks.remove(stack);
  return stack;
}

int Stacks::removeFromAll(All& stacks, ItemType type, int amt) {
  // Relies on emptied stacks being removed, so that find() gets to the next one. For 6 from stacks
  // of 3 and 5, it takes 3, then 3 more, and returns 0.
  while (amt > 0) {
    auto stack = find(stacks, type);
    if (!stack) break;
    int part = std::min(amt, stack->num);
    removeFromFirst(stacks, type, part);
    amt -= part;
  }
  return amt;
}

Ref<ItemSchema> Items::find(const All& items, uint64_t id) { return items.getIf(hasId(id)); }
bool Items::remove(All& items, uint64_t id) { return items.removeIf(hasId(id)) > 0; }
bool Items::isCostume(const ItemSchema& item) {
  auto row = item.data();
  return row && row->isCostume();
}

}  // namespace KelvoBattleLib
