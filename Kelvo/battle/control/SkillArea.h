#pragma once
#include "engine/view/Mesh.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The place on the ground where a skill acts, for who stands in the middle and looks along z.
struct SkillArea {
  ENUM(Shape, None, Circle, Box, Arc);
  struct Detail {
    int count = 80;       // parts of a round line
    float height = 0.1f;  // over the ground
  };

  Shape shape{};
  List<Vector3> outline = empty;
  Ref<Mesh> mesh;  // none without a shape

  static SkillArea of(const SkillData& skill, Detail detail);  // what flies decides before the skill's own area
  static SkillArea circle(float radius, Detail detail);
  static SkillArea box(float width, float length, Detail detail);
  static SkillArea arc(float radius, float angle, Detail detail);  // in degrees, half of it to each side
};

}  // namespace Kelvo
