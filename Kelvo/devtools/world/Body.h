#pragma once
#include <string>
#include <vector>

#include "engine/view/Colour.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Quaternion.h"

namespace Kelvo {

// Pseudo-random number from 0 to 1 that depends only on the arguments.
float chance(int x, int z, int salt);

// Builds a mesh from simple solids.
class Body {
 public:
  // Applied to everything that is added afterwards.
  Colour colour;
  int bone = 0;

  // Corners are clockwise when seen from outside. They aren't shared between calls, so edges between flat sides are
  // sharp.
  void triangle(const Vector3& a, const Vector3& b, const Vector3& c);
  void quad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d);
  void box(const Vector3& low, const Vector3& high);
  // Rings of a solid around a vertical axis, from bottom to top. `ragged` is the ratio by which their radius varies.
  struct Ring {
    float radius, height;
  };
  void addRevolved(const Vector3& foot, const std::vector<Ring>& rings, int sides, float ragged, int salt);
  // Solids of size 1 around the origin, transformed by `place`. `top` is the width of the upper end, where the lower
  // one has 1.
  struct Place {
    Vector3 at, size;
    Quaternion turned;
  };
  void ball(const Place& place);
  void tube(const Place& place, float top);
  void box(const Place& place, float top);
  void ring(const Place& place);  // around the vertical axis; size.y is the thickness of the ring

  bool isEmpty() const { return corners_.empty(); }
  float lowestHeight() const;
  struct Bone {
    std::string name;
    Vector3 pos, rot;
  };
  // Content of a ".mesh" file; without bones, the mesh isn't skinned.
  std::string file(const std::vector<Bone>& bones = {}) const;

  struct Corner {
    Vector3 pos;
    Colour colour;
    int bone;
  };
  const std::vector<Corner>& corners() const { return corners_; }
  const std::vector<int>& triangles() const { return triangles_; }  // indices of corners, three per triangle

 private:
  int add(const Vector3& pos);
  // Each ring is a width and a height.
  void solid(const std::vector<std::pair<float, float>>& rings, int sides, const Place& place);

  std::vector<Corner> corners_;
  std::vector<int> triangles_;
};

}  // namespace Kelvo
