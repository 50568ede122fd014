/*
 * Turns the data of a skill into an outline and a flat mesh on the ground. of() chooses the shape
 * and its measurements, and circle(), box() or arc() builds it. The curved shapes put the points
 * of the curve into the mesh first and let addFan() connect them to the centre, while a box needs
 * just two triangles.
 */
#include "Kelvo/battle/control/SkillArea.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace Kelvo {

static constexpr float pi = std::numbers::pi_v<float>;

// Adds triangles between the outline and the centre, which becomes the last vertex.
static void addFan(Mesh& mesh, const Vector3& middle) {
  // Read before the centre is added, so it is the centre's index. The uvs need one entry per
  // vertex in the same order; they run from 0 at the centre to 1 at the curve.
  int last = mesh.vertices.size();
  mesh.vertices.add(middle);
  mesh.uvs.add({0, 0});
  auto& triangles = mesh.parts.add(Mesh::Part{}).triangles;
  for (int i = 0; i < last; ++i)
    for (int point : {last, i, i + 1}) triangles.add(point);
}

SkillArea SkillArea::circle(float radius, Detail detail) {
  SkillArea area{.shape = Shape::Circle, .mesh = make<Mesh>()};
  area.mesh->uvs = empty;
  // The last point repeats the first one to close the outline, so 80 segments have 81 points.
  // Angle 0 lies on the z axis.
  for (int i = 0; i <= detail.count; ++i) {
    float turn = 2 * pi * float(i) / float(detail.count);
    area.outline.add({std::sin(turn) * radius, detail.height, std::cos(turn) * radius});
    area.mesh->uvs.add({1, 1});
  }
  area.mesh->vertices = area.outline;
  addFan(*area.mesh, {0, detail.height, 0});
  area.mesh->measure();
  return area;
}

SkillArea SkillArea::box(float width, float length, Detail detail) {
  float side = width / 2, y = detail.height;
  SkillArea area{.shape = Shape::Box, .mesh = make<Mesh>()};
  // The unit stands in the middle of the near side. The fifth point closes the outline; the mesh
  // uses only the first four.
  area.outline = {{-side, y, 0}, {-side, y, length}, {side, y, length}, {side, y, 0}, {-side, y, 0}};
  for (int i = 0; i < 4; ++i) area.mesh->vertices.add(area.outline[i]);
  area.mesh->uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  area.mesh->parts.add(Mesh::Part{}).triangles = {0, 1, 2, 2, 3, 0};
  area.mesh->measure();
  return area;
}

SkillArea SkillArea::arc(float radius, float angle, Detail detail) {
  SkillArea area{.shape = Shape::Arc, .mesh = make<Mesh>()};
  area.mesh->uvs = empty;
  // Half of the angle in radians: 90 degrees give pi / 4, so the arc reaches 45 degrees to either
  // side of the z axis.
  float half = angle * pi / 360;
  auto at = [&](float turn, float share) {
    return Vector3(std::sin(turn) * radius * share, detail.height, std::cos(turn) * radius * share);
  };
  // The straight side from the centre to the curve. It belongs to the outline only, since the
  // triangles of the mesh already end there.
  for (float share : {0.f, 0.2f, 0.4f, 0.6f, 0.8f}) area.outline.add(at(-half, share));
  for (int i = 0; i <= detail.count; ++i) {
    auto point = at(-half + 2 * half * float(i) / float(detail.count), 1);
    area.outline.add(point);
    area.mesh->vertices.add(point);
    area.mesh->uvs.add({1, 1});
  }
  for (float share : {0.6f, 0.4f, 0.2f, 0.f}) area.outline.add(at(half, share));
  addFan(*area.mesh, at(0, 0));
  area.mesh->measure();
  return area;
}

SkillArea SkillArea::of(const SkillData& skill, Detail detail) {
  auto* fire = skill.projectile.get();
  if (auto* flying = fire ? fire->projectileData.get() : nullptr) {
    if (flying->ext_ArrowRain) return circle(flying->ext_ArrowRain->radius, detail);
    if (flying->ext_MultiMissile) return circle(flying->ext_MultiMissile->radius, detail);
    if (flying->ext_Mine) return circle(flying->ext_Mine->check_radius, detail);
    if (flying->ext_TimeBomb) return circle(flying->ext_TimeBomb->radius, detail);
    if (auto& pierce = flying->ext_Pierce) {
      // This check must come first, since the smallest and largest angle of an empty list can't be
      // read. With the angles -30, 0 and 30, the shots cover an arc of 60 degrees.
      if (fire->angles.isEmpty()) return box(pierce->width, pierce->pierceDist, detail);
      auto [least, most] = std::minmax_element(fire->angles.begin(), fire->angles.end());
      return arc(pierce->pierceDist, *most - *least, detail);
    }
  }
  // The meaning of the two fields depends on the type: applyAreaWidth is the radius of an arc or
  // circle but the width of a box, and applyAreaHeight is the angle of an arc but the length of a
  // box.
  switch (skill.rangeType) {
    case MonsterSkillRangeType::Arc:
      return arc(skill.applyAreaWidth, skill.applyAreaHeight, detail);
    case MonsterSkillRangeType::MultiTargetInBox:
      return box(skill.applyAreaWidth, skill.applyAreaHeight, detail);
    case MonsterSkillRangeType::MultiTargetInCircle:
      return circle(skill.applyAreaWidth, detail);
    default:
      return {};
  }
}

}  // namespace Kelvo
