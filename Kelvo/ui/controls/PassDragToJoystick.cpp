#include "Kelvo/ui/controls/PassDragToJoystick.h"

namespace Kelvo {

void PassDragToJoystick::onDrag(PointerEvent& event) {
  if (!joystick) return;
  auto press = event;
  press.pos = event.pressPos;
  joystick->onPointerDown(press);
  joystick->onDrag(event);
  // The joystick receives the rest of the touch itself, since this node may be hidden before the finger is lifted.
  event.pressed = event.dragged = joystick->node();
}

}  // namespace Kelvo
