#include "Kelvo/ui/controls/ButtonHandler.h"

#include "engine/ui/Canvas.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"

namespace Kelvo {

bool ButtonHandler::interactable() const {
  return !List(checkers_).any([](auto& checker) { return !checker->Check(); });
}

void ButtonHandler::setEnable() { setDisable(empty); }

void ButtonHandler::setDisable(List<Ref<IChecker>> checkers) {
  checkers_ = std::move(checkers);
  RefreshGraphics();
}

void ButtonHandler::setPressed(bool pressed) {
  pressed_ = pressed;
  RefreshGraphics();
}

void ButtonHandler::RefreshGraphics() {
  if (isAutoRefreshGraphics_ && isAlive()) darken(node(), (interactable() ? 1 : 0.7f) * (pressed_ ? 0.85f : 1));
}

void ButtonHandler::darken(const Node& node, float factor) {
  for (auto* component : node.components()) {
    auto* graphic = dynamic_cast<Graphic*>(component);
    if (!graphic) continue;
    if (!originalColors_.has(*graphic)) originalColors_.set(*graphic, graphic->colour);
    auto& original = *originalColors_.find(*graphic);
    graphic->colour = original * Colour{factor, factor, factor, 1};
  }
  for (auto* child : node.children())
    if (child->active()) darken(*child, factor);
}

void ButtonHandler::onClick() {
  if (CustomRaycaster::IsLocked()) return;
  for (int i = 0; i < checkers_.size(); ++i) {  // a check may replace them all
    auto checker = checkers_[i];
    if (checker->Check()) continue;
    OnButtonClick.raise(node(), true);
    checker->OnFailed();
    return;
  }
  OnButtonClick.raise(node(), false);
  actions.raise();
  actions2.raise(node());
  setPressed(false);
}

}  // namespace Kelvo
