/*
 * Turns the drags of one finger into a direction, remembering the pad's anchored position at the
 * press and restoring it in reset(), which the release, a second press and disabling share.
 */
#include "engine/ui/Joystick.h"

#include "engine/ui/Canvas.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Joystick)

bool Joystick::restsAt(const Vector2& screen) const {
  auto canvas = node().getAbove<Canvas>();
  Vector2 place;
  if (!pad || !canvas || !screenToLocal(*pad, screen, canvas->viewCamera().get(), place)) return false;
  // While held, the pad is displaced by `away`; adding this to the point tests it against the
  // resting place.
  auto away = finger_ == none ? Vector2() : pad->anchoredPos() - restingPos_;
  return pad->box().contains(place + away);
}

void Joystick::reset() {
  // Without a press, restingPos_ may never have been set, and restoring it would displace the pad.
  if (finger_ == none) return;
  finger_ = none;
  direction_ = {};
  if (pad) pad->setAnchoredPos(restingPos_);
  if (knob) knob->node().setPos({});
}

void Joystick::onPointerDown(PointerEvent& event) {
  event.dragging = true;
  if (finger_ != none) return reset();
  finger_ = event.finger;
  moved_ = false;
  if (pad) restingPos_ = pad->anchoredPos();
  if (!fixedPlace && screenToLocal(Rect::of(node()), event.pos, event.pressCamera.get(), centre_)) {
    if (pad) pad->node().setPos(centre_);
  } else {
    centre_ = pad ? Vector2(pad->node().pos()) : Vector2();
  }
}

void Joystick::onDrag(PointerEvent& event) {
  Vector2 place;
  if (event.finger != finger_ || !screenToLocal(Rect::of(node()), event.pos, event.pressCamera.get(), place)) return;
  moved_ = !event.click;
  direction_ = Vector2::ClampMagnitude((place - centre_) / radius, 1);
  if (knob) knob->node().setPos(direction_ * radius);
}

void Joystick::onPointerUp(PointerEvent& event) {
  if (event.finger != finger_) return;
  reset();
  // reset() leaves moved_ alone, so it can still choose the event here.
  if (moved_)
    onMoved.raise();
  else if (event.click)
    onTap.raise();
}

}  // namespace engine
