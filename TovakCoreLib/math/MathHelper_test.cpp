/*
 * Pins down the exact results of MathHelper and EaseValue, including rounding, clamping and values
 * right at a limit. Most cases compare with EXPECT_EQ, because a tiny deviation already counts as
 * a change. Tolerances are used where only the shape of a curve or the range of a random point
 * matters.
 */
#include "TovakCoreLib/math/MathHelper.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/math/EaseValue.h"
#include "TovakCoreLib/math/Ray.h"
#include "TovakCoreLib/math/Values.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace TovakCoreLib {
namespace {

using namespace MathHelper;
constexpr auto up = Vector3::up, right = Vector3::right, forward = Vector3::forward, zero = Vector3::zero;

TEST(MathHelper, Numbers) {
  EXPECT_EQ(Abs(INT32_MIN), INT32_MIN);
  EXPECT_EQ(MathHelper::Max(List<float>()), -3.4028235e38f);
  EXPECT_EQ(MathHelper::Max(List<float>{-2, -1, -3}), -1);
  EXPECT_EQ(MathHelper::Min(List<float>()), 0);
  EXPECT_EQ(MathHelper::Min(List<float>{2, 1, 3}), 1);
  // NaN fails both comparisons of Clamp01() and is returned as it is.
  EXPECT_TRUE(std::isnan(Clamp01(NAN)));
  EXPECT_EQ(ClampAngle(-400, -360, 360), -40);
  // One turn less is 440, which is still above the limit.
  EXPECT_EQ(ClampAngle(800, -360, 360), 360);
  EXPECT_EQ(Increase(5, 10, 12), 12);
  // The sum is compared in 64 bits, so it can't overflow.
  EXPECT_EQ(Increase(INT32_MAX, 10, INT32_MAX), INT32_MAX);
  // 260 wraps to 4, which is below the maximum.
  EXPECT_EQ(Increase(uint8_t(250), uint8_t(10), uint8_t(100)), 4);
  EXPECT_EQ(Increase(uint8_t(90), uint8_t(20), uint8_t(100)), 100);
  // The bits of the smallest denormal float. This expects a processor mode that doesn't flush
  // denormals to zero.
  EXPECT_EQ(std::bit_cast<int32_t>(MathHelper::Epsilon()), 1);
}

TEST(MathHelper, AnglesOnTheGround) {
  EXPECT_EQ(CalcAngle2D(forward, {-1, 7, 0}), -90);
  // Exactly backwards is 180, not -180, since the cross product has no sign there.
  EXPECT_EQ(DirToAngle({0, 0, -1}), 180);
  EXPECT_EQ(DirToAngle({1, 0, 1}), 45);
  // With the server's rounding, a quarter turn doesn't hit the axis exactly.
  EXPECT_EQ(toText(RotateVector(forward, 90), "R"), "(1, 0, 1.9470718E-07)");
  // Direction 4 is 4 * 22.5 = 90 degrees.
  EXPECT_TRUE(PosRot({}, 90).forward().Equals(DirIdxToDir(4)));
  EXPECT_EQ(RotateVector(Vector2::up, 90), Vector2::right);
  // tilted by 30 degrees to the right of the direction
  EXPECT_EQ(CalcRotatedHeightVector(right, 30, 2), Vector3(0, 1.7320508f, -1));
  // The direction is shorter than 0.1, so the tilt is to the right of forward instead of along the
  // given direction.
  EXPECT_EQ(CalcRotatedHeightVector({0.05f, 0, 0}, 30, 2), Vector3(1, 1.7320508f, 0));
}

TEST(MathHelper, SixteenDirections) {
  // A vertical vector has no direction on the ground.
  EXPECT_EQ(DirToDirIdx({0, 5, 0}), -1);
  EXPECT_TRUE(DirIdxToDir(-1).Equals(zero));
  // The length of the vector must not matter, hence the factor 3.
  for (int8_t i = 0; i < DirIdxMax; ++i) EXPECT_EQ(DirToDirIdx(DirIdxToDir(i) * 3), i);
  // The border between directions 0 and 1 is at 11.25 degrees. -100 is the same as 260, and
  // 354.375 wraps around to 0.
  struct {
    float yaw;
    int idx;
  } cases[] = {{11, 0}, {11.5f, 1}, {-100, 12}, {348, 15}, {354.375f, 0}};
  for (auto [yaw, idx] : cases) EXPECT_EQ(DirToDirIdx(RotateVector(forward, yaw)), idx) << yaw;
}

TEST(MathHelper, DistancesOnTheGround) {
  // The offsets of 3 and 4 on the ground give 5, however different the heights are.
  Vector3 a{0, 100, 0}, b{3, -5, 4};
  EXPECT_EQ(CalcDist2D(a, b), 5);
  EXPECT_TRUE(IsNear2d(a, b, 5));
  EXPECT_FALSE(IsNear2d(a, b, 4.9999f));
  // A distance equal to the limit counts as near, and not as far.
  EXPECT_FALSE(IsFarFrom(a, b, 5));
  EXPECT_TRUE(IsFarFrom(a, b, 4.9999f));
  EXPECT_EQ(CalcGridDist2D({1, 1}, {-2, 5}), 5);
  // 4097 * 4097 can't be represented exactly in single precision
  Vector3 c{4097, 0, 4096}, d{4097, 0, -4098};
  // 4097 * 4097 = 16785409 is rounded to 16785408, which is also 4096 * 4098, so the difference
  // vanishes. Dot() keeps the 1.
  EXPECT_EQ(Dot2D(c, d), 0);
  EXPECT_EQ(Dot(c, d), 1);

  EXPECT_TRUE(IsIntersectingCircle(zero, 1, {0.5f, 0, 0}, {2, 0, 0}));
  // Both ends are outside, so this isn't an intersection, although the line passes through the
  // circle.
  EXPECT_FALSE(IsIntersectingCircle(zero, 1, {-2, 0, 0}, {2, 0, 0}));
  // Points on the circle count as inside.
  EXPECT_FALSE(IsIntersectingCircle(zero, 1, {-1, 0, 0}, {1, 0, 0}));

  // The offset from the origin of the ray is (70, 3, 4), and only 3 and 4 are across the line. The
  // length 9 of the given direction must not scale the result.
  EXPECT_EQ(DistanceToLine(Ray(up, right * 9), {70, 4, 4}), 5);
  EXPECT_EQ(ProjectPointOnLine(up, right, {70, 4, 4}), Vector3(70, 1, 0));
  // 0.5 * (1, 0, 2) + 0.25 * (2, 0, 0) = (1, 0, 1).
  EXPECT_EQ(Spline(zero, {2, 0, 0}, {1, 0, 2}, 0.5f), Vector3(1, 0, 1));
}

TEST(MathHelper, PointInBox) {
  // The box starts at (10, 10), and is 2 wide and 5 long. Points on its edges are outside.
  struct {
    Vector3 ahead, at;
    bool inside;
  } cases[] = {
      {forward, {10.9f, 0, 14.9f}, true}, {forward, {11.1f, 0, 12}, false}, {forward, {10, 0, 9.9f}, false},
      {forward, {10, 0, 15.1f}, false},   {right, {14.9f, 9, 9.1f}, true},  {right, {9.9f, 0, 10}, false},
      {-forward, {9.1f, 0, 5.1f}, true},  {{3, 50, 3}, {13, 0, 13}, true},  {{3, 50, 3}, {13, 0, 11}, false},
  };
  // The heights in `ahead` and `at` are there to be ignored.
  for (auto& [ahead, at, inside] : cases) {
    EXPECT_EQ(pointInObb(ahead, at, {10, 0, 10}, 2, 5, 0), inside) << toText(ahead) << toText(at);
  }
  // The point is 0.1 beside the box and 0.1 behind its start, both within the margin.
  EXPECT_TRUE(pointInObb(forward, {11.1f, 0, 9.9f}, {10, 0, 10}, 2, 5, 0.2f));
}

TEST(MathHelper, RandomPoints) {
  MersenneTwister random(0);
  Vector3 middle{10, 3, 10};
  auto point = [&](int idx) { return getRandomPoint(random, idx, middle, 5, 2); };
  EXPECT_EQ(toText(point(0), "R"), "(12.00293, 3, 10)");  // the first number for seed 0 is 0, which points to the right
  // INT32_MAX checks that the index of the second number doesn't overflow.
  for (int idx : {7, 621, INT32_MAX, INT32_MIN}) {
    Vector3 first = point(idx);
    EXPECT_TRUE(first.Equals(point(idx)));
    float distance = CalcDist2D(first, middle);
    EXPECT_TRUE(distance > 1.9999f && distance < 5.0001f) << distance;
  }
  // Neighbouring indexes share one random number, but use it for different things.
  EXPECT_FALSE(point(7).Equals(point(8)));

  // The shared generator isn't seeded here, so only the distances can be checked.
  for (int i = 0; i < 50; ++i) {
    EXPECT_NEAR(CalcDist2D(getRandomPointOnCircle(middle, 5), middle), 5, 1e-5);
    EXPECT_TRUE(IsNear2d(getRandomPoint(middle, 5), middle, 5.0001f));
  }
}

TEST(EaseValue, Curves) {
  using enum EaseValue::Method;
  // `eased` is the result without steeper curves. Method 9 doesn't exist and has to behave like
  // Linear.
  struct {
    EaseValue::Method method;
    float at, eased, steeper;
  } cases[] = {
      {Linear, 0.3f, 0.3f, 0.3f},
      {EaseIn, 0.5f, 0.29289f, 0.08579f},
      {EaseOut, 0.5f, 0.70711f, 0.91421f},
      {EaseInOut, 0.5f, 0.5f, 0.5f},
      {EaseInOut, 0.25f, 0.09085f, 0.01651f},
      {BounceIn, 0.5f, 0.765625f, 0.765625f},
      {BounceOut, 0.5f, 0.234375f, 0.234375f},
      {EaseValue::Method(9), 0.3f, 0.3f, 0.3f},
  };
  for (auto& [method, at, eased, steeper] : cases) {
    EXPECT_NEAR(EaseValue::GetEaseVal(at, method, false), eased, 1e-5) << toText(method);
    EXPECT_NEAR(EaseValue::GetEaseVal(at, method, true), steeper, 1e-5) << toText(method);
    for (bool steep : {false, true}) {
      // Factors outside 0 to 1 are clamped, so each curve has to start at 0 and end at 1.
      EXPECT_NEAR(EaseValue::GetEaseVal(-1, method, steep), 0, 1e-6) << toText(method);
      EXPECT_NEAR(EaseValue::GetEaseVal(7, method, steep), 1, 1e-6) << toText(method);
    }
  }
  // This value no longer belongs to the first parabola. The second one starts slightly below 1,
  // because the constants are rounded.
  EXPECT_EQ(MathHelper::BounceLogic(0.363636f), 0.9999996f);
  EXPECT_EQ(MathHelper::EaseOut(1), 1);
}

}  // namespace
}  // namespace TovakCoreLib
