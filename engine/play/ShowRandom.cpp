/*
 * Supplies one shared generator, created on first use, and picks points in a sphere by rejection.
 */
#include "engine/play/ShowRandom.h"

namespace engine {

MersenneTwister& showRandom() {
  static MersenneTwister random;
  return random;
}

Vector3 randomInSphere() {
  auto& random = showRandom();
  for (;;) {
    Vector3 point{random.Next(-1.f, 1.f), random.Next(-1.f, 1.f), random.Next(-1.f, 1.f)};
    // Rejecting the cube's corners keeps the points evenly distributed.
    if (point.sqrMagnitude() <= 1) return point;
  }
}

}  // namespace engine
