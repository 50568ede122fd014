/*
 * Converts between positions, rotations and scales, their axis form, and matrices for the graphics
 * card. Transform::of() builds the axes, inverse() leads back from outer to local space, and
 * matrixOf() writes the axes and the origin as the four columns.
 */
#include "engine/view/Matrix.h"

namespace engine {

// Expects a unit quaternion. Each axis is a column of the rotation matrix, times its scale: 90
// degrees around y turn the x axis to (0, 0, -1).
Transform Transform::of(const Vector3& pos, const Quaternion& rot, const Vector3& scale) {
  float x = rot.x * 2, y = rot.y * 2, z = rot.z * 2;
  float xx = rot.x * x, yy = rot.y * y, zz = rot.z * z, xy = rot.x * y, xz = rot.x * z, yz = rot.y * z;
  float wx = rot.w * x, wy = rot.w * y, wz = rot.w * z;
  return {Vector3(1 - yy - zz, xy + wz, xz - wy) * scale.x, Vector3(xy - wz, 1 - xx - zz, yz + wx) * scale.y,
          Vector3(xz + wy, yz - wx, 1 - xx - yy) * scale.z, pos};
}

Transform Transform::inverse() const {
  float size = Vector3::Dot(x, Vector3::Cross(y, z));
  // Axes that lie in one plane, such as after a scale of 0, have no inverse; the result is then
  // the identity.
  if (size == 0) return {};
  auto a = Vector3::Cross(y, z) / size, b = Vector3::Cross(z, x) / size, c = Vector3::Cross(x, y) / size;
  Transform back{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
  // rotate() ignores the origin, so it can be used before the origin is set.
  back.origin = -back.rotate(origin);
  return back;
}

Matrix matrixOf(const Transform& p) {
  return {p.x.x, p.x.y, p.x.z, 0, p.y.x,      p.y.y,      p.y.z,      0,
          p.z.x, p.z.y, p.z.z, 0, p.origin.x, p.origin.y, p.origin.z, 1};
}

// The product applies `b` first, then `a`.
Matrix operator*(const Matrix& a, const Matrix& b) {
  Matrix product{};
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 4; ++row)
      for (int i = 0; i < 4; ++i) product[column * 4 + row] += a[i * 4 + row] * b[column * 4 + i];
  return product;
}

}  // namespace engine
