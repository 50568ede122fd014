#include "Kelvo/ui/controls/PassDragToJoystick.h"

namespace Kelvo {

void PassDragToJoystick::onPointerDown(PointerEvent& event) {
  pedDown_ = event.pos;
  dragging_ = false;
}

void PassDragToJoystick::onDrag(PointerEvent& event) {
  if (!joystick) return;
  if (!std::exchange(dragging_, true)) {
    auto press = event;
    press.pos = pedDown_;
    joystick->onPointerDown(press);
  }
  joystick->onDrag(event);
}

void PassDragToJoystick::onPointerUp(PointerEvent& event) {
  if (std::exchange(dragging_, false) && joystick) joystick->onPointerUp(event);
}

}  // namespace Kelvo
