#pragma once
#include <cmath>

#include "engine/Base.h"
#include "TovakCoreLib/math/Ray.h"

namespace engine {

class Node;

// An upright box in space.
struct Bounds {
  Vector3 centre, size;
  FIELDS(centre, size)

  static Bounds between(const Vector3& min, const Vector3& max) { return {(min + max) * 0.5f, max - min}; }
  Vector3 min() const { return centre - size * 0.5f; }
  Vector3 max() const { return centre + size * 0.5f; }

  Vector3 closestPoint(const Vector3& point) const;  // the point itself when it is inside
  bool hit(const Ray& ray, float& distance) const;   // 0 when the ray starts inside
  Bounds with(const Bounds& other) const {
    return between(Vector3::Min(min(), other.min()), Vector3::Max(max(), other.max()));
  }
  // Around the same box after `to` has moved, turned and stretched it.
  template <class F>
  Bounds moved(const F& to) const {
    // the ways from the middle to three sides; all corners are sums of them
    auto middle = to(centre);
    Vector3 reach;
    for (auto& side : {Vector3(size.x / 2, 0, 0), Vector3(0, size.y / 2, 0), Vector3(0, 0, size.z / 2)}) {
      auto way = to(centre + side) - middle;
      reach += Vector3(std::abs(way.x), std::abs(way.y), std::abs(way.z));
    }
    return {middle, reach * 2};
  }
  Bounds inWorld(const Node& node) const;  // the same when it lies in a node's own space
};

}  // namespace engine
