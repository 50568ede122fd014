/*
 * Implements the vector geometry that needs square roots, trigonometry or checks. Vectors too
 * short to have a direction are caught before a division, usually by returning zero or an input.
 * Slerp and RotateTowards share a helper that splits a rotation into two perpendicular axes and an
 * angle, which in turn relies on OrthoNormalize. SmoothDamp keeps its state in the caller's
 * velocity.
 */
#include "TovakCoreLib/math/Vector3.h"

#include <algorithm>
#include <array>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace TovakCoreLib {

using namespace MathHelper;

float& Vector3::operator[](int i) {
  switch (i) {
    case 0:
      return x;
    case 1:
      return y;
    case 2:
      return z;
  }
  throw Error("Invalid Vector3 index!");
}

int32_t Vector3::GetHashCode() const {
  using MathInternal::hashOf;
  // Shifts come before ^, so y and z are each shifted first and the order of the components
  // affects the hash.
  return hashOf(x) ^ hashOf(y) << 2 ^ hashOf(z) >> 2;
}

Vector3 Vector3::GetNormalized() const {
  float length = magnitude();
  return length > kEpsilon ? *this / length : zero;
}

Vector3 Vector3::Reflect(const Vector3& inDirection, const Vector3& inNormal) {
  // Expects a normal of unit length, since the product isn't divided by its square.
  return inDirection + -2 * Dot(inNormal, inDirection) * inNormal;
}

Vector3 Vector3::Project(const Vector3& vector, const Vector3& onNormal) {
  float square = Dot(onNormal, onNormal);
  // Dividing by the square makes the length of onNormal irrelevant; one that is almost 0 has no
  // direction to project on.
  return square < Epsilon() ? zero : onNormal * Dot(vector, onNormal) / square;
}

Vector3 Vector3::ProjectOnPlane(const Vector3& vector, const Vector3& planeNormal) {
  float square = Dot(planeNormal, planeNormal);
  return square < Epsilon() ? vector : vector - planeNormal * Dot(vector, planeNormal) / square;
}

float Vector3::Angle(const Vector3& from, const Vector3& to) {
  float lengths = Sqrt(from.sqrMagnitude() * to.sqrMagnitude());
  if (lengths < kEpsilonNormalSqrt) return 0;
  // Clamping keeps rounding errors from giving Acos a value beyond 1, which would be NaN.
  return Acos(Clamp(Dot(from, to) / lengths, -1.0f, 1.0f)) * Rad2Deg;
}

float Vector3::SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis) {
  float angle = Angle(from, to);
  float side = Dot(axis, Cross(from, to));
  // Without this check NaN would fail both comparisons below and pass for an angle of 0.
  if (std::isnan(side)) throw Error("SignedAngle: a component is NaN");
  // From forward to right about up is +90, and the way back is -90. If the cross product has no
  // part along the axis, as for parallel vectors, the result is 0.
  return side > 0 ? angle : side < 0 ? -angle : 0;
}

float Vector3::AngleBetween(const Vector3& from, const Vector3& to) {
  // In radians, unlike Angle. A vector too short to normalize makes the dot product 0 and the
  // result a quarter turn.
  return Acos(Clamp(Dot(from.GetNormalized(), to.GetNormalized()), -1.0f, 1.0f));
}

Vector3 Vector3::ClampMagnitude(const Vector3& vector, float maxLength) {
  float square = vector.sqrMagnitude();
  // A zero vector is returned here, before the division. (3, 4, 0) limited to 2 becomes (1.2, 1.6,
  // 0).
  return double(maxLength) * maxLength >= square ? vector : vector / Sqrt(square) * maxLength;
}

Vector3 Vector3::Min(const Vector3& lhs, const Vector3& rhs) {
  // The qualified name is needed, as Min alone would find this class's own method.
  return {MathHelper::Min(lhs.x, rhs.x), MathHelper::Min(lhs.y, rhs.y), MathHelper::Min(lhs.z, rhs.z)};
}

Vector3 Vector3::Max(const Vector3& lhs, const Vector3& rhs) {
  auto larger = [](float a, float b) { return MathHelper::Max(std::array{a, b}); };
  return {larger(lhs.x, rhs.x), larger(lhs.y, rhs.y), larger(lhs.z, rhs.z)};
}

Vector3 Vector3::Lerp(const Vector3& a, const Vector3& b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }

Vector3 Vector3::MoveTowards(const Vector3& current, const Vector3& target, float maxDistanceDelta) {
  Vector3 way = target - current;
  float square = way.sqrMagnitude();
  // The square drops the sign of the step. From 0 to 10 along an axis, -3 leads to -3, but -12
  // covers the distance and returns 10.
  if (square == 0 || double(maxDistanceDelta) * maxDistanceDelta >= square) return target;
  return current + way / Sqrt(square) * maxDistanceDelta;
}

Vector3 Vector3::SmoothDamp(const Vector3& current, const Vector3& target, Vector3& currentVelocity, float smoothTime,
                            float maxSpeed, float deltaTime) {
  // Keeps the division below from being by 0.
  smoothTime = MathHelper::Max(std::array{0.0001f, smoothTime});
  float omega = 2 / smoothTime;
  double x = omega * deltaTime;
  // Approximates exp(-x) closely for small x: x = 1 gives 1 / 2.715, about 0.368.
  auto decay = float(1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x));

  Vector3 change = current - target;
  float maxChange = maxSpeed * smoothTime;
  // Limits the distance to be covered and thereby the speed; aim then replaces the target at this
  // shorter distance.
  if (float square = change.sqrMagnitude(); square > maxChange * maxChange) change = change / Sqrt(square) * maxChange;
  Vector3 aim = current - change;

  Vector3 temp = (currentVelocity + omega * change) * deltaTime;
  // temp must be computed first, as it needs the velocity from before this step. The caller passes
  // the new velocity in again next time.
  currentVelocity = (currentVelocity - omega * temp) * decay;
  Vector3 output = aim + (change + temp) * decay;
  // Positive if the output lies beyond the target as seen from current: on the way from 0 to 10,
  // an output of 10.5 gives 10 * 0.5.
  if (dot(target - current, output - target) > 0) {  // it would overshoot the target
    output = target;
    currentVelocity = zero;
  }
  return output;
}

namespace {

// The rotation of one direction to another, in their common plane.
struct Turn {
  // Both vectors must be longer than kEpsilon, which the callers check. OrthoNormalize turns the
  // two copies into unit axes, with side pointing towards `to`, so the angle is between 0 and pi.
  // From forward to right it is Atan2(1, 0), a quarter turn.
  Turn(const Vector3& from, const Vector3& to) : ahead(from), side(to) {
    Vector3::OrthoNormalize(ahead, side);
    radians = Atan2(Dot(to, side), Dot(to, ahead));
  }
  Vector3 by(float angle) const { return ahead * Cos(angle) + side * Sin(angle); }

  Vector3 ahead, side;
  float radians;
};

}  // namespace

Vector3 Vector3::Slerp(const Vector3& a, const Vector3& b, float t) { return SlerpUnclamped(a, b, Clamp01(t)); }

Vector3 Vector3::SlerpUnclamped(const Vector3& a, const Vector3& b, float t) {
  float from = a.magnitude(), to = b.magnitude();
  if (std::min(from, to) <= kEpsilon) return LerpUnclamped(a, b, t);
  Turn turn(a, b);
  // Direction and length are interpolated separately: halfway between lengths 1 and 3 the length
  // is 2, at half the angle.
  return turn.by(turn.radians * t) * (from + (to - from) * t);
}

Vector3 Vector3::RotateTowards(const Vector3& current, const Vector3& target, float maxRadiansDelta,
                               float maxMagnitudeDelta) {
  float from = current.magnitude(), to = target.magnitude();
  if (std::min(from, to) <= kEpsilon) return MoveTowards(current, target, maxMagnitudeDelta);
  Turn turn(current, target);
  float length = from + Clamp(to - from, -maxMagnitudeDelta, maxMagnitudeDelta);
  // The upper limit stops the turn at the target; a negative maxRadiansDelta turns away from it.
  return turn.by(std::min(turn.radians, maxRadiansDelta)) * length;
}

// Changes both arguments in place. The fallback crosses the normal with right, or with up if the
// normal is close to the x axis, where the product with right would vanish.
void Vector3::OrthoNormalize(Vector3& normal, Vector3& tangent) {
  normal.Normalize();
  // With unit length first, the remainder of the tangent depends on its direction only; if nearly
  // parallel, it is too short and becomes zero.
  tangent = ProjectOnPlane(tangent.GetNormalized(), normal).GetNormalized();
  // if the tangent is parallel to the normal, any perpendicular vector will do
  if (tangent == zero) tangent = Cross(normal, std::abs(normal.x) < 0.7f ? right : up).GetNormalized();
}

void Vector3::OrthoNormalize(Vector3& normal, Vector3& tangent, Vector3& binormal) {
  OrthoNormalize(normal, tangent);
  Vector3 third = Cross(normal, tangent);
  // The third axis is fixed except for its sign, which follows the side the given binormal was on.
  binormal = Dot(binormal, third) < 0 ? -third : third;
}

std::string toText(const Vector3& v) { return format("({0:F1}, {1:F1}, {2:F1})", v.x, v.y, v.z); }

std::string toText(const Vector3& v, std::string_view numberFormat) {
  return format("({0}, {1}, {2})", FormatValue(v.x).text(numberFormat), FormatValue(v.y).text(numberFormat),
                FormatValue(v.z).text(numberFormat));
}

}  // namespace TovakCoreLib
