#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class ItemMaterialList;
}

namespace Kelvo::SellHelper {

// A check for valuable items in a sale. The key is a text of "messagewindow".
struct Checker : Object {
  explicit Checker(Text key) : key(std::move(key)) {}
  void SetFound() { found = true; }
  Text GetDispTitle() const;
  const Text key;
  bool found = false;
};
List<Ref<Checker>> checkItems(const ItemMaterialList& list);  // stacks never count as valuable

// Asks for confirmation first if any valuable items were found.
void CheckSellingSpecialItem(Callback<> action, const Text& messageKey, const List<Ref<Checker>>& checks);

}  // namespace Kelvo::SellHelper
