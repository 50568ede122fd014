#pragma once
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/lists/SmartGrid.h"

namespace Kelvo {

// A grid without a scroll view, for the few entries that its node has room for.
template <class Cell>
SmartGrid& addPlainStrip(Node& node, const Vector2& cell) {
  auto& layout = node.add<GridLayout>();
  layout.setCell(cell);
  layout.setSpacing({look.gap, look.gap});
  auto& grid = node.add<SmartGrid>();
  grid.cell = addPlain<Cell>(node, "Cell").node();
  return grid;
}

}  // namespace Kelvo
