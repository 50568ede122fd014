#pragma once
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/FunctionRef.h"

// Lists of stacks and items, as used by the inventory, the temporary inventory and the warehouse.
namespace KelvoBattleLib {

// Stacks of countable items. A list may hold several stacks of the same type.
namespace Stacks {
using All = List<Ref<MaterialSchema>>;

Ref<MaterialSchema> find(const All& stacks, ItemType type);  // the first stack
int64_t count(const All& stacks, ItemType type);
int64_t countAll(const All& stacks);
// Counts all stacks. If amt is 0, returns whether there is any stack.
bool has(const All& stacks, ItemType type, int amt);
// Adds to the first stack of the type, or creates one.
Ref<MaterialSchema> add(All& stacks, uint64_t teamId, ItemType type, int num);
// Removes from the first stack only. Throws if that holds less.
Ref<MaterialSchema> removeFromFirst(All& stacks, ItemType type, int amt);
// Removes from as many stacks as necessary. Returns the amount that is still missing.
int removeFromAll(All& stacks, ItemType type, int amt);
}  // namespace Stacks

namespace Items {
using All = List<Ref<ItemSchema>>;

Ref<ItemSchema> find(const All& items, uint64_t id);
bool remove(All& items, uint64_t id);
bool isCostume(const ItemSchema& item);
}  // namespace Items

// Copies all entries to a new list, so that a callback may change the original lists.
template <class T, class... More>
List<Ref<T>> concat(const List<Ref<T>>& first, const More&... more) {
  List<Ref<T>> all = empty;
  all.addAll(first);
  (all.addAll(more), ...);
  return all;
}
template <class T>
List<Ref<T>> filtered(List<Ref<T>> entries, FunctionRef<bool(const T&)> filter) {
  entries.removeIf([&](auto& entry) { return !filter(*entry); });
  return entries;
}
// Removes null entries, and those whose type has no design row.
template <class T>
void removeInvalid(List<Ref<T>>& entries) {
  entries.removeIf([](auto& entry) { return !entry || !entry->data(); });
}

}  // namespace KelvoBattleLib
