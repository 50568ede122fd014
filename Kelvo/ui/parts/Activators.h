#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/KelvoBuildSetting.h"

// Buttons and switches that show and hide things without code in their window.
namespace Kelvo {

class PopUpBase;
class WidgetBase;

// The button that opens a widget.
class OpenWidget : public Component {
 public:
  Live<WidgetBase> widget;
  FIELDS(widget)
  void OnClick();
  void onWake() override;
};

// Shows a pop-up a frame later.
class DelayActiveManager : public Component {
 public:
  void SetTarget(PopUpBase& popUp);
};

// Hides its node after a while.
class AutoInactiveUI : public Component {
 public:
  float duration = 2;  // seconds
  FIELDS(duration)
  void onEnable() override { elapsed_ = 0; }
  void onFrame() override;

 private:
  float elapsed_ = 0;
};

// Hides its node in some editions.
class UIActivator : public Component {
 public:
  List<BuildStage> hideOnStages = empty;
  FIELDS(hideOnStages)
  void onEnable() override;
};

// Is there while a finger is on the screen.
class TooltipWidget : public Component {
 public:
  void Show();
  void Hide();
  void onDisable() override;

 private:
  Routine watchFinger();
  bool showing_ = false;
};

}  // namespace Kelvo
