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

// Another screen as a part of a plain one, as it stands by itself.
template <class T>
T& addScreen(Node& column, std::string name) {
  auto& screen = copy(*loadTemplate(window<T>().path), &column);
  screen.name = std::move(name);
  return *screen.template get<T>();
}

// The cross of a window that a press beside its panel closes, too.
inline void addCloseBeside(Node& node) {
  auto& beside = node.add<Image>();
  beside.bare = {0, 0, 0, 0};
  beside.hitTarget = false;
  CloseWindowBtn::addPlain(node, "close");
}

// Takes what the other parts of the column leave.
inline Node& addStage(Node& column, std::string name, float leastHeight) {
  auto& stage = addPart(column, std::move(name), {}, {look.column, leastHeight});
  auto& size = stage.add<LayoutSize>();
  size.setMin({-1, leastHeight});
  size.setFlexible({-1, 1});
  return stage;
}

// Picture and name of the thing that a window is about.
inline void addGoods(Node& column, Live<ItemIconWidget>& icon, Live<Label>& name) {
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
