#pragma once
#include "engine/ui/Plain.h"
#include "Kelvo/screens/items/details/ItemAbilityWidget.h"
#include "Kelvo/screens/items/details/ItemAvailableClassesWidget.h"
#include "Kelvo/screens/items/details/ItemOptionWidget.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/plain/PlainStrip.h"
#include "Kelvo/ui/plain/PlainTexts.h"

namespace Kelvo {

// Adds the header of plain windows about an item: its icon, name, type and required level, the classes that can wear
// it, and how much of its strength remains for a character of a lower level.
template <class Window>
void addItemHead(Node& node, Window& window) {
  using namespace PlainParts;
  constexpr float height = 96, line = height / 4;
  auto& head = create("head", &node);
  Rect::of(head).setSize({look.column, height});
  head.add<FitContent>();
  window.icon = addPlain<ItemIconWidget>(head, "icon");
  Rect::of(window.icon->node()).setSize(Vector2::one * height);
  pin(window.icon->node(), {0, 1}, {});
  auto place = [](auto& part, float row, float indent = 0) -> auto& {
    return below(part, row * line, line, {height + look.gap + indent, 0});
  };
  auto addLine = [&](const char* name, float row, float textSize, const Colour& colour) -> Label& {
    auto& label = place(addText(head, name, textSize, TextSide::Left), row);
    label.colour = colour;
    return label;
  };
  window.tmp_name = addLine("name", 0, look.normal, look.text);
  shrinkToFit(*window.tmp_name);
  window.tmp_type = addLine("type", 1, look.small, look.faint);
  window.tmp_level = addLine("level", 2, look.small, look.text);
  constexpr float caption = 100;
  place(*window.tmp_level, 2, caption);
  auto level = PlainParts::addLine(window.tmp_level->node(), "caption", {0, 0}, {0, 1}, -caption, look.gap);
  level->setText("Required level");
  level->colour = look.faint;
  shrinkToFit(*level);
  window.availableClasses = addPlain<ItemAvailableClassesWidget>(head, "classes");
  window.availableClasses->available->setSize(look.small);
  place(*window.availableClasses, 3);
  window.efficiency = addLine("efficiency", 1, look.small, look.title);
  window.efficiency->side = TextSide::Right;
  localize(*window.efficiency, "ItemDetailWindow", "works");
}

// Add the abilities of an item, and the options in its slots.
template <class Widget>
Widget& addAbilityLines(Node& column, const char* name) {
  return addPlainLines<Widget, ItemAbilityWidgetElem>(column, name, ItemAbilityWidgetElem::plainSize);
}
inline ItemOptionGrid& addOptionLines(Node& column) {
  return addPlainLines<ItemOptionGrid, ItemOptionElem>(column, "option", {300, 64});
}

// Adds a label for a property of an item. The key is a text of "itemstatus".
inline Node& addItemMark(Node& marks, const char* key) {
  auto& label = PlainParts::addText(marks, key, {}, {}, look.small);
  label.side = TextSide::Left;
  label.colour = look.faint;
  PlainParts::localize(label, "itemstatus", key);
  return label.node();
}

}  // namespace Kelvo
