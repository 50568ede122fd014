#pragma once
#include "engine/ui/Pointer.h"
#include "engine/ui/Rect.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// A stick under the thumb, anywhere on its node. One finger moves it; a second one lets it go.
class Joystick : public Component, public DownHandler, public DragMoveHandler, public UpHandler {
 public:
  Live<Rect> pad;      // a child, which comes to the finger
  Live<Rect> knob;     // a child of the pad, which goes with it
  float radius = 100;  // how far the finger moves it at most
  FIELDS(pad, knob, radius)

  static inline bool fixedPlace = false;  // the pads of all stay where they are

  const Vector2& direction() const { return direction_; }  // of a length up to 1
  bool restsAt(const Vector2& screen) const;               // whether the pad lies there while nobody touches it
  void reset();                                            // as if nobody touched it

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
  Vector2 home_;  // of the pad, seen from its anchors
};

}  // namespace engine
