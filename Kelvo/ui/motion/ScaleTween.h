#pragma once
#include "Kelvo/ui/motion/ValueTween.h"

namespace Kelvo {

// Scales its node uniformly. A Style::Once tween that doesn't hide the node keeps setting the final scale.
class ScaleTween : public ValueTween {
 public:
  float s = 1, e = 2;
  FIELDS(s, e, duration, hideOnFinish, easeType, style)

  void Play() { restart(); }
  static void Play(Node& node, float start, float end, float duration, bool hideOnFinish, EaseValue::Method easeType,
                   EaseValue::Style style);
  void onFrame() override;
};

// Animates a node from one scale to another. Only Play() starts it.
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
