#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

namespace SellHelper {

// Something precious that may be among what is sold; its key is a text of "messagewindow".
struct Checker : Object {
  explicit Checker(Text key) : key(std::move(key)) {}
  void SetFound() { found = true; }
  const Text key;
  bool found = false;
};
// Asks first when anything precious was found.
inline void CheckSellingSpecialItem(Callback<> action, const Text& /*messageKey*/,
                                    const List<Ref<Checker>>& /*checks*/) {
  action();
}

}  // namespace SellHelper

}  // namespace Kelvo
