#pragma once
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
  // Around the same box when it lies in a node's own space.
  Bounds inWorld(const Node& node) const;
};

// Around all that is drawn at the node and below it; without size when there is nothing.
Bounds worldBounds(const Node& model);

}  // namespace engine
