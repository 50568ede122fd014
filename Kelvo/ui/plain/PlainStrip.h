#pragma once
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/lists/SmartGrid.h"

namespace Kelvo {

// A list that scrolls, with cells of this size.
inline SmartGrid& addPlainGrid(Node& column, std::string name, const Vector2& cell) {
  auto& grid = addPlain<SmartGrid>(column, std::move(name));
  grid.node().get<GridLayout>()->setCell(cell);
  return grid;
}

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

// A widget with such a grid, as high as what it holds.
template <class Widget, class Cell>
Widget& addPlainLines(Node& column, std::string name, const Vector2& cell) {
  auto& lines = create(std::move(name), &column);
  Rect::of(lines).setSize(cell);
  auto& widget = lines.add<Widget>();
  widget.grid = addPlainStrip<Cell>(lines, cell);
  lines.get<GridLayout>()->setStretches(true);
  return widget;
}

}  // namespace Kelvo
