/*
 * Lets clicks through only if all checkers agree, and darkens the button to match. Changes to the
 * checkers or the pressed state go through RefreshGraphics(), which runs the checkers again and
 * passes a factor down the active nodes with darken().
 */
#include "Kelvo/ui/controls/ButtonHandler.h"

#include "engine/ui/Control.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"

namespace Kelvo {

bool ButtonHandler::interactable() const {
  // Works on a copy, as Check() may replace the list. Without checkers the button is interactable.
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
  if (!isAutoRefreshGraphics_ || !isAlive()) return;
  bool refuses = !interactable();
  if (auto control = node().get<Control>()) control->looksDisabled = refuses;
  // The factors multiply: refused and pressed gives 0.7 * 0.85 = 0.595.
  darken(node(), (refuses ? 0.7f : 1) * (pressed_ ? 0.85f : 1));
}

void ButtonHandler::darken(const Node& node, float factor) {
  auto same = [](const Colour& a, const Colour& b) { return a.r == b.r && a.g == b.g && a.b == b.b; };
  for (auto* component : node.components()) {
    auto* graphic = dynamic_cast<Graphic*>(component);
    if (!graphic) continue;
    auto& colour = graphic->colour;  // only r, g and b change, not the opacity
    auto& shade = shades_.getOrAdd(*graphic);
    // Scales from the stored original, since scaling the shown colour would darken it further on
    // each refresh.
    if (!same(colour, shade.shown)) shade.original = colour;
    auto& original = shade.original;
    colour = shade.shown = {original.r * factor, original.g * factor, original.b * factor, colour.a};
  }
  for (auto* child : node.children())
    if (child->active()) darken(*child, factor);
}

void ButtonHandler::onClick() {
  if (CustomRaycaster::IsLocked()) return;
  for (int i = 0; i < checkers_.size(); ++i) {  // Check() may replace the list
    // This reference keeps the checker alive for OnFailed() if the list is replaced.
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
