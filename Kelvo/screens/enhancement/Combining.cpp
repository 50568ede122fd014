/*
 * Keeps the chosen materials within the limit on their total. Additions go through of(), which
 * finds or creates the entry of a type, and then through cut(), which trims the total.
 */
#include "Kelvo/screens/enhancement/Combining.h"

#include <algorithm>

namespace Kelvo {

int CombineMaterials::count() const {
  return list_.sum([](auto& material) { return material->num; });
}

int CombineMaterials::count(ItemType type) const {
  auto chosen = list_.getIf([=](auto& material) { return material->type() == type; });
  return chosen ? chosen->num : 0;
}

bool CombineMaterials::takes(ItemType type) const { return count(type) > 0 || list_.size() < MaxMaterialType; }

MaterialSchema& CombineMaterials::of(ItemType type) {
  auto chosen = list_.getIf([=](auto& material) { return material->type() == type; });
  return *(chosen ? chosen : list_.add(make<MaterialSchema>(0, type, 0)));
}

bool CombineMaterials::add(ItemType type, int num) {
  // Ask takes() first, since of() creates an entry for any new type.
  of(type).addNum(num);
  return cut();
}

void CombineMaterials::remove(ItemType type) {
  list_.removeIf([=](auto& material) { return material->type() == type; });
}

void CombineMaterials::limitToOwned(FunctionRef<int64_t(ItemType)> owned) {
  // Compared in 64 bits, so a huge owned number isn't truncated before the minimum is taken.
  for (auto& chosen : list_) chosen->num = int(std::min<int64_t>(chosen->num, owned(chosen->type())));
  list_.removeIf([](auto& chosen) { return chosen->num <= 0; });
}

void CombineMaterials::fill(const List<Ref<MaterialSchema>>& stacks) {
  for (auto& stack : stacks) {
    if (!takes(stack->type())) return;
    of(stack->type()).num = stack->num;
    if (!cut()) return;
  }
}

bool CombineMaterials::cut() {
  int excess = count() - MaxMatCount();
  if (excess <= 0) return true;
  // With the limit at 100, entries of 99, 3 and 4 have an excess of 6: the 4 is removed, then the
  // 3 becomes 1.
  while (excess > 0) {
    auto& last = *list_.last();
    int part = std::min(excess, last.num);
    last.num -= part;
    excess -= part;
    if (last.num <= 0) list_.removeAt(list_.size() - 1);
  }
  return false;
}

}  // namespace Kelvo
