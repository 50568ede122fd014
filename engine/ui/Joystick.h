#pragma once
#include "engine/ui/Pointer.h"
#include "engine/ui/Rect.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// On-screen joystick that can be grabbed anywhere on its node. One finger moves it; a second finger releases it.
class Joystick : public Component, public DownHandler, public DragMoveHandler, public UpHandler {
 public:
  Live<Rect> pad;      // child that moves to the position of the touch
  Live<Rect> knob;     // child of the pad that follows the finger
  float radius = 100;  // maximum distance of the knob from its centre
  FIELDS(pad, knob, radius)

  static inline bool fixedPlace = false;  // if true, the pads of all joysticks stay at their resting positions

  const Vector2& direction() const { return direction_; }  // length from 0 to 1
  bool restsAt(const Vector2& screen) const;  // whether the pad covers this position while it isn't touched
  void reset();                               // releases the joystick without raising an event

  Event<> onTap;    // touched and released without being moved
  Event<> onMoved;  // released after it was moved

  void onDisable() override { reset(); }
  void onPointerDown(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onPointerUp(PointerEvent& event) override;

 private:
  static constexpr int none = -1;
  int finger_ = none;
  bool moved_ = false;
  Vector2 direction_, centre_;
  Vector2 restingPos_;  // resting position of the pad, relative to its anchors
};

}  // namespace engine
