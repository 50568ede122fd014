#pragma once
#include <array>

#include "engine/Base.h"
#include "TovakCoreLib/math/Quaternion.h"

namespace engine {

// Transform, given by the axes and the origin of a local space in the coordinates of the outer space.
struct Place {
  Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

  static Place of(const Vector3& pos, const Quaternion& rot, const Vector3& scale);
  Place inverse() const;
  constexpr Vector3 turn(const Vector3& way) const { return x * way.x + y * way.y + z * way.z; }
  constexpr Vector3 operator*(const Vector3& point) const { return turn(point) + origin; }
  friend constexpr Place operator*(const Place& outer, const Place& inner) {
    return {outer.turn(inner.x), outer.turn(inner.y), outer.turn(inner.z), outer * inner.origin};
  }
};

// 4 x 4 matrix for the graphics card, in column-major order.
using Matrix = std::array<float, 16>;
Matrix matrixOf(const Place& place);
Matrix operator*(const Matrix& a, const Matrix& b);

}  // namespace engine
