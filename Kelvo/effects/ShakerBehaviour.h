#pragma once
#include "engine/play/Curve.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Value of a wave at `progress`, out of `total` seconds.
namespace Waves {
float CalcSineWave(float waveCycle, float amplitude, float total, float progress);    // fades out
float CalcSineBiWave(float waveCycle, float amplitude, float total, float progress);  // fades in and out
float CalcSineCurve(float min, float max, float total, float progress);               // rises from min to max
float CalcSineBiCurve(float min, float max, float total, float progress);             // rises to max and returns to min
}  // namespace Waves

// Shakes its node randomly, along a wave, or along a curve.
class ShakerBehaviour : public Component {
 public:
  ENUM(Wavelet, RANDOM_XYZ, RANDOM_XY, RANDOM_X, RANDOM_Y, RANDOM_Z, SINE_X, SINE_X_BI, SINE_Y, SINE_Y_BI, SINE_Z,
       SINE_Z_BI, ANIMATION_X, ANIMATION_Y, ANIMATION_Z);
  ENUM(TimeType, FrameTime, SmoothFrameTime, FixedTime, RealTime);
  static Curve defaultCurve();

  bool playOnDemand = false;  // shakes whenever it is activated
  bool isometric = false;     // shakes diagonally, for an isometric view
  Wavelet wavelet{};
  float waveCycle = 6;     // waves in one shake
  float amplitude = 0.1f;  // largest offset
  float duration = 1;      // seconds
  bool loop = false;
  float startDelay = 0;
  Curve animationCurve = defaultCurve();
  bool vibrate = false;     // also vibrates the device
  bool resetOnStop = true;  // returns to the original position
  TimeType timeType = TimeType::SmoothFrameTime;
  FIELDS(named("m_playOnDemand", playOnDemand), named("m_isometric", isometric), named("m_wavelet", wavelet),
         named("m_waveCycle", waveCycle), named("m_amplitude", amplitude), named("m_duration", duration),
         named("m_loop", loop), named("m_startDelay", startDelay), named("m_animationCurve", animationCurve),
         named("m_vibrate", vibrate), named("m_resetOnStop", resetOnStop), named("m_timeType", timeType))

  Event<bool> OnShaking;  // true when it starts, false when it stops
  bool IsShaking() const { return shaking_; }
  const Vector3& PivotPosition() const { return rest_; }

  void Apply(Wavelet shape, float cycle, float maxOffset, const Curve& curve, bool vibrates);
  void Shake(bool useDelay);
  void Shake(float seconds);
  void Shake(Wavelet shape, float cycle, float maxOffset, float seconds, const Curve& curve, bool vibrates);
  void DoShake();
  void StopShaking();

  void onBegin() override { rest_ = node().pos(); }
  void onEnable() override;
  void onDisable() override { StopShaking(); }
  void onFrame() override;

 private:
  Routine shakeLater(float delay);
  void step();
  void place(int axis, float offset);

  Vector3 rest_;
  double startTime_ = 0;  // real time
  float time_ = 0, untilStop_ = 0;
  bool shaking_ = false;
  Handle waiting_;
};

}  // namespace Kelvo
