/*
 * Checks positions and durations of each move type against values worked out by hand. The cases
 * share a start at the origin, a target at x 10 and a ground height of 1, so a row lists only what
 * varies.
 */
#include "KelvoBattleLib/tables/fields/MovePath.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace KelvoBattleLib {
namespace {

// An end whose position a test can change between calls.
struct End : IRelativePos {
  explicit End(const Vector3& p) : pos(p) {}
  Vector3 getPosition() const override { return pos; }
  Vector3 pos;
};

MovePath pathOf(MovePath::MoveType type, float midRatio, float midHeight) {
  MovePath path;
  path.moveType = type, path.midRatio = midRatio, path.midHeight = midHeight;
  return path;
}

TEST(MovePath, LeadsFromStartToTarget) {
  using enum MovePath::MoveType;
  // At t 1.5 the Curved weights are 0.25, -1.5 and 2.25, so the control point (5, 4, 0) and the
  // target give (15, -6, 0). DroppedDirect at t 0.25 is halfway to landing, has fallen a quarter
  // of the 9 from 10 to 1, and is at 7.75. Type 9 has no enumerator and stays at the start.
  const struct {
    MovePath::MoveType type;
    float midRatio, midHeight, t, angle;
    Vector3 pos;
  } cases[] = {
      {Curved, 0.5f, 4, 0.5f, 0, {5, 2, 0}},
      {Curved, 0.5f, 4, 0.5f, 90, {5, 2, 0}},  // only AngleCurved is tilted
      {Curved, 0.5f, 4, 1.5f, 0, {15, -6, 0}},
      {CurvedClamp, 0.5f, 4, 1.5f, 0, {10, 0, 0}},
      {AngleCurved, 0.5f, 4, 0.5f, 90, {5, 0, -2}},
      {AngleCurved, 0.5f, 4, 0.5f, 0, {5, 2, 0}},
      {Direct, 0.5f, 4, 0.25f, 0, {2.5f, 0, 0}},
      {Direct, 0, 0, 1.5f, 0, {10, 0, 0}},
      {DirectClamp, 0, 0, -1, 0, {0, 0, 0}},
      {FixedAtStart, 0, 0, 1, 0, {0, 0, 0}},
      {FixedAtTarget, 0, 0, 0, 0, {10, 0, 0}},
      {DroppedDirect, 0.5f, 10, 0.25f, 0, {2.5f, 7.75f, 0}},
      {DroppedDirect, 0.5f, 10, 0.5f, 0, {5, 1, 0}},
      {DroppedDirect, 0, 10, 0, 0, {0, 1, 0}},
      {MovePath::MoveType(9), 0, 0, 1, 0, {0, 0, 0}},
  };
  End start({0, 0, 0}), target({10, 0, 0});
  for (auto& c : cases)
    EXPECT_EQ(pathOf(c.type, c.midRatio, c.midHeight).getPos(start, target, c.t, c.angle, 1), c.pos)
        << nameOf(c.type) << ' ' << c.t;

  // Moving the target must show in the next call.
  target.pos = {0, 0, 20};
  EXPECT_EQ(pathOf(Direct, 0, 0).getPos(start, target, 0.5f, 0, 1), Vector3(0, 0, 10));
}

TEST(MovePath, TakesLongerInAnArc) {
  using enum MovePath::MoveType;
  // Curved takes (10 + 4) / 7 = 2 seconds; CurvedClamp counts only the straight distance.
  const std::pair<MovePath::MoveType, float> cases[] = {
      {Curved, 2}, {AngleCurved, 2}, {CurvedClamp, 10 / 7.f}, {Direct, 10 / 7.f}};
  for (auto [type, seconds] : cases)
    EXPECT_EQ(pathOf(type, 0.5f, 4).CalcDuration({10, 0, 0}, {0, 0, 0}, 7), seconds) << nameOf(type);
}

}  // namespace
}  // namespace KelvoBattleLib
