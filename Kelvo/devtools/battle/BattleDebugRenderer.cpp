/*
 * Builds debug shapes as nodes whose line renderer gets its points once, when the shape is made.
 * The factories for lines, circles, boxes and bounds work out world positions and pass them to
 * `create`, which also adds the component that counts down and destroys the node. The renderer is
 * found or made on first use and files the shapes it draws by id.
 */
#include "Kelvo/devtools/battle/BattleDebugRenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Scene.h"
#include "engine/view/Renderer.h"
#include "Kelvo/ui/SceneHelper.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(DebugTile)

static constexpr float aboveGround = 0.1f;

BattleDebugPrimitive& BattleDebugPrimitive::create(const char* name, List<Vector3> points) {
  auto& node = engine::create(name);
  auto& line = node.add<LineRenderer>();
  line.startWidth = line.endWidth = 0.1f;
  line.points = std::move(points);
  return node.add<BattleDebugPrimitive>();
}

BattleDebugPrimitive& BattleDebugPrimitive::CreateLine(const Vector3& org, const Vector3& end) {
  return create("Line", {org, end});
}

BattleDebugPrimitive& BattleDebugPrimitive::CreateCircle(float x, float z, float range) {
  constexpr int corners = 20;
  List<Vector3> points = empty;
  // Starts at 18 degrees and runs once more than there are corners. The last pass gives 20 % 20 +
  // 1 = 1 again, so point 20 equals point 0 exactly and the ring closes.
  for (int i = 0; i <= corners; ++i) {
    float angle = float(i % corners + 1) * 360 / corners * MathHelper::Deg2Rad;
    points.add({x + std::sin(angle) * range, aboveGround, z + std::cos(angle) * range});
  }
  return create("Circle", points);
}

BattleDebugPrimitive& BattleDebugPrimitive::CreateBox(float x, float z, float width, float height, float angle, bool,
                                                      bool alignLongBox) {
  float halfWidth = width * 0.5f, halfHeight = height * 0.5f;
  // For width 80 the extension is (80 - 40) * 20 / 40 = 20, so the box reaches from -20 to 60
  // instead of -40 to 40 and keeps its width. Below 40 the term is negative and is cut to 0.
  float extension = alignLongBox && width > height ? std::max((width - 40) * 20 / 40, 0.f) : 0;
  float right = halfWidth + extension, left = extension - halfWidth;
  List<Vector3> points = empty;
  for (auto& corner : {Vector3(left, 0, -halfHeight),
                       {left, 0, halfHeight},
                       {right, 0, halfHeight},
                       {right, 0, -halfHeight},
                       {left, 0, -halfHeight}})
    points.add(MathHelper::RotateVector(corner, angle) + Vector3(x, aboveGround, z));
  return create("Box", points);
}

BattleDebugPrimitive& BattleDebugPrimitive::CreateBounds(const Bounds& bounds, const Colour& colour) {
  auto min = bounds.min(), max = bounds.max();
  float z = bounds.centre.z;
  auto& made =
      create("Bounds", {{min.x, min.y, z}, {min.x, max.y, z}, {max.x, max.y, z}, {max.x, min.y, z}, {min.x, min.y, z}});
  // A single colour key gives the whole line one colour.
  made.node().get<LineRenderer>()->colours.colours = {{0, colour}};
  return made;
}

void BattleDebugPrimitive::onBegin() { duration = 3; }
void BattleDebugPrimitive::onFrame() {
  if ((duration -= frameTime.delta) <= 0) destroy(node());
}

BattleDebugRenderer& BattleDebugRenderer::instance() {
  // Looks for a component in the scene before making one, so a renderer placed there is used.
  if (!mInstance) mInstance = find<BattleDebugRenderer>();
  if (!mInstance) mInstance = create("BattleDebugRenderer").add<BattleDebugRenderer>();
  return *mInstance;
}

void DebugTile::SetCollision(int id) {
  SceneHelper::setActive(green, id == -1);
  SceneHelper::setActive(red, id != -1);
}

}  // namespace Kelvo
