#pragma once
#include "engine/ui/Dropdown.h"
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Offers the values of an enumeration by their names in the player's language. What is chosen stays: call it each time
// that the list appears, since he may have taken another language.
template <class E>
void offerNames(Live<Dropdown> dropdown, const Text& category) {
  if (!dropdown) return;
  List<Text> names = empty;
  for (auto& value : enumNames<E>().entries()) names.add(LocalStringMgr::getString(category, Text(value.name)));
  dropdown->rename(std::move(names));
}

}  // namespace Kelvo
