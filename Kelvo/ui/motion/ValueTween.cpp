/*
 * Turns elapsed game time into eased progress. Each advance() adds the frame's time, phaseOf()
 * folds the sum into a phase according to the style, and EaseValue shapes that phase.
 */
#include "Kelvo/ui/motion/ValueTween.h"

#include <cmath>

namespace Kelvo {

float phaseOf(EaseValue::Style style, float elapsed, float duration) {
  // A tween without duration counts as finished, which also avoids dividing by zero.
  if (duration <= 0) return 1;
  switch (style) {
    case EaseValue::Style::Once:
      return elapsed / duration;
    case EaseValue::Style::PingPong: {
      // With a duration of 2, a time of 3 gives phase 1.5, which is mirrored to 0.5 on the way
      // back.
      float phase = std::fmod(elapsed, 2 * duration) / duration;
      return phase > 1 ? 2 - phase : phase;
    }
    default:
      return std::fmod(elapsed, duration) / duration;
  }
}

// Resets the time itself, so that a tween which is already active starts over too.
void ValueTween::restart() {
  node().setActive(true);
  setEnabled(true);
  elapsed_ = 0;
}

void ValueTween::set(float seconds, bool hide, EaseValue::Method ease, EaseValue::Style repeats) {
  duration = seconds;
  hideOnFinish = hide;
  easeType = ease;
  style = repeats;
}

float ValueTween::progress() const {
  return EaseValue::GetEaseVal(phaseOf(style, elapsed_, duration), easeType, false);
}

float ValueTween::advance() {
  elapsed_ += frameTime.delta;
  return progress();
}

}  // namespace Kelvo
