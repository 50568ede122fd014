#pragma once
#include "engine/ui/Layout.h"
#include "engine/ui/Look.h"
#include "engine/ui/Plain.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/plain/PlainParts.h"

namespace Kelvo {

// Adds a scrolling list. Its cells get this size instead of that of their template.
inline SmartGrid& addPlainGrid(Node& column, std::string name, const Vector2& cell) {
  auto& grid = addPlain<SmartGrid>(column, std::move(name));
  grid.node().get<GridLayout>()->setCell(cell);
  return grid;
}

// Adds a grid without a scroll view, for a few entries that fit into its node.
template <class Cell>
SmartGrid& addPlainStrip(Node& node, const Vector2& cell) {
  auto& layout = node.add<GridLayout>();
  layout.setCell(cell);
  layout.setSpacing({look.gap, look.gap});
  auto& grid = node.add<SmartGrid>();
  grid.cell = addPlain<Cell>(node, "Cell").node();
  return grid;
}

// The same in a column. Its height adapts to the entries.
template <class Cell>
SmartGrid& addPlainLines(Node& column, std::string name, const Vector2& cell) {
  auto& lines = create(std::move(name), &column);
  Rect::of(lines).setSize(cell);
  auto& grid = addPlainStrip<Cell>(lines, cell);
  lines.get<GridLayout>()->setStretches(true);
  return grid;
}
template <class Widget, class Cell>
Widget& addPlainLines(Node& column, std::string name, const Vector2& cell) {
  auto& grid = addPlainLines<Cell>(column, std::move(name), cell);
  auto& widget = grid.node().template add<Widget>();
  widget.grid = grid;
  return widget;
}

namespace PlainParts {

// Adds a row with a caption, for parts that need an explanation. Add these to the returned node.
inline Node& addCaptionedRow(Node& column, const char* words) {
  auto& group = addPart(column, words, {}, {look.column, look.line});
  auto& line = group.add<LineLayout>();
  line.setAxis(Axis::Horizontal);
  line.setSpacing(look.margin);
  auto& caption = addPlain<Label>(group, "caption");
  caption.setSize(look.small);
  caption.colour = look.faint;
  caption.setText(words);
  return group;
}

// Places children side by side without resizing them. `share` aligns them: 0 is left, 0.5 centred, 1 right.
inline LineLayout& lineUp(Node& row, float share, float spacing) {
  auto& line = row.add<LineLayout>();
  line.setAxis(Axis::Horizontal);
  line.setAlign({share, 0.5f});
  line.setResizes(false);
  line.setStretches(false);
  line.setSpacing(spacing);
  return line;
}

}  // namespace PlainParts

}  // namespace Kelvo
