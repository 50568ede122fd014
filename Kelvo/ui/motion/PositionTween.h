#pragma once
#include "Kelvo/ui/motion/ValueTween.h"

namespace Kelvo {

// Moves its node: a rectangle as seen from its anchors, others as seen from the parent. What runs once stops exactly at
// the end.
class PositionTween : public ValueTween {
 public:
  Vector3 s, e{5, 0, 0};
  bool relative = false;  // to where the node stood at first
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

// Turns its node. What runs once stays where it was in the last frame before its end.
class RotateTween : public ValueTween {
 public:
  Vector3 s, e{0, 360, 0};  // degrees about each axis
  FIELDS(s, e, duration, hideOnFinish, easeType, style)

  void Play() { restart(); }
  void setDuration(float seconds);  // and goes on from the same share of it
  void onFrame() override;
};

}  // namespace Kelvo
