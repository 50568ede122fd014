#include "engine/ui/Joystick.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Joystick)

void Joystick::onWake() {
  if (pad) home_ = pad->node().pos();
}

void Joystick::reset() {
  finger_ = none;
  direction_ = {};
  show(home_);
}

void Joystick::show(const Vector2& centre) {
  if (pad) pad->node().setPos(centre);
  if (knob) knob->node().setPos(direction_ * radius);
}

void Joystick::onPointerDown(PointerEvent& event) {
  event.dragging = true;
  if (finger_ != none) return reset();
  finger_ = event.finger;
  moved_ = false;
  centre_ = home_;
  if (!fixedPlace) screenToLocal(Rect::of(node()), event.pos, event.pressCamera.get(), centre_);
  show(centre_);
}

void Joystick::onDrag(PointerEvent& event) {
  Vector2 place;
  if (event.finger != finger_ || !screenToLocal(Rect::of(node()), event.pos, event.pressCamera.get(), place)) return;
  moved_ = !event.click;
  direction_ = Vector2::ClampMagnitude((place - centre_) / radius, 1);
  show(centre_);
}

void Joystick::onPointerUp(PointerEvent& event) {
  if (event.finger != finger_) return;
  reset();
  if (moved_)
    onMoved.raise();
  else if (event.click)
    onTap.raise();
}

}  // namespace engine
