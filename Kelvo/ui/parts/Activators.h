#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/KelvoBuildSetting.h"

// Components that show and hide nodes without any code in their window.
namespace Kelvo {

class PopUpBase;
class WidgetBase;

// A button that shows a widget.
class OpenWidget : public Component {
 public:
  Live<WidgetBase> widget;
  FIELDS(widget)
  void OnClick();
  void onWake() override;
};

// Shows a pop-up in the next frame.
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

// Hides its node in some build stages.
class UIActivator : public Component {
 public:
  List<BuildStage> hideOnStages = empty;
  FIELDS(hideOnStages)
  void onEnable() override;
};

// A tooltip that is shown while a finger touches the screen.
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
