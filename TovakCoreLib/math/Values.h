#pragma once
#include <cstdint>
#include <functional>
#include <optional>

#include "TovakCoreLib/base/Fields.h"
#include "TovakCoreLib/math/Vector3.h"

namespace TovakCoreLib {

struct Quaternion;

// Three floats that are always stored in full, unlike Vector3, whose zero takes a single bit. Design rows use
// std::optional<Vec3> for vectors that can be absent.
struct Vec3 {
  float x = 0, y = 0, z = 0;

  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z) : x(x), y(y), z(z) {}
  constexpr explicit Vec3(const Vector3& v) : x(v.x), y(v.y), z(v.z) {}
  static const Vec3 zero, one;
  friend bool operator==(const Vec3&, const Vec3&) = default;

  constexpr Vector3 ToVector3() const { return {x, y, z}; }
  Quaternion ToQuat() const;  // treats the values as Euler angles in degrees
  // If the value is absent, these return a zero vector and the identity.
  static Vector3 ToVector3(const std::optional<Vec3>& pos);
  static Quaternion ToQuat(const std::optional<Vec3>& pos);
};
inline constexpr Vec3 Vec3::zero{0, 0, 0};
inline constexpr Vec3 Vec3::one{1, 1, 1};

// A cell in the grid of the battle world, which defines the size of the cells.
struct GridPos {
  int32_t X = 0, Y = 0;

  static const GridPos Zero;
  friend bool operator==(const GridPos&, const GridPos&) = default;
  constexpr int32_t GetHashCode() const { return X ^ Y; }

  constexpr bool IsInvalid() const { return X == -1 && Y == -1; }
  constexpr int32_t getDistSq(const GridPos& pos) const {
    return (X - pos.X) * (X - pos.X) + (Y - pos.Y) * (Y - pos.Y);
  }
  constexpr GridPos getNormalized() const { return {(X > 0) - (X < 0), (Y > 0) - (Y < 0)}; }
  // Returns the step from s to its neighbour in the direction of e.
  static constexpr GridPos GetNormalizedDir(const GridPos& s, const GridPos& e) {
    return GridPos{e.X - s.X, e.Y - s.Y}.getNormalized();
  }
};
inline constexpr GridPos GridPos::Zero{0, 0};

struct PosRot {
  Vector3 pos;
  float rot = 0;  // in degrees; 0 is forward, 90 is right
  FIELDS(pos, rot)

  Vector3 forward() const;
};

struct Tuple2 {
  int32_t x = 0, y = 0;

  constexpr Tuple2() = default;
  constexpr Tuple2(int32_t xx, int32_t yy) : x(xx), y(yy) {}
  explicit Tuple2(std::string_view val);  // "3,4"; throws if there aren't two numbers
  static const Tuple2 zero;
  friend bool operator==(const Tuple2&, const Tuple2&) = default;
  constexpr int32_t GetHashCode() const { return x ^ y; }
};
inline constexpr Tuple2 Tuple2::zero{0, 0};

struct BitFlag {
  int32_t val = 0;
};

std::string toText(const Vec3& v);        // (1,2.5,-3)
std::string toText(const GridPos& pos);   // 1,2
std::string toText(const Tuple2& tuple);  // 1,2

}  // namespace TovakCoreLib

template <>
struct std::hash<TovakCoreLib::GridPos> {
  size_t operator()(const TovakCoreLib::GridPos& pos) const { return size_t(pos.GetHashCode()); }
};
template <>
struct std::hash<TovakCoreLib::Tuple2> {
  size_t operator()(const TovakCoreLib::Tuple2& tuple) const { return size_t(tuple.GetHashCode()); }
};
