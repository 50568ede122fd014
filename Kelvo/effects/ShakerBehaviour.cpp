/*
 * Shakes its own node around a rest position with random, sine or curve offsets. The Shake()
 * overloads set parameters or a delay and end in DoShake(), which records the rest position and
 * the start time. From then on onFrame() calls step(), which computes an offset and sets the
 * position from rest_, so offsets never add up. OnShaking reports each start and end.
 */
#include "Kelvo/effects/ShakerBehaviour.h"

#include <algorithm>
#include <cmath>

#include "engine/play/ShowRandom.h"
#include "Kelvo/effects/EffectSpawner.h"
#include "Kelvo/platform/DeviceUtil.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ShakerBehaviour)

namespace Waves {

constexpr float fullTurn = 6.2831855f, halfTurn = 3.1415927f, quarterTurn = 1.5707964f;

// The clamp holds each wave at its final value once progress passes total.
static float between(float from, float to, float share) { return from + (to - from) * std::clamp(share, 0.f, 1.f); }

// The swing fades evenly to 0. With 2 cycles, an eighth of the time is a quarter turn, so the
// result is 0.875 * amplitude.
float CalcSineWave(float waveCycle, float amplitude, float total, float progress) {
  float t = progress / total;
  return std::sin(between(0, waveCycle * fullTurn, t)) * between(amplitude, 0, t);
}
// The swing grows until half of the time and then fades: at a quarter of the time the envelope is
// half the amplitude.
float CalcSineBiWave(float waveCycle, float amplitude, float total, float progress) {
  float t = progress / total;
  float envelope = t < 0.5f ? between(0, amplitude, 2 * t) : between(amplitude, 0, (t - 0.5f) * 2);
  return std::sin(between(0, waveCycle * fullTurn, t)) * envelope;
}
// Rises quickly, then slows down: a third of the time already gives the middle between min and
// max.
float CalcSineCurve(float min, float max, float total, float progress) {
  return between(min, max, std::sin(between(0, quarterTurn, progress / total)));
}
// Reaches max at half of the time and returns to min at the end.
float CalcSineBiCurve(float min, float max, float total, float progress) {
  return between(min, max, std::sin(between(0, halfTurn, progress / total)));
}

}  // namespace Waves

Curve ShakerBehaviour::defaultCurve() {
  Curve curve;
  curve.keys = {{0, -1, 0, 1}, {1, 1, 1, 0}};
  return curve;
}

void ShakerBehaviour::onEnable() {
  if (playOnDemand) Shake(true);
}

void ShakerBehaviour::Apply(Wavelet shape, float cycle, float maxOffset, const Curve& curve, bool vibrates) {
  wavelet = shape;
  waveCycle = cycle;
  amplitude = maxOffset;
  animationCurve = curve.keys.isEmpty() ? defaultCurve() : curve;
  vibrate = vibrates;
}

// A new delayed request replaces one that is still waiting, while a running shake goes on until
// the delay is over.
void ShakerBehaviour::Shake(bool useDelay) {
  constexpr float atOnce = 0.01f;
  if (!useDelay || startDelay <= atOnce) return DoShake();
  if (waiting_) stop(waiting_);
  waiting_ = start(shakeLater(startDelay));
}
Routine ShakerBehaviour::shakeLater(float delay) {
  co_await seconds(delay);
  DoShake();
}
// The new duration is stored, so later calls without one use it too.
void ShakerBehaviour::Shake(float seconds) {
  duration = seconds;
  DoShake();
}
void ShakerBehaviour::Shake(Wavelet shape, float cycle, float maxOffset, float seconds, const Curve& curve,
                            bool vibrates) {
  Apply(shape, cycle, maxOffset, curve, vibrates);
  Shake(seconds);
}

void ShakerBehaviour::DoShake() {
  // Must come before rest_ is read: with resetOnStop it moves the node back, and otherwise a
  // restart would take a shaken position as the new rest.
  StopShaking();
  if (waiting_) stop(waiting_);
  waiting_ = nullptr;
  rest_ = node().pos();
  startTime_ = frameTime.sinceStart;
  time_ = 0;
  untilStop_ = duration;
  shaking_ = true;
  OnShaking.raise(true);
  if (vibrate && EffectSpawner::vibration) AppProgram::DoVibrate();
}

void ShakerBehaviour::StopShaking() {
  // Lets only the first call after a start raise the event and reset the position.
  if (!std::exchange(shaking_, false)) return;
  OnShaking.raise(false);
  time_ = 0;
  if (resetOnStop) node().setPos(rest_);
}

void ShakerBehaviour::onFrame() {
  if (!shaking_) return;
  if (duration > 0) step();  // avoids a division by 0
  // The end is counted in frameTime.delta whatever timeType says; timeType only affects the
  // progress of the wave. With a duration of 0 and no loop, the shake ends in its first frame.
  untilStop_ -= frameTime.delta;
  if (!loop && untilStop_ <= 0) StopShaking();
}

void ShakerBehaviour::place(int axis, float offset) {
  auto pos = rest_;
  if (axis == 1) {
    pos.y += offset;
  } else {
    float along = axis == 0 ? offset : 0, ahead = axis == 2 ? offset : 0;
    // The pair is built from the old values before either is assigned, so an offset of 1 along x
    // becomes -1 in x and 1 in z.
    if (isometric) std::tie(along, ahead) = std::pair(ahead - along, along - ahead);
    pos.x += along;
    pos.z += ahead;
  }
  node().setPos(pos);
}

void ShakerBehaviour::step() {
  using enum Wavelet;
  // Maps a random number from 0 to 1 onto -1 to 1. The random shapes return before time_ advances,
  // as they do not depend on it.
  auto chance = [] { return 2 * showRandom().NextFloat() - 1; };
  switch (wavelet) {
    case RANDOM_XYZ:
      return node().setPos(rest_ + randomInSphere() * amplitude);
    case RANDOM_X:
      return place(0, chance() * amplitude);
    case RANDOM_XY:  // the offset along y would replace the one along x
    case RANDOM_Y:
      return place(1, chance() * amplitude);
    case RANDOM_Z:
      return place(2, chance() * amplitude);
    case SINE_X:
    case SINE_Y:
    case SINE_Z:
      // Relies on SINE_X, SINE_Y and SINE_Z being two apart in the enum: SINE_Y gives 2 / 2 = axis
      // 1. The BI shapes below need the same spacing.
      place((int(wavelet) - int(SINE_X)) / 2, Waves::CalcSineWave(waveCycle, amplitude, duration, time_));
      break;
    case SINE_X_BI:
    case SINE_Y_BI:
    case SINE_Z_BI:
      place((int(wavelet) - int(SINE_X_BI)) / 2, Waves::CalcSineBiWave(waveCycle, amplitude, duration, time_));
      break;
    default:
      // The remaining shapes must follow ANIMATION_X in axis order. The curve's value is the
      // offset itself; amplitude has no effect on it.
      place(int(wavelet) - int(ANIMATION_X), animationCurve.at(time_ / duration));
  }
  // Time advances after the node is placed, so the first step shows the wave at progress 0.
  if (timeType == TimeType::RealTime)
    time_ = float(frameTime.sinceStart - startTime_);
  else
    time_ += timeType == TimeType::SmoothFrameTime ? frameTime.smoothDelta : frameTime.delta;
}

}  // namespace Kelvo
