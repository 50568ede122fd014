#pragma once
#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>

namespace TovakCoreLib {

struct Vector2;

// A position or direction, with x to the right, y up and z forward. The ground is the x-z plane. A positive rotation
// around the vertical axis turns from forward to right. Angles are in degrees, except where a name or comment says
// radians.
//
// Components are combined in single precision. Dot products, lengths and cross products are summed in double precision
// and rounded once.
struct Vector3 {
  float x = 0, y = 0, z = 0;

  static constexpr float kEpsilon = 1e-5f;  // shorter vectors have no direction
  static constexpr float kEpsilonNormalSqrt = 1e-15f;
  static const Vector3 zero, one, up, down, left, right, forward, fwd, back, positiveInfinity, negativeInfinity;

  float& operator[](int i);
  float operator[](int i) const { return const_cast<Vector3&>(*this)[i]; }
  constexpr void Set(float newX, float newY, float newZ) { *this = {newX, newY, newZ}; }
  constexpr operator Vector2() const;  // drops z

  friend constexpr Vector3 operator+(const Vector3& a, const Vector3& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend constexpr Vector3 operator-(const Vector3& a, const Vector3& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend constexpr Vector3 operator-(const Vector3& v) { return {-v.x, -v.y, -v.z}; }
  friend constexpr Vector3 operator*(const Vector3& v, float scale) { return {v.x * scale, v.y * scale, v.z * scale}; }
  friend constexpr Vector3 operator*(float scale, const Vector3& v) { return v * scale; }
  friend constexpr Vector3 operator/(const Vector3& v, float by) { return {v.x / by, v.y / by, v.z / by}; }
  constexpr Vector3& operator+=(const Vector3& v) { return *this = *this + v; }
  constexpr Vector3& operator-=(const Vector3& v) { return *this = *this - v; }
  constexpr Vector3& operator*=(float scale) { return *this = *this * scale; }
  constexpr Vector3& operator/=(float by) { return *this = *this / by; }

  // Compares with a tolerance. The difference is computed in single precision, its square in double.
  friend constexpr bool operator==(const Vector3& a, const Vector3& b) {
    return dot(a - b, a - b) < double(kEpsilon * kEpsilon);
  }
  // Compares exactly. Hash maps need this with GetHashCode(), not `==`.
  constexpr bool Equals(const Vector3& other) const { return x == other.x && y == other.y && z == other.z; }
  int32_t GetHashCode() const;

  static constexpr Vector3 Scale(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  constexpr void Scale(const Vector3& scale) { *this = Scale(*this, scale); }
  static constexpr float Dot(const Vector3& a, const Vector3& b) { return float(dot(a, b)); }
  static constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {float(double(a.y) * b.z - double(a.z) * b.y), float(double(a.z) * b.x - double(a.x) * b.z),
            float(double(a.x) * b.y - double(a.y) * b.x)};
  }

  constexpr float sqrMagnitude() const { return float(dot(*this, *this)); }
  static constexpr float SqrMagnitude(const Vector3& v) { return v.sqrMagnitude(); }
  float magnitude() const { return float(std::sqrt(dot(*this, *this))); }
  static float Magnitude(const Vector3& v) { return v.magnitude(); }
  static float Distance(const Vector3& a, const Vector3& b) { return (a - b).magnitude(); }

  // Returns a vector of unit length, or zero if the length is at most kEpsilon.
  Vector3 GetNormalized() const;
  static Vector3 Normalize(const Vector3& v) { return v.GetNormalized(); }
  void Normalize() { *this = GetNormalized(); }

  static Vector3 Reflect(const Vector3& inDirection, const Vector3& inNormal);
  static Vector3 Project(const Vector3& vector, const Vector3& onNormal);
  static Vector3 ProjectOnPlane(const Vector3& vector, const Vector3& planeNormal);
  static Vector3 Exclude(const Vector3& excludeThis, const Vector3& fromThat) {
    return ProjectOnPlane(fromThat, excludeThis);
  }

  static float Angle(const Vector3& from, const Vector3& to);  // from 0 to 180 degrees
  // The result is positive if a positive rotation around the axis turns `from` to `to`.
  static float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis);
  static float AngleBetween(const Vector3& from, const Vector3& to);  // in radians

  static Vector3 ClampMagnitude(const Vector3& vector, float maxLength);
  static Vector3 Min(const Vector3& lhs, const Vector3& rhs);
  static Vector3 Max(const Vector3& lhs, const Vector3& rhs);

  static Vector3 Lerp(const Vector3& a, const Vector3& b, float t);
  static constexpr Vector3 LerpUnclamped(const Vector3& a, const Vector3& b, float t) { return a + (b - a) * t; }
  static Vector3 Slerp(const Vector3& a, const Vector3& b, float t);
  static Vector3 SlerpUnclamped(const Vector3& a, const Vector3& b, float t);
  static Vector3 MoveTowards(const Vector3& current, const Vector3& target, float maxDistanceDelta);
  static Vector3 RotateTowards(const Vector3& current, const Vector3& target, float maxRadiansDelta,
                               float maxMagnitudeDelta);
  // Moves towards the target like a critically damped spring with a speed limit. Pass the same currentVelocity to each
  // call.
  static Vector3 SmoothDamp(const Vector3& current, const Vector3& target, Vector3& currentVelocity, float smoothTime,
                            float maxSpeed, float deltaTime);

  // Make the vectors unit length and perpendicular to each other; the first keeps its direction.
  static void OrthoNormalize(Vector3& normal, Vector3& tangent);
  static void OrthoNormalize(Vector3& normal, Vector3& tangent, Vector3& binormal);

 private:
  static constexpr double dot(const Vector3& a, const Vector3& b) {
    return double(a.x) * b.x + double(a.y) * b.y + double(a.z) * b.z;
  }
};

inline constexpr Vector3 Vector3::zero{0, 0, 0};
inline constexpr Vector3 Vector3::one{1, 1, 1};
inline constexpr Vector3 Vector3::up{0, 1, 0};
inline constexpr Vector3 Vector3::down{0, -1, 0};
inline constexpr Vector3 Vector3::left{-1, 0, 0};
inline constexpr Vector3 Vector3::right{1, 0, 0};
inline constexpr Vector3 Vector3::forward{0, 0, 1};
inline constexpr Vector3 Vector3::fwd = forward;
inline constexpr Vector3 Vector3::back{0, 0, -1};
inline constexpr Vector3 Vector3::positiveInfinity{INFINITY, INFINITY, INFINITY};
inline constexpr Vector3 Vector3::negativeInfinity{-INFINITY, -INFINITY, -INFINITY};

std::string toText(const Vector3& v);  // (1.0, 2.5, -3.0)
std::string toText(const Vector3& v, std::string_view numberFormat);

}  // namespace TovakCoreLib
