#pragma once
#include "Kelvo/ui/motion/ValueTween.h"

namespace Kelvo {

// Moves its node. Positions are relative to the anchors of a Rect, or to the parent if there is none. A Style::Once
// tween stops exactly at the end.
class PositionTween : public ValueTween {
 public:
  Vector3 s, e{5, 0, 0};
  bool relative = false;  // adds the node's initial position
  bool rewind = false;
  FIELDS(s, e, duration, hideOnFinish, easeType, style, relative, rewind)

  void Play(bool backwards);
  static void Play(Node& node, const Vector3& start, const Vector3& end, float duration, bool hideOnFinish,
                   EaseValue::Method easeType, EaseValue::Style style);

  void onWake() override;
  void onFrame() override;

 private:
  void apply(float v);
  Vector3 startpos_;
};

// Rotates its node. A Style::Once tween keeps the rotation of the last frame before its end.
class RotateTween : public ValueTween {
 public:
  Vector3 s, e{0, 360, 0};  // Euler angles in degrees
  FIELDS(s, e, duration, hideOnFinish, easeType, style)

  void Play() { restart(); }
  void setDuration(float seconds);  // keeps the current progress
  void onFrame() override;
};

}  // namespace Kelvo
