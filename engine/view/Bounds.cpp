/*
 * Answers geometric questions about an axis-aligned box: its nearest point, where a ray enters it,
 * and its bounds in world space.
 */
#include "engine/view/Bounds.h"

#include <algorithm>

#include "engine/scene/Node.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Bounds)

Vector3 Bounds::closestPoint(const Vector3& point) const { return Vector3::Max(min(), Vector3::Min(max(), point)); }

bool Bounds::hit(const Ray& ray, float& distance) const {
  auto low = min(), high = max(), start = ray.origin(), way = ray.direction();
  // Starting at 0 gives distance 0 from inside and excludes boxes behind the ray.
  float in = 0, out = INFINITY;
  for (int axis = 0; axis < 3; ++axis) {
    // A ray parallel to these sides would divide 0 by 0 if it started on one.
    if (way[axis] == 0) {
      if (start[axis] < low[axis] || start[axis] > high[axis]) return false;
      continue;
    }
    float a = (low[axis] - start[axis]) / way[axis], b = (high[axis] - start[axis]) / way[axis];
    in = std::max(in, std::min(a, b));
    out = std::min(out, std::max(a, b));
  }
  if (in > out) return false;
  distance = in;
  return true;
}

Bounds Bounds::inWorld(const Node& node) const {
  return moved([&](const Vector3& point) { return node.toWorld(point); });
}

}  // namespace engine
