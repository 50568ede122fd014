/*
 * Implements rotations as quaternions. turnAbout() builds nearly all of them from a unit axis and
 * an angle in radians, and Internal_ToAxisAngleRad() takes them apart again, which is how
 * SlerpUnclamped() scales a turn. Public angles are in degrees, except in AxisAngle(), and the
 * Internal functions use radians, except Internal_MakePositive(). q and -q are the same rotation,
 * so blending first picks the nearer one. Products apply the right factor first.
 */
#include "TovakCoreLib/math/Quaternion.h"

#include <algorithm>
#include <numbers>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/math/Vector2.h"

namespace TovakCoreLib {

using MathHelper::Rad2Deg;

namespace {

// One unit in the last place above MathHelper::Deg2Rad, which is used to rotate directions.
constexpr float degToRad = 0.017453292f;

// Returns the identity if the axis is zero.
Quaternion turnAbout(const Vector3& unitAxis, double radians) {
  // A zero axis would otherwise give (0, 0, 0, cos), which isn't a unit quaternion.
  if (unitAxis == Vector3::zero) return Quaternion::identity;
  Vector3 v = unitAxis * float(std::sin(radians / 2));
  // Quaternions hold half the angle: a turn by 90 degrees has w = cos(45°) = 0.7071.
  return {v.x, v.y, v.z, float(std::cos(radians / 2))};
}

// Returns q or -q, whichever is closer to `to`.
Quaternion nearer(const Quaternion& q, const Quaternion& to) {
  return Quaternion::Dot(q, to) < 0 ? Quaternion{-q.x, -q.y, -q.z, -q.w} : q;
}

}  // namespace

float& Quaternion::operator[](int i) {
  switch (i) {
    case 0:
      return x;
    case 1:
      return y;
    case 2:
      return z;
    case 3:
      return w;
  }
  throw Error("Invalid Quaternion index!");
}

Quaternion operator*(const Quaternion& lhs, const Quaternion& rhs) {
  // With these as doubles, the products and sums are exact enough to be rounded to float only
  // once, at the end.
  double x = lhs.x, y = lhs.y, z = lhs.z, w = lhs.w;
  return {float(w * rhs.x + x * rhs.w + y * rhs.z - z * rhs.y), float(w * rhs.y + y * rhs.w + z * rhs.x - x * rhs.z),
          float(w * rhs.z + z * rhs.w + x * rhs.y - y * rhs.x), float(w * rhs.w - x * rhs.x - y * rhs.y - z * rhs.z)};
}

// Applies the rotation matrix of q. This keeps the length of p only if q has unit length.
Vector3 operator*(const Quaternion& q, const Vector3& p) {
  // the products are rounded to float, their sums aren't
  float x2 = q.x * 2, y2 = q.y * 2, z2 = q.z * 2;
  double xx = q.x * x2, yy = q.y * y2, zz = q.z * z2;
  double xy = q.x * y2, xz = q.x * z2, yz = q.y * z2;
  double wx = q.w * x2, wy = q.w * y2, wz = q.w * z2;
  return {float((1 - (yy + zz)) * p.x + (xy - wz) * p.y + (xz + wy) * p.z),
          float((xy + wz) * p.x + (1 - (xx + zz)) * p.y + (yz - wx) * p.z),
          float((xz - wy) * p.x + (yz + wx) * p.y + (1 - (xx + yy)) * p.z)};
}

bool Quaternion::Equals(const Quaternion& other) const {
  // NaN equals NaN here, unlike with ==.
  auto same = [](float a, float b) { return a == b || (std::isnan(a) && std::isnan(b)); };
  return same(x, other.x) && same(y, other.y) && same(z, other.z) && same(w, other.w);
}

// The shift binds more tightly than ^, so only the hash of w is shifted.
int32_t Quaternion::GetHashCode() const { return Vector3{x, y, z}.GetHashCode() ^ MathInternal::hashOf(w) >> 1; }

Quaternion Quaternion::normalized() const {
  float length = MathHelper::Sqrt(Dot(*this, *this));
  // A zero quaternion has no direction to keep, so it becomes the identity instead of being
  // divided by 0.
  return length < MathHelper::Epsilon() ? identity : Quaternion{x / length, y / length, z / length, w / length};
}

Quaternion Quaternion::Inverse(const Quaternion& rotation) {
  float square = Dot(rotation, rotation);
  // Dividing by the squared length makes this the inverse for other lengths than 1, too. The
  // rotation must not be zero.
  return {-rotation.x / square, -rotation.y / square, -rotation.z / square, rotation.w / square};
}

Quaternion Quaternion::Euler(const Vector3& euler) { return Internal_FromEulerRad(euler * degToRad); }

Vector3 Quaternion::eulerAngles() const { return Internal_MakePositive(Internal_ToEulerRad(*this) * Rad2Deg); }

Quaternion Quaternion::AngleAxis(float angle, const Vector3& axis) {
  return turnAbout(axis.GetNormalized(), angle * (std::numbers::pi / 180));
}

Quaternion Quaternion::AxisAngle(const Vector3& axis, float angle) { return AngleAxis(angle * Rad2Deg, axis); }

void Quaternion::ToAngleAxis(float& angle, Vector3& axis) const {
  Internal_ToAxisAngleRad(*this, axis, angle);
  angle *= Rad2Deg;
}

Quaternion Quaternion::FromToRotation(const Vector3& fromDirection, const Vector3& toDirection) {
  Vector3 ahead = fromDirection, side = toDirection;
  Vector3::OrthoNormalize(ahead, side);
  // `side` is the part of the plane across `ahead`, so the two dot products are the sine and
  // cosine of the angle between the directions. Both are scaled by the length of toDirection,
  // which cancels out.
  return turnAbout(Vector3::Cross(ahead, side),
                   std::atan2(Vector3::Dot(toDirection, side), Vector3::Dot(toDirection, ahead)));
}

Quaternion Quaternion::LookRotation(const Vector3& forward, const Vector3& upwards) {
  Quaternion turn = FromToRotation(Vector3::forward, forward);
  // Views `upwards` from the turned frame. The conversion to Vector2 drops the part along
  // `forward`, which a roll can't change.
  Vector2 head = Inverse(turn) * upwards;
  // if `forward` is parallel to `upwards`, there is no roll to correct
  if (head == Vector2::zero) return turn;
  // A roll by an angle moves up to (-sin, cos), hence the signs. If `head` is (-1, 0), the roll is
  // 90 degrees. It is the right factor, so it happens before the turn and leaves `forward` in
  // place.
  return turn * turnAbout(Vector3::forward, std::atan2(-head.x, head.y));
}

float Quaternion::Angle(const Quaternion& a, const Quaternion& b) {
  float dot = Dot(a, b);
  if (IsEqualUsingDot(dot)) return 0;
  // The absolute value treats q and -q as equal. Rounding can lift the dot product above 1, where
  // acos would return NaN. A dot product of 0.7071 gives 2 * 45 = 90 degrees.
  return float(2.0 * MathHelper::Acos(std::min(std::abs(dot), 1.0f)) * Rad2Deg);
}

Quaternion Quaternion::RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegreesDelta) {
  float angle = Angle(from, to);
  // The check for 0 avoids a division by zero, and the limit of 1 keeps the turn from passing
  // `to`. With 90 degrees to go and a step of 30, t is 1/3. A negative step turns away from `to`.
  return angle == 0 ? to : SlerpUnclamped(from, to, std::min(1.0f, maxDegreesDelta / angle));
}

Quaternion Quaternion::Slerp(const Quaternion& a, const Quaternion& b, float t) {
  return SlerpUnclamped(a, b, MathHelper::Clamp01(t));
}

Quaternion Quaternion::SlerpUnclamped(const Quaternion& a, const Quaternion& b, float t) {
  Quaternion from = a.normalized();
  Vector3 axis;
  float angle;
  // The turn that leads from `from` to b. With the nearer sign its angle is at most 180 degrees,
  // so the blend takes the short way. b needs no unit length, since axis and angle don't depend on
  // it.
  Internal_ToAxisAngleRad(nearer(b, from) * Inverse(from), axis, angle);
  // t = 0 gives `from`, and t = 1 the full turn to b. Other values continue around the same axis.
  return turnAbout(axis, angle * t) * from;
}

Quaternion Quaternion::Lerp(const Quaternion& a, const Quaternion& b, float t) {
  return LerpUnclamped(a, b, MathHelper::Clamp01(t));
}

Quaternion Quaternion::LerpUnclamped(const Quaternion& a, const Quaternion& b, float t) {
  // Without this, blending q with -q would pass through zero, although both are the same rotation.
  Quaternion to = nearer(b, a);
  Quaternion mixed{a.x + (to.x - a.x) * t, a.y + (to.y - a.y) * t, a.z + (to.z - a.z) * t, a.w + (to.w - a.w) * t};
  // The straight line between two unit quaternions runs inside the unit sphere, so the length has
  // to be restored.
  return mixed.normalized();
}

Quaternion Quaternion::Internal_FromEulerRad(const Vector3& euler) {
  // Rolls around z first, then pitches around x, then yaws around y. Internal_ToEulerRad() relies
  // on this order.
  return turnAbout(Vector3::up, euler.y) * turnAbout(Vector3::right, euler.x) * turnAbout(Vector3::forward, euler.z);
}

Vector3 Quaternion::Internal_ToEulerRad(const Quaternion& rotation) {
  Quaternion q = rotation.normalized();
  Vector3 right = q * Vector3::right, up = q * Vector3::up, forward = q * Vector3::forward;
  // The cosine of the pitch. It is never negative, so the pitch stays between -90 and 90 degrees.
  float level = std::hypot(right.y, up.y);
  // A positive pitch looks down, hence the minus.
  float x = std::atan2(-forward.y, level);
  // Gimbal lock: when looking straight up or down, yaw and roll are the same rotation. All of it is returned as yaw.
  if (level < 1e-6f) return {x, std::atan2(-right.z, right.x), 0};
  return {x, std::atan2(forward.x, forward.z), std::atan2(right.y, up.y)};
}

void Quaternion::Internal_ToAxisAngleRad(const Quaternion& q, Vector3& axis, float& angle) {
  Vector3 v{q.x, q.y, q.z};
  float length = v.magnitude();
  // Without a rotation any axis fits. Returning `right` keeps the axis at unit length.
  axis = length > 0 ? v / length : Vector3::right;
  // Ranges from 0 to a full turn. A negative w gives more than 180 degrees: with a length of
  // 0.7071 and w = -0.7071 it is 2 * 135 = 270.
  angle = 2 * std::atan2(length, q.w);
}

Vector3 Quaternion::Internal_MakePositive(const Vector3& euler) {
  // the range is shifted by a tolerance of 0.0001 radians
  auto positive = [](float e) { return e < -0.0057295775f ? e + 360 : e > 359.99426f ? e - 360 : e; };
  // -90 becomes 270, but -0.001 stays, so that a rounding error around 0 doesn't jump to almost
  // 360.
  return {positive(euler.x), positive(euler.y), positive(euler.z)};
}

std::string toText(const Quaternion& q) { return format("({0:F1}, {1:F1}, {2:F1}, {3:F1})", q.x, q.y, q.z, q.w); }

std::string toText(const Quaternion& q, std::string_view numberFormat) {
  return format("({0}, {1}, {2}, {3})", FormatValue(q.x).text(numberFormat), FormatValue(q.y).text(numberFormat),
                FormatValue(q.z).text(numberFormat), FormatValue(q.w).text(numberFormat));
}

}  // namespace TovakCoreLib
