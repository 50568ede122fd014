#pragma once
#include <string>
#include <vector>

#include "engine/view/Colour.h"
#include "Kelvo/Base.h"
#include "TovakCoreLib/math/Quaternion.h"

namespace Kelvo {

// Random number from 0 to 1, the same everywhere for the same place.
float chance(int x, int z, int salt);

// A mesh that is put together from plain solids.
class Body {
 public:
  // Of what is added from now on.
  Colour colour;
  int bone = 0;

  // Corners clockwise from outside; each solid has its own, so that edges between flat sides are sharp.
  void triangle(const Vector3& a, const Vector3& b, const Vector3& c);
  void quad(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d);
  void box(const Vector3& low, const Vector3& high);
  // Rings around the height axis, from below; each may be ragged by a share of its radius.
  struct Ring {
    float radius, height;
  };
  void turn(const Vector3& foot, const std::vector<Ring>& rings, int sides, float ragged, int salt);
  // Round ones of one unit's size about the middle, moved by `place`. `top` is the width above, below it is 1.
  struct Place {
    Vector3 at, size;
    Quaternion turned;
  };
  void ball(const Place& place);
  void tube(const Place& place, float top);
  void box(const Place& place, float top);
  void ring(const Place& place);  // around the height axis; its height is that of its band

  bool isEmpty() const { return corners_.empty(); }
  float foot() const;  // its lowest height
  struct Bone {
    std::string name;
    Vector3 pos, rot;
  };
  std::string file(const std::vector<Bone>& bones = {}) const;  // ".mesh"; without bones, nothing follows them

  struct Corner {
    Vector3 pos;
    Colour colour;
    int bone;
  };
  const std::vector<Corner>& corners() const { return corners_; }
  const std::vector<int>& triangles() const { return triangles_; }  // three corners each

 private:
  int add(const Vector3& pos);
  void solid(const std::vector<std::pair<float, float>>& rings, int sides, const Place& place);  // width and height

  std::vector<Corner> corners_;
  std::vector<int> triangles_;
};

}  // namespace Kelvo
