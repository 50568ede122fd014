/*
 * Provides a two-dimensional vector that borrows most of its geometry from Vector3. Arguments
 * convert implicitly to a Vector3 with z = 0, the shared code runs, and the result converts back
 * by dropping z. Tolerances and the handling of short vectors therefore follow Vector3, and a
 * change there shows up here too. Simple arithmetic is done directly on x and y.
 */
#pragma once
#include "TovakCoreLib/base/Fields.h"
#include "TovakCoreLib/math/Vector3.h"

namespace TovakCoreLib {

// A position on the screen or in an image, with x to the right and y up. Converted to a Vector3, it is in the vertical
// x-y plane, not on the ground.
struct Vector2 {
  float x = 0, y = 0;
  FIELDS(x, y)

  static constexpr float kEpsilon = Vector3::kEpsilon;
  static constexpr float kEpsilonNormalSqrt = Vector3::kEpsilonNormalSqrt;
  static const Vector2 zero, one, up, down, left, right, positiveInfinity, negativeInfinity;

  // Throws an Error for an index other than 0 or 1.
  float& operator[](int i);
  // The const_cast lets both forms share the index check; the element is only read and returned by
  // value, so a const vector isn't changed.
  float operator[](int i) const { return const_cast<Vector2&>(*this)[i]; }
  constexpr void Set(float newX, float newY) { *this = {newX, newY}; }
  // Implicit on purpose of use: methods below pass a Vector2 straight to functions that take a
  // Vector3.
  constexpr operator Vector3() const { return {x, y, 0}; }

  friend constexpr Vector2 operator+(const Vector2& a, const Vector2& b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vector2 operator-(const Vector2& a, const Vector2& b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vector2 operator-(const Vector2& v) { return {-v.x, -v.y}; }
  // Multiplies by component, (2, 3) * (4, 5) = (8, 15); Dot gives the sum of these products.
  friend constexpr Vector2 operator*(const Vector2& a, const Vector2& b) { return {a.x * b.x, a.y * b.y}; }
  // Components are divided as floats, so a 0 in b gives infinity or NaN and no exception.
  friend constexpr Vector2 operator/(const Vector2& a, const Vector2& b) { return {a.x / b.x, a.y / b.y}; }
  friend constexpr Vector2 operator*(const Vector2& v, float scale) { return {v.x * scale, v.y * scale}; }
  friend constexpr Vector2 operator*(float scale, const Vector2& v) { return v * scale; }
  friend constexpr Vector2 operator/(const Vector2& v, float by) { return {v.x / by, v.y / by}; }
  constexpr Vector2& operator+=(const Vector2& v) { return *this = *this + v; }
  constexpr Vector2& operator-=(const Vector2& v) { return *this = *this - v; }
  constexpr Vector2& operator*=(float scale) { return *this = *this * scale; }
  constexpr Vector2& operator/=(float by) { return *this = *this / by; }

  // Compares with the same tolerance as Vector3.
  friend constexpr bool operator==(const Vector2& a, const Vector2& b) { return Vector3(a - b) == Vector3::zero; }
  // Exact, unlike ==: a tiny rounding error makes the vectors differ, and a vector with a NaN
  // component doesn't equal itself.
  constexpr bool Equals(const Vector2& other) const { return x == other.x && y == other.y; }
  int32_t GetHashCode() const;

  static constexpr Vector2 Scale(const Vector2& a, const Vector2& b) { return a * b; }
  constexpr void Scale(const Vector2& scale) { *this = *this * scale; }
  static constexpr float Dot(const Vector2& a, const Vector2& b) { return Vector3::Dot(a, b); }

  // Saves the square root, which is enough for comparing lengths; compare with the square of the
  // limit.
  constexpr float sqrMagnitude() const { return Vector3(*this).sqrMagnitude(); }
  constexpr float SqrMagnitude() const { return sqrMagnitude(); }
  static constexpr float SqrMagnitude(const Vector2& a) { return a.sqrMagnitude(); }
  float magnitude() const { return Vector3(*this).magnitude(); }
  static float Distance(const Vector2& a, const Vector2& b) { return (a - b).magnitude(); }

  // A vector no longer than Vector3::kEpsilon gives zero, so the result isn't always of unit
  // length.
  Vector2 normalized() const { return Vector3(*this).GetNormalized(); }
  void Normalize() { *this = normalized(); }

  // The normal must have unit length, since nothing here divides by it. Reflecting (1, -1) at (0,
  // 1) gives (1, 1).
  static Vector2 Reflect(const Vector2& inDirection, const Vector2& inNormal) {
    return Vector3::Reflect(inDirection, inNormal);
  }
  // Turns by 90 degrees counter-clockwise with y up: right (1, 0) becomes up (0, 1). The length is
  // kept.
  static constexpr Vector2 Perpendicular(const Vector2& inDirection) { return {-inDirection.y, inDirection.x}; }
  static float Angle(const Vector2& from, const Vector2& to);  // from 0 to 180 degrees

  static Vector2 ClampMagnitude(const Vector2& vector, float maxLength) {
    return Vector3::ClampMagnitude(vector, maxLength);
  }
  static Vector2 Min(const Vector2& lhs, const Vector2& rhs) { return Vector3::Min(lhs, rhs); }
  static Vector2 Max(const Vector2& lhs, const Vector2& rhs) { return Vector3::Max(lhs, rhs); }
  // Limits t to the range from 0 to 1, so the result stays between a and b.
  static Vector2 Lerp(const Vector2& a, const Vector2& b, float t) { return Vector3::Lerp(a, b, t); }
  // With t = 2 this goes as far beyond b as b is from a.
  static constexpr Vector2 LerpUnclamped(const Vector2& a, const Vector2& b, float t) { return a + (b - a) * t; }
  // Unlike in Vector3, a negative step always moves away from the target.
  static Vector2 MoveTowards(const Vector2& current, const Vector2& target, float maxDistanceDelta);
};

// The constants are only declared in the struct, because its type is still incomplete there and
// can't have constexpr objects yet.
inline constexpr Vector2 Vector2::zero{0, 0};
inline constexpr Vector2 Vector2::one{1, 1};
inline constexpr Vector2 Vector2::up{0, 1};
inline constexpr Vector2 Vector2::down{0, -1};
inline constexpr Vector2 Vector2::left{-1, 0};
inline constexpr Vector2 Vector2::right{1, 0};
// Use Equals to test for these: == subtracts first, and infinity minus infinity is NaN.
inline constexpr Vector2 Vector2::positiveInfinity{INFINITY, INFINITY};
inline constexpr Vector2 Vector2::negativeInfinity{-INFINITY, -INFINITY};

// Drops z. It is defined here because it needs the complete Vector2, so code that uses the
// conversion must include this header.
constexpr Vector3::operator Vector2() const { return {x, y}; }

std::string toText(const Vector2& v);  // (1.0, 2.5)
std::string toText(const Vector2& v, std::string_view numberFormat);

}  // namespace TovakCoreLib
