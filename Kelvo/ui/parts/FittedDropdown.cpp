/*
 * Lets the base class fill the list, then makes it as high as all options together and shifts it
 * by that height plus the height of the dropdown itself.
 */
#include "Kelvo/ui/parts/FittedDropdown.h"

#include "engine/ui/Layout.h"

namespace Kelvo {

void FittedDropdown::fillList() {
  Dropdown::fillList();
  if (auto lines = list->getBelow<LineLayout>(true); !lines.empty()) lines.front()->setSpacing(-1.8f);
  auto& rect = Rect::of(*list);
  // Three options with items 40 units high give 120.
  float height = Rect::of(*item).size().y * float(options().size());
  rect.setSize(Axis::Vertical, height);
  rect.setAnchoredPos({rect.anchoredPos().x, height + Rect::of(node()).size().y});
}

}  // namespace Kelvo
