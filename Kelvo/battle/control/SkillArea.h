#pragma once
#include "engine/view/Mesh.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The area on the ground that a skill affects, for a unit at the origin that looks along z.
struct SkillArea {
  ENUM(Shape, None, Circle, Box, Arc);
  struct Detail {
    int count = 80;       // number of segments of a curve
    float height = 0.1f;  // height above the ground
  };

  Shape shape{};
  List<Vector3> outline = empty;
  Ref<Mesh> mesh;  // null if the shape is None

  static SkillArea of(const SkillData& skill, Detail detail);  // the area of its projectile takes precedence
  static SkillArea circle(float radius, Detail detail);
  static SkillArea box(float width, float length, Detail detail);
  static SkillArea arc(float radius, float angle, Detail detail);  // angle in degrees, centred on the z axis
};

}  // namespace Kelvo
