#pragma once
#include "Kelvo/ui/motion/ValueTween.h"

namespace Kelvo {

// Lets its node grow or shrink evenly. One that runs once and doesn't hide goes on holding the end.
class ScaleTween : public ValueTween {
 public:
  float s = 1, e = 2;
  FIELDS(s, e, duration, hideOnFinish, easeType, style)

  void Play() { restart(); }
  static void Play(Node& node, float start, float end, float duration, bool hideOnFinish, EaseValue::Method easeType,
                   EaseValue::Style style);
  void onFrame() override;
};

// Animation from one size to another, started by calls alone.
class ScaleAni : public Component {
 public:
  bool playing = false;
  Vector3 target = Vector3::one, start = Vector3::one;
  float duration = 0.2f;
  FIELDS(playing, target, start, duration)

  void Play(const Vector3& from, const Vector3& to, float seconds);
  void onFrame() override;

 private:
  float elapsed_ = 0;
};

}  // namespace Kelvo
