#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// Base of buttons, sliders, text fields and all else that a finger uses. A press selects it.
class Control : public Component, public SelectHandler {
 public:
  bool interactable = true;  // false: it takes the finger, and does nothing
  FIELDS(interactable)
  bool looksOff = false;  // though it still acts: it may say why it refuses

  bool isSelected() const;
  void onSelected(bool) override {}
  void onDisable() override;
};

class Button : public Control, public ClickHandler {
 public:
  FIELDS(base<Control>(this))
  Event<> onClick;
  void onPointerClick(PointerEvent&) override;
};

// Group of toggles, of which one at most is on.
class ToggleGroup : public Component {
 public:
  bool mayBeEmpty = false;  // the one that is on can be switched off
  FIELDS(mayBeEmpty)
};

class Toggle : public Control, public ClickHandler, public Listed<Toggle> {
 public:
  Live<ToggleGroup> group;
  Live<Node> mark;  // seen while it is on
  FIELDS(base<Control>(this), group, mark, named("on", on_))

  bool on() const { return on_; }
  void setOn(bool on);
  Event<bool> onChanged;  // by the finger or by code

  void onPointerClick(PointerEvent&) override;
  void onWake() override { show(); }
  void onEnable() override;

 private:
  std::vector<Live<Toggle>> othersOn() const;
  void show();
  bool on_ = false;
};

}  // namespace engine
