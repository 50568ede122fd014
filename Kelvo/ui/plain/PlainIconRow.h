#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/plain/PlainParts.h"

namespace Kelvo {

// A plain row with an icon at the left, and lines of text beside it.
struct PlainIconRow {
  Node& node;
  float side;  // size of the icon
  int lines;
  float right = look.gap;  // right margin of the lines that are added next

  PlainIconRow(Node& node, float side, int lines) : node(node), side(side), lines(lines) {
    PlainParts::setFixedLayout(node, {look.column, side + 2 * look.gap}, look.row);
  }
  Live<ItemIconWidget> addIcon(bool receivesTouches = false) const {
    auto& icon = addPlain<ItemIconWidget>(node, "icon");
    icon.node().add<CanvasGroup>().input = receivesTouches;
    Rect::of(icon.node()).setSize({side, side});
    PlainParts::pin(icon.node(), {0, 0.5f}, {look.gap, 0});
    return icon;
  }
  Live<Label> addLine(const char* name, int line, float textSize, TextSide textSide = TextSide::Left) const {
    auto& label = PlainParts::addText(node, name, {}, {}, textSize);
    label.side = textSide;
    PlainParts::shrinkToFit(label);
    place(label.node(), line);
    return label;
  }
  void place(Node& part, int line) const {
    float share = 1 / float(lines);
    PlainParts::stretch(part, {0, 1 - share * float(line + 1)}, {1, 1 - share * float(line)}, {side + 2 * look.gap, 0},
                        {right, 0});
  }
};

}  // namespace Kelvo
