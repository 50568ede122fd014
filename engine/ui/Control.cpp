/*
 * Tracks selection and turns clicks into events for buttons and toggles. Taps and code both change
 * a toggle through setOn(), which updates the mark, switches off the others of its group and
 * raises onChanged last.
 */
#include "engine/ui/Control.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Control, Button, ToggleGroup, Toggle)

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

std::vector<Live<Toggle>> Toggle::othersOn() const {
  std::vector<Live<Toggle>> others;
  for (auto* toggle : all())
    if (group && toggle != this && toggle->isAlive() && toggle->on_ && toggle->group == group) others.push_back(toggle);
  return others;
}

void Toggle::setOn(bool on) {
  if (on == on_ || (!on && group && !group->mayBeEmpty && othersOn().empty())) return;
  // Must be set before the others are switched off: each may go off only while othersOn() finds
  // another toggle that is on.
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

// Several toggles of a group may be on in a template, but only one may stay on.
void Toggle::onEnable() {
  if (on_ && !othersOn().empty()) setOn(false);
}

void Toggle::show() {
  if (mark) mark->setActive(on_);
}

}  // namespace engine
