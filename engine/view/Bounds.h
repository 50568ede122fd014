#pragma once
#include <cmath>

#include "engine/Base.h"
#include "TovakCoreLib/math/Ray.h"

namespace engine {

class Node;

// An axis-aligned box in 3D.
struct Bounds {
  Vector3 centre, size;
  FIELDS(centre, size)

  static Bounds between(const Vector3& min, const Vector3& max) { return {(min + max) * 0.5f, max - min}; }
  Vector3 min() const { return centre - size * 0.5f; }
  Vector3 max() const { return centre + size * 0.5f; }

  Vector3 closestPoint(const Vector3& point) const;  // returns the point itself if it is inside
  bool hit(const Ray& ray, float& distance) const;   // the distance is 0 if the ray starts inside
  Bounds with(const Bounds& other) const {
    return between(Vector3::Min(min(), other.min()), Vector3::Max(max(), other.max()));
  }
  // Returns the bounds of this box after the transform `to`.
  template <class F>
  Bounds moved(const F& to) const {
    // Vectors from the centre to three sides. Each corner is a sum of these, with either sign.
    auto middle = to(centre);
    Vector3 reach;
    for (auto& side : {Vector3(size.x / 2, 0, 0), Vector3(0, size.y / 2, 0), Vector3(0, 0, size.z / 2)}) {
      auto way = to(centre + side) - middle;
      reach += Vector3(std::abs(way.x), std::abs(way.y), std::abs(way.z));
    }
    return {middle, reach * 2};
  }
  Bounds inWorld(const Node& node) const;  // converts from the node's local space to world space
};

}  // namespace engine
