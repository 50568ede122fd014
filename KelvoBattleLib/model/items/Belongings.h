#pragma once
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "TovakCoreLib/base/FunctionRef.h"

// Lists of stacks and of items, for all places where a character keeps things.
namespace KelvoBattleLib {

// Stacks of countable types. There may be several of one type.
namespace Stacks {
using All = List<Ref<MaterialSchema>>;

Ref<MaterialSchema> find(const All& stacks, ItemType type);  // the first one
int64_t count(const All& stacks, ItemType type);
int64_t countAll(const All& stacks);
bool has(const All& stacks, ItemType type, int amt);  // in all together; 0 asks for any stack
// To the first of the type, or to a new one.
Ref<MaterialSchema> add(All& stacks, uint64_t teamId, ItemType type, int num);
// From the first alone; throws when that holds less.
Ref<MaterialSchema> take(All& stacks, ItemType type, int amt);
// From as many as it needs. Answers what is still owed then.
int pay(All& stacks, ItemType type, int amt);
}  // namespace Stacks

namespace Items {
using All = List<Ref<ItemSchema>>;

Ref<ItemSchema> find(const All& items, uint64_t id);
bool remove(All& items, uint64_t id);
bool isCostume(const ItemSchema& item);
}  // namespace Items

// All entries in a list of their own, so that a callback may change the lists that they stand in.
template <class T, class... More>
List<Ref<T>> together(const List<Ref<T>>& first, const More&... more) {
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
// What came as absent, and what has a type without a row.
template <class T>
void removeInvalid(List<Ref<T>>& entries) {
  entries.removeIf([](auto& entry) { return !entry || !entry->data(); });
}

}  // namespace KelvoBattleLib
