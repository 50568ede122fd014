#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// Base class of buttons, sliders, text fields and other controls. Pressing a control selects it.
class Control : public Component, public SelectHandler {
 public:
  bool interactable = true;  // if false, it still receives touches but ignores them
  FIELDS(interactable)
  bool looksDisabled = false;  // drawn as disabled but still clickable, for example to explain why it refuses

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

// Group of toggles, of which at most one is on.
class ToggleGroup : public Component {
 public:
  bool mayBeEmpty = false;  // allows switching off the toggle that is on
  FIELDS(mayBeEmpty)
};

class Toggle : public Control, public ClickHandler, public Listed<Toggle> {
 public:
  Live<ToggleGroup> group;
  Live<Node> mark;  // shown while the toggle is on
  FIELDS(base<Control>(this), group, mark, named("on", on_))

  bool on() const { return on_; }
  void setOn(bool on);
  Event<bool> onChanged;  // raised for changes by the player and by code

  void onPointerClick(PointerEvent&) override;
  void onWake() override { show(); }
  void onEnable() override;

 private:
  std::vector<Live<Toggle>> othersOn() const;
  void show();
  bool on_ = false;
};

}  // namespace engine
