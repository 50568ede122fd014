#pragma once
#include "engine/scene/Template.h"
#include "engine/ui/Control.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Plain.h"
#include "Kelvo/Classes.h"
#include "Kelvo/ui/game/ItemIconWidget.h"
#include "Kelvo/ui/plain/PlainParts.h"
#include "Kelvo/ui/windows/CloseWindowBtn.h"

namespace Kelvo::PlainParts {

// Adds another screen as a part of a plain one, from its own template.
template <class T>
T& addScreen(Node& column, std::string name) {
  auto& screen = copy(*loadTemplate(std::string(windowFolder).append(typeName<T>())), &column);
  screen.name = std::move(name);
  return *screen.template get<T>();
}

// Adds a screen that fills `pages`, of which the window's tabs show one at a time.
template <class T>
T& addPage(Node& pages, std::string name) {
  auto& page = addScreen<T>(pages, std::move(name));
  Rect::of(page.node()).fill();
  page.node().setActive(false);
  return page;
}

// Adds a close button to a window that is shown by Modal. Touches beside its panel pass through, so that Modal closes
// it.
inline void addModalCloseButton(Node& node) {
  auto& beside = node.add<Image>();
  beside.bare = {0, 0, 0, 0};
  beside.hitTarget = false;
  CloseWindowBtn::addPlain(node, "close");
}

// Adds a node that takes up the height that other parts of the column leave.
inline Node& addFlexibleArea(Node& column, std::string name, float minHeight) {
  auto& stage = addPart(column, std::move(name), {}, {look.column, minHeight});
  auto& size = stage.add<LayoutSize>();
  size.setMin({-1, minHeight});
  size.setFlexible({-1, 1});
  return stage;
}

// Adds the icon and name of the item that a window is about.
inline void addItemHeader(Node& column, Live<ItemIconWidget>& icon, Live<Label>& name) {
  constexpr float side = 96;
  auto& head = addPart(column, "goods", {}, {look.column, side});
  head.add<FitContent>();
  icon = addPlain<ItemIconWidget>(head, "icon");
  Rect::of(icon->node()).setSize({side, side});
  pin(icon->node(), {0, 0.5f}, {});
  name = addText(head, "name", {}, {}, look.normal);
  name->side = TextSide::Left;
  stretch(name->node(), {0, 0}, {1, 1}, {side + look.margin, 0});
}

}  // namespace Kelvo::PlainParts
