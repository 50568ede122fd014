/*
 * Checks the movement functions by calling them as a figure would, frame after frame, and
 * comparing where the unit ends up. The joystick, path and stopping tests cover one second at two
 * frame rates and feed each result into the next call, so a movement that depends on the number of
 * frames would show. Forced movements and the pet are checked by single calls with worked
 * positions.
 */
#include "Kelvo/battle/proxies/UnitMotion.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {
namespace {

using namespace UnitMotion;

// Runs at the frame rates of a slow and of a fast device.
class MotionAt : public testing::TestWithParam<int> {
 protected:
  const float seconds = 1 / float(GetParam());
  template <class Move>
  void forOneSecond(Move move) const {
    for (int i = 0; i < GetParam(); ++i) move();
  }
};
INSTANTIATE_TEST_SUITE_P(Frames, MotionAt, testing::Values(20, 120));

TEST_P(MotionAt, JoystickMovementIsCorrectedGently) {
  Vector3 pos, simulated;
  const float speed = 1.5f;
  forOneSecond([&] {  // the simulation lags behind by 0.5
    auto step = byStick(pos, pos + Vector3{speed * seconds, 0, 0}, simulated, speed, seconds);
    EXPECT_GE(step.shown.x, pos.x);
    EXPECT_LE(step.shown.x, step.pos.x);
    pos = step.pos;
    simulated.x = pos.x - 0.5f;
  });
  EXPECT_NEAR(pos.x, 1.5f, 0.001f);

  // The stick is now idle and the simulation 3 ahead. The gap must shrink by less than a fifth per
  // frame.
  simulated = pos + Vector3{3, 0, 0};
  float before = 3;
  forOneSecond([&] {
    pos = byStick(pos, pos, simulated, speed, seconds).pos;
    float away = simulated.x - pos.x;
    EXPECT_GT(away, before * 0.8f) << "the correction must be gradual";
    before = away;
  });
  EXPECT_NEAR(before, 1, 0.15f);  // a smaller difference isn't corrected
}

TEST_P(MotionAt, SlowUnitsWalkTheirPathAndBlockedOnesJump) {
  Vector3 pos;
  const Vector3 simulated{5, 0, 0};
  forOneSecond([&] {
    auto next = pos + Vector3{0.4f * seconds, 0, 0};
    EXPECT_TRUE(isWalking(pos, next, seconds));
    pos = alongPath(pos, next, simulated, seconds).pos;
  });
  EXPECT_NEAR(pos.x, 0.4f, 0.001f);
  // With `next` equal to `pos` the unit is blocked, so it covers the remaining 4.6 in one jump.
  EXPECT_EQ(alongPath(pos, pos, simulated, seconds).pos, simulated);
  // Close enough, since the height doesn't count.
  EXPECT_EQ(alongPath(pos, pos, pos + Vector3{0.9f, 5, 0}, seconds).pos, pos);
}

TEST_P(MotionAt, StoppedUnitEndsExactlyAtItsPosition) {
  Vector3 pos;
  const Vector3 end{1, 0, 1};
  forOneSecond([&] { pos = settled(pos, end, seconds); });
  EXPECT_TRUE(pos.Equals(end));
}

TEST(UnitMotion, ForcedMovementFollowsItsCurve) {
  const Vector3 from{0, 3, 0}, to{4, 0, 0};
  struct Case {
    float share;
    Vector3 pushed, pulled;
  };
  // The height of `from` doesn't count: a push starts at the ground, 1, and a quarter of the way
  // it is at 1 + 2 * 4 * 0.25 * 0.75 = 2.5.
  for (auto& [share, push, pull] : {Case{0, {0, 1, 0}, {0, 1.5f, 0}}, Case{0.25f, {1, 2.5f, 0}, {0.363f, 1.591f, 0}},
                                    Case{0.5f, {2, 3, 0}, {2, 2, 0}}, Case{1, {4, 1, 0}, {4, 1.5f, 0}}}) {
    EXPECT_LT((pushed(from, to, 2, 1, share) - push).magnitude(), 0.001f) << share;
    EXPECT_LT((pulled(from, to, 2, 1, share) - pull).magnitude(), 0.001f) << share;
  }
}

TEST(UnitMotion, PetFollowsAndCatchesUpWhenLeftBehind) {
  const Vector3 owner{10, 0, 0};
  // At a distance of 6 the pet only steps, although `farthest` is 4. At 10 it counts as left
  // behind and is placed at 10 - 4 = 6.
  EXPECT_EQ(followed({4, 0, 0}, owner, 0.5f, 4), Vector3(4.5f, 0, 0));
  EXPECT_EQ(followed({0, 0, 0}, owner, 0.5f, 4), Vector3(6, 0, 0));
  EXPECT_EQ(followed({3, 0, 0}, owner, 0.5f, 4), Vector3(3.5f, 0, 0));  // this step brings it close enough
  EXPECT_EQ(followed(owner, owner, 0.5f, 4), owner);
}

}  // namespace
}  // namespace Kelvo
