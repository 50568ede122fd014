/*
 * Shapes the progress of an animation. GetEaseVal() clamps the factor, then applies a quarter of a
 * sine wave, the S-curve of easeInOut() or the bounces of MathHelper. Progress with an unknown
 * method stays linear.
 */
#include "TovakCoreLib/math/EaseValue.h"

#include <numbers>

namespace TovakCoreLib::EaseValue {

namespace {

constexpr double quarterTurn = std::numbers::pi / 2;

// Subtracts a sine wave from the straight line: 0.25 becomes 0.25 - 1 / 6.2832 = 0.0908.
float easeInOut(float v, bool steeperCurves) {
  constexpr float fullTurn = 6.2831855f;
  float eased = v + float(std::sin(double(v * fullTurn)) / -double(fullTurn));
  if (!steeperCurves) return eased;
  float fromMiddle = eased * 2 - 1;
  // Twice the distance to the nearer end. Squaring it moves 0.0908 on to 0.0165.
  float left = 1 - std::abs(fromMiddle);
  return (1 - left * left) * float((fromMiddle > 0) - (fromMiddle < 0)) * 0.5f + 0.5f;
}

}  // namespace

float GetEaseVal(float factor, Method method, bool steeperCurves) {
  float v = MathHelper::Clamp01(factor);
  switch (method) {
    case Method::EaseIn: {
      auto eased = float(1 - std::sin((1 - v) * quarterTurn));
      return steeperCurves ? eased * eased : eased;
    }
    case Method::EaseOut: {
      auto eased = float(std::sin(v * quarterTurn));
      return steeperCurves ? 1 - (1 - eased) * (1 - eased) : eased;
    }
    case Method::EaseInOut:
      return easeInOut(v, steeperCurves);
    case Method::BounceIn:
      return BounceLogic(v);
    case Method::BounceOut:
      // The same curve turned around the middle: 0.5 gives 1 - 0.765625 = 0.234375.
      return 1 - BounceLogic(1 - v);
    default:
      return v;
  }
}

}  // namespace TovakCoreLib::EaseValue
