#pragma once
#include "Kelvo/Base.h"

namespace KelvoBattleLib {
class ItemMaterialList;
}

namespace Kelvo::SellHelper {

// Check for something precious among what is sold; its key is a text of "messagewindow".
struct Checker : Object {
  explicit Checker(Text key) : key(std::move(key)) {}
  void SetFound() { found = true; }
  Text GetDispTitle() const;
  const Text key;
  bool found = false;
};
List<Ref<Checker>> checkItems(const ItemMaterialList& list);  // stacks are never precious

// Asks first when anything precious was found.
void CheckSellingSpecialItem(Callback<> action, const Text& messageKey, const List<Ref<Checker>>& checks);

}  // namespace Kelvo::SellHelper
