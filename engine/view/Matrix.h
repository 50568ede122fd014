#pragma once
#include <array>

#include "engine/Base.h"
#include "TovakCoreLib/math/Quaternion.h"

namespace engine {

// Transform, given by the axes and the origin of a local space in the coordinates of the outer space.
struct Transform {
  Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

  static Transform of(const Vector3& pos, const Quaternion& rot, const Vector3& scale);
  Transform inverse() const;
  constexpr Vector3 rotate(const Vector3& direction) const {
    return x * direction.x + y * direction.y + z * direction.z;
  }
  constexpr Vector3 operator*(const Vector3& point) const { return rotate(point) + origin; }
  friend constexpr Transform operator*(const Transform& outer, const Transform& inner) {
    return {outer.rotate(inner.x), outer.rotate(inner.y), outer.rotate(inner.z), outer * inner.origin};
  }
};

// 4 x 4 matrix for the graphics card, in column-major order.
using Matrix = std::array<float, 16>;
Matrix matrixOf(const Transform& transform);
Matrix operator*(const Matrix& a, const Matrix& b);

}  // namespace engine
