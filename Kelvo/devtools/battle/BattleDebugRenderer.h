#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "engine/view/Bounds.h"
#include "engine/view/Colour.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// A shape drawn as lines to show the geometry of a battle. It is destroyed after three seconds.
class BattleDebugPrimitive : public Component {
 public:
  static inline int& idGenerator = resetAtStart(0);
  const int id = ++idGenerator;
  float duration = 0;  // seconds left

  static BattleDebugPrimitive& CreateLine(const Vector3& org, const Vector3& end);
  static BattleDebugPrimitive& CreateCircle(float x, float z, float range);
  // The angle is in degrees. With `alignLongBox`, the width beyond 40 extends only forwards.
  static BattleDebugPrimitive& CreateBox(float x, float z, float width, float height, float angle,
                                         bool moveCenterToLeft, bool alignLongBox);
  // Draws a vertical rectangle through the centre of the bounds.
  static BattleDebugPrimitive& CreateBounds(const Bounds& bounds, const Colour& colour);

  void onBegin() override;
  void onFrame() override;

 private:
  static BattleDebugPrimitive& create(const char* name, List<Vector3> points);
};

// Draws debug shapes: BattleDebugRenderer::instance().DrawCircle(x, z, reach)
class BattleDebugRenderer : public Component {
 public:
  static BattleDebugRenderer& instance();
  void DrawCircle(float x, float z, float range) { add(BattleDebugPrimitive::CreateCircle(x, z, range)); }
  void DrawLine(const Vector3& org, const Vector3& end) { add(BattleDebugPrimitive::CreateLine(org, end)); }
  void DrawBox(float x, float z, float width, float height, float angle, bool /*moveCenterToLeft*/, bool alignLongBox) {
    add(BattleDebugPrimitive::CreateBox(x, z, width, height, angle, false, alignLongBox));
  }
  void DrawBounds(const Bounds& bounds, const Colour& colour = {1, 0, 0, 1}) {
    add(BattleDebugPrimitive::CreateBounds(bounds, colour));
  }
  void Remove(int id) { dictPrimitive_.remove(id); }

 private:
  void add(BattleDebugPrimitive& primitive) { dictPrimitive_.set(primitive.id, primitive); }
  static inline Live<BattleDebugRenderer> mInstance;
  Dict<int, Live<BattleDebugPrimitive>> dictPrimitive_ = empty;
};

// Marks a cell of the grid as free or blocked.
class DebugTile : public Component {
 public:
  Live<Node> red, green, blue;
  int gridX = 0, gridY = 0;
  FIELDS(red, green, blue, gridX, gridY)
  void SetCollision(int id);  // -1 marks the cell as free
};

}  // namespace Kelvo
