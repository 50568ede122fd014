#pragma once
#include "TovakCoreLib/math/Vector3.h"

namespace TovakCoreLib {

// A rotation. Angles are in degrees, except where a name or comment says radians. Euler angles are applied in the order
// z, x, y.
struct Quaternion {
  float x = 0, y = 0, z = 0, w = 1;

  static constexpr float kEpsilon = 0.000001f;
  static const Quaternion identity;

  float& operator[](int i);
  float operator[](int i) const { return const_cast<Quaternion&>(*this)[i]; }
  constexpr void Set(float newX, float newY, float newZ, float newW) { *this = {newX, newY, newZ, newW}; }

  // Rotates by rhs first, then by lhs.
  friend Quaternion operator*(const Quaternion& lhs, const Quaternion& rhs);
  friend Vector3 operator*(const Quaternion& rotation, const Vector3& point);

  static constexpr float Dot(const Quaternion& a, const Quaternion& b) {
    return float(double(a.x) * b.x + double(a.y) * b.y + double(a.z) * b.z + double(a.w) * b.w);
  }
  static constexpr bool IsEqualUsingDot(float dot) { return dot > 1 - kEpsilon; }
  // Compares approximately. q and -q differ, although they stand for the same rotation.
  friend constexpr bool operator==(const Quaternion& a, const Quaternion& b) { return IsEqualUsingDot(Dot(a, b)); }
  bool Equals(const Quaternion& other) const;  // exactly; NaN equals NaN
  int32_t GetHashCode() const;

  // Returns a quaternion of unit length, or the identity if the length is 0.
  Quaternion normalized() const;
  static Quaternion Normalize(const Quaternion& q) { return q.normalized(); }
  void Normalize() { *this = normalized(); }
  static Quaternion Inverse(const Quaternion& rotation);

  static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }
  static Quaternion Euler(const Vector3& euler);
  Vector3 eulerAngles() const;  // from 0 to 360
  void eulerAngles(const Vector3& euler) { *this = Euler(euler); }

  static Quaternion AngleAxis(float angle, const Vector3& axis);
  void ToAngleAxis(float& angle, Vector3& axis) const;

  // Returns the shortest rotation from one direction to the other.
  static Quaternion FromToRotation(const Vector3& fromDirection, const Vector3& toDirection);
  void SetFromToRotation(const Vector3& fromDirection, const Vector3& toDirection) {
    *this = FromToRotation(fromDirection, toDirection);
  }
  // Returns a rotation that turns Vector3::forward to `forward`, with the upper side towards `upwards`.
  static Quaternion LookRotation(const Vector3& forward, const Vector3& upwards = Vector3::up);
  void SetLookRotation(const Vector3& view, const Vector3& up = Vector3::up) { *this = LookRotation(view, up); }

  static float Angle(const Quaternion& a, const Quaternion& b);
  static Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float maxDegreesDelta);
  static Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);
  static Quaternion SlerpUnclamped(const Quaternion& a, const Quaternion& b, float t);
  static Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t);
  static Quaternion LerpUnclamped(const Quaternion& a, const Quaternion& b, float t);

  static Quaternion Internal_FromEulerRad(const Vector3& euler);
  static Vector3 Internal_ToEulerRad(const Quaternion& rotation);
  static void Internal_ToAxisAngleRad(const Quaternion& q, Vector3& axis, float& angle);
  static Vector3 Internal_MakePositive(const Vector3& euler);

  // The same with angles in radians.
  static Quaternion EulerRotation(float x, float y, float z) { return Internal_FromEulerRad({x, y, z}); }
  static Quaternion EulerRotation(const Vector3& euler) { return Internal_FromEulerRad(euler); }
  static Quaternion EulerAngles(float x, float y, float z) { return Internal_FromEulerRad({x, y, z}); }
  static Quaternion EulerAngles(const Vector3& euler) { return Internal_FromEulerRad(euler); }
  void SetEulerRotation(float x, float y, float z) { *this = Internal_FromEulerRad({x, y, z}); }
  void SetEulerRotation(const Vector3& euler) { *this = Internal_FromEulerRad(euler); }
  void SetEulerAngles(float x, float y, float z) { *this = Internal_FromEulerRad({x, y, z}); }
  void SetEulerAngles(const Vector3& euler) { *this = Internal_FromEulerRad(euler); }
  Vector3 ToEuler() const { return Internal_ToEulerRad(*this); }
  Vector3 ToEulerAngles() const { return Internal_ToEulerRad(*this); }
  static Vector3 ToEulerAngles(const Quaternion& rotation) { return Internal_ToEulerRad(rotation); }
  void ToAxisAngle(Vector3& axis, float& angle) const { Internal_ToAxisAngleRad(*this, axis, angle); }
  static Quaternion AxisAngle(const Vector3& axis, float angle);
  void SetAxisAngle(const Vector3& axis, float angle) { *this = AxisAngle(axis, angle); }
};

inline constexpr Quaternion Quaternion::identity{0, 0, 0, 1};

std::string toText(const Quaternion& q);  // (0.0, 0.0, 0.0, 1.0)
std::string toText(const Quaternion& q, std::string_view numberFormat);

}  // namespace TovakCoreLib
