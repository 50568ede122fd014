#pragma once
#include "Kelvo/ui/controls/ButtonHandler.h"

namespace Kelvo {

// A button that distinguishes a tap from a long press.
class LongPressButton : public ButtonHandler, public UpHandler {
 public:
  float HoldLimitTime = 0.5f;
  float DragStartLimit = 10;  // pixels; moving the finger further cancels the press
  FIELDS(HoldLimitTime, DragStartLimit)

  Event<> onHold, onRelease;  // onRelease is raised only after onHold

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
