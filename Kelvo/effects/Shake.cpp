/*
 * Produces random offsets along y and z, either held in pos by a routine that play() starts, or
 * computed from a start time by ShakeUpdate() without any state.
 */
#include "Kelvo/effects/Shake.h"

#include "engine/play/ShowRandom.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace Kelvo {

// Up to rate 0.75 the strength is full; at 0.875 it is half, since 4 * 0.875 - 3 = 0.5.
Vector3 Shake::ShakeProc(float intensity, float rate) {
  float strength = (1 - MathHelper::Clamp01(4 * rate - 3)) * intensity;
  float up = showRandom().NextFloat(), ahead = showRandom().NextFloat();
  return {0, strength * (2 * up - 1), strength * (2 * ahead - 1)};
}

// Passes the share of time left, which falls from 1 to 0, so the fade of ShakeProc() runs
// backwards. After 0.25 of 2 seconds the share is 0.875 and the strength half. The early return
// also keeps a duration of 0 from being a divisor.
Vector3 Shake::ShakeUpdate(double startTime, float intensity, float duration) {
  double left = startTime + duration - frameTime.game;
  if (startTime > frameTime.game || left <= 0) return {};
  return ShakeProc(intensity, float(left / duration));
}

void Shake::play(float shakeIntensity, float duration) {
  stop();
  if (isActiveAndEnabled()) run_ = start(run(shakeIntensity, duration));
}

Routine Shake::run(float intensity, float duration) {
  pos = {};
  for (float elapsed = 0; elapsed < duration; co_await nextFrame()) {
    // While time stands still, the offset is kept; the loop still waits for the next frame.
    if (frameTime.delta == 0) continue;
    elapsed += frameTime.delta;
    pos = ShakeProc(intensity, elapsed / duration);
  }
  pos = {};
}

}  // namespace Kelvo
