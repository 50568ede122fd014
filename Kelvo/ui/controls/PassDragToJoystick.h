#pragma once
#include "engine/ui/Joystick.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Forwards drags that start on this node to the joystick. Taps are not forwarded.
class PassDragToJoystick : public Component, public DownHandler, public DragMoveHandler, public UpHandler {
 public:
  static inline Live<Joystick> joystick;  // moves the hero; set by the main screen

  void onPointerDown(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onPointerUp(PointerEvent& event) override;

 private:
  bool dragging_ = false;
  Vector2 pedDown_;
};

}  // namespace Kelvo
