#include "engine/view/Bounds.h"

#include <algorithm>
#include <optional>

#include "engine/view/Renderer.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace engine {

RECORDS(Bounds)

Vector3 Bounds::closestPoint(const Vector3& point) const { return Vector3::Max(min(), Vector3::Min(max(), point)); }

bool Bounds::hit(const Ray& ray, float& distance) const {
  auto low = min(), high = max(), start = ray.origin(), way = ray.direction();
  float in = 0, out = INFINITY;
  for (int axis = 0; axis < 3; ++axis) {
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
  // the ways from the middle to three sides; all corners are sums of them
  auto middle = node.toWorld(centre);
  Vector3 reach;
  for (auto& side : {Vector3(size.x / 2, 0, 0), Vector3(0, size.y / 2, 0), Vector3(0, 0, size.z / 2)}) {
    auto way = node.toWorld(centre + side) - middle;
    reach += Vector3(std::abs(way.x), std::abs(way.y), std::abs(way.z));
  }
  return {middle, reach * 2};
}

Bounds worldBounds(const Node& model) {
  std::optional<Bounds> all;
  for (auto& renderer : model.getBelow<Renderer>(false)) {
    if (!renderer->enabled()) continue;
    auto bounds = renderer->bounds();
    all = all ? all->with(bounds) : bounds;
  }
  return all.value_or(Bounds{model.worldPos(), {}});
}

}  // namespace engine
