#pragma once
#include "engine/ui/Joystick.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Passes drags that start on this node to the joystick. Taps are not passed on.
class PassDragToJoystick : public Component, public DragMoveHandler {
 public:
  static inline Live<Joystick> joystick;  // moves the hero; set by the main screen

  void onDrag(PointerEvent& event) override;
};

}  // namespace Kelvo
