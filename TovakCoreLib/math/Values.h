#pragma once
#include <cstdint>

namespace TovakCoreLib {

// Three floats that travel whole, unlike Vector3, whose zero costs a bit.
struct Vec3 {
  float x = 0, y = 0, z = 0;
  friend bool operator==(const Vec3&, const Vec3&) = default;
};

struct GridPos {
  int32_t X = 0, Y = 0;
  friend bool operator==(const GridPos&, const GridPos&) = default;
};

struct Tuple2 {
  int32_t x = 0, y = 0;
  friend bool operator==(const Tuple2&, const Tuple2&) = default;
};

}  // namespace TovakCoreLib
