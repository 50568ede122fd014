#pragma once
#include "Kelvo/ui/controls/ButtonHandler.h"

namespace Kelvo {

// Tells a short press from one that lasts.
class LongPressButton : public ButtonHandler, public UpHandler {
 public:
  float HoldLimitTime = 0.5f;
  float DragStartLimit = 10;  // pixels; a finger that moves further does something else
  FIELDS(HoldLimitTime, DragStartLimit)

  Event<> onHold, onRelease;  // the latter only after the former

  void onPointerDown(PointerEvent& event) override;
  void onPointerUp(PointerEvent& event) override;
  void onFrame() override;
  void onDisable() override { release(); }

 private:
  void release();
  bool pressing_ = false, holding_ = false;
  int finger_ = 0;
  Vector2 pressedPos_;
  float time_ = 0;
};

}  // namespace Kelvo
