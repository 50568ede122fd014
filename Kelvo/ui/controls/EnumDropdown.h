#pragma once
#include "engine/ui/Dropdown.h"
#include "Kelvo/core/data/LocalStringMgr.h"

namespace Kelvo {

// Fills the dropdown with the localized names of an enum's values, and keeps the selection. Call it each time the
// dropdown is shown, since the language may have changed.
template <class E>
void offerNames(Live<Dropdown> dropdown, const Text& category) {
  if (!dropdown) return;
  List<Text> names = empty;
  for (auto& value : enumNames<E>().entries()) names.add(LocalStringMgr::getString(category, Text(value.name)));
  dropdown->rename(std::move(names));
}

}  // namespace Kelvo
