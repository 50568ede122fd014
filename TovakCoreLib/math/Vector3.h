#pragma once

namespace TovakCoreLib {

// The library's position and direction: x right, y up, z forward.
struct Vector3 {
  float x = 0, y = 0, z = 0;

  static constexpr float kEpsilon = 1e-5f;

  // Equal within a tolerance; the difference is taken in single precision, its square in double.
  friend constexpr bool operator==(const Vector3& a, const Vector3& b) {
    double x = a.x - b.x, y = a.y - b.y, z = a.z - b.z;
    return x * x + y * y + z * z < double(kEpsilon * kEpsilon);
  }
};

}  // namespace TovakCoreLib
