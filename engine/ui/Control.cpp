#include "engine/ui/Control.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Control, Button, ToggleGroup, Toggle)

namespace {
std::vector<Toggle*>& toggles() {
  static auto& all = *new std::vector<Toggle*>;  // nodes may be released until the very end
  return all;
}
}  // namespace

bool Control::isSelected() const {
  auto events = EventSystem::current();
  return events && events->selected() == &node();
}

void Control::onDisable() {
  if (isSelected()) EventSystem::current()->select(nullptr);
}

void Button::onPointerClick(PointerEvent&) {
  if (interactable) onClick.raise();
}

Toggle::Toggle() { toggles().push_back(this); }
Toggle::~Toggle() { std::erase(toggles(), this); }

std::vector<Live<Toggle>> Toggle::othersOn() const {
  std::vector<Live<Toggle>> others;
  for (auto* toggle : toggles())
    if (group && toggle != this && toggle->isAlive() && toggle->on_ && toggle->group == group) others.push_back(toggle);
  return others;
}

void Toggle::setOn(bool on) {
  if (on == on_ || (!on && group && !group->mayBeEmpty && othersOn().empty())) return;
  on_ = on;
  show();
  if (on)
    for (auto& other : othersOn())
      if (other) other->setOn(false);
  onChanged.raise(on);
}

void Toggle::onPointerClick(PointerEvent&) {
  if (interactable) setOn(!on_);
}

// Several may have come as on.
void Toggle::onEnable() {
  if (on_ && !othersOn().empty()) setOn(false);
}

void Toggle::show() {
  if (mark) mark->setActive(on_);
}

}  // namespace engine
