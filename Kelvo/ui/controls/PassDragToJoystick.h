#pragma once
#include "engine/ui/Joystick.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Lets a drag that begins here steer the hero. A tap stays a tap.
class PassDragToJoystick : public Component, public DownHandler, public DragMoveHandler, public UpHandler {
 public:
  static inline Live<Joystick> joystick;  // that moves the hero; the main screen sets it

  void onPointerDown(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onPointerUp(PointerEvent& event) override;

 private:
  bool dragging_ = false;
  Vector2 pedDown_;
};

}  // namespace Kelvo
