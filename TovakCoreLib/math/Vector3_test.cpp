/*
 * Checks the vector maths against results worked out by hand, mostly where precision, zero
 * vectors, NaN or bounds decide the outcome. expectAll compares results as text, so that the
 * tolerance of `==` can't hide a small error, while expectNear leaves room for rounding in results
 * that go through angles and roots. Some cases run Vector2 or Ray too, and show where Vector2
 * behaves differently. The tests share only constants, so they can run in any order.
 */
#include "TovakCoreLib/math/Vector3.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/base/Error.h"
#include "TovakCoreLib/math/Ray.h"
#include "TovakCoreLib/math/Vector2.h"

namespace TovakCoreLib {
namespace {

constexpr auto up = Vector3::up, right = Vector3::right, forward = Vector3::forward, zero = Vector3::zero;

struct Case {
  Vector3 got;
  const char* expected;  // compared exactly, unlike with `==`
};
void expectAll(std::initializer_list<Case> cases) {
  for (int i = 0; auto& [got, expected] : cases) EXPECT_EQ(toText(got, "R"), expected) << "case " << i++;
}
// Also fails if a component is NaN, since the distance is then NaN and no comparison with it is
// true.
void expectNear(const Vector3& got, const Vector3& expected) {
  EXPECT_LT(Vector3::Distance(got, expected), 2e-6f) << toText(got, "R") << " isn't " << toText(expected, "R");
}

TEST(Vector3, EqualsWithinAToleranceButHashesExactly) {
  // The square of the difference, 8.1e-11, is just below the limit of 1e-10.
  Vector3 nearZero{0.000009f, 0, 0};
  EXPECT_TRUE(nearZero == zero);
  EXPECT_FALSE(nearZero.Equals(zero));
  EXPECT_FALSE(Vector3(0.00001f, 0, 0) == zero);
  EXPECT_TRUE(Vector3(-0.0f, 0, 0).Equals(zero));
  EXPECT_FALSE(Vector3(NAN, 0, 0).Equals({NAN, 0, 0}));

  // -0 equals 0, so both need the same hash, or a hash map could miss an equal key.
  EXPECT_EQ(Vector3(-0.0f, 0, 0).GetHashCode(), 0);
  // The shift leaves no bits of the 2.
  EXPECT_EQ(Vector3(1, 2, -3).GetHashCode(), 0x3F800000 ^ 0x00000000 ^ int32_t(0xF0100000));
  EXPECT_EQ(Vector2(1, 3).GetHashCode(), 0x3F800000 ^ 0x01000000);
}

TEST(Vector3, SumsProductsInDouble) {
  // In single precision 1e8 + 1 is still 1e8, so the dot product would be 0. In the first cross
  // product, x is 4097 * 4097 - 4096 * 4098 = 16785409 - 16785408. A float can't hold the first of
  // these numbers, and the difference would be 0 as well.
  Vector3 large{1e8f, 1, -1e8f};
  EXPECT_EQ(Vector3::Dot(large, Vector3::one), 1);
  expectAll({
      {Vector3::Cross({0, 4097, 4096}, {0, 4098, 4097}), "(1, 0, 0)"},
      {Vector3::Cross(right, up), "(0, 0, 1)"},
  });
  EXPECT_EQ(Vector3(4097, 0, 0).sqrMagnitude(), 16785408);  // but the result is rounded to float
  EXPECT_EQ(Vector3(3, 4, 12).magnitude(), 13);
}

TEST(Vector3, NormalizesOnlyVectorsLongerThanEpsilon) {
  // A ray whose direction is too short to normalize stays at its origin. The direction {0, 0, 5}
  // becomes a unit vector, so GetPoint(7) moves by 7, not by 35.
  expectAll({
      {Vector3(0.00001f, 0, 0).GetNormalized(), "(0, 0, 0)"},
      {Vector3(0.0000101f, 0, 0).GetNormalized(), "(1, 0, 0)"},
      {Ray(up, {0, 0, 0.000001f}).GetPoint(7), "(0, 1, 0)"},
      {Ray(up, {0, 0, 5}).GetPoint(7), "(0, 1, 7)"},
  });
}

TEST(Vector3, MeasuresAngles) {
  EXPECT_EQ(Vector3::Angle(forward, right), 90);
  // A zero vector has no direction. Angle gives 0 for it but AngleBetween gives a right angle, so
  // the two differ in more than their unit.
  EXPECT_EQ(Vector3::Angle(zero, forward), 0);
  EXPECT_EQ(Vector3::AngleBetween(zero, forward), 1.5707964f);
  EXPECT_EQ(Vector3::SignedAngle(forward, right, up), 90);
  EXPECT_EQ(Vector3::SignedAngle(right, forward, up), -90);
  EXPECT_EQ(Vector3::SignedAngle(forward, forward, up), 0);
  EXPECT_THROW(Vector3::SignedAngle(forward, right, {NAN, 0, 0}), Error);
  // the product of the squares is out of range for float, but not for double
  Vector3 tiny{1e-12f, 0, 0}, huge{0, 1e12f, 0};
  // The squares are 1e-24 and 1e24. As floats, their products of 1e-48 and 1e48 would turn into 0
  // and infinity.
  EXPECT_EQ(Vector3::Angle(tiny, tiny), 0);
  EXPECT_EQ(Vector2::Angle(huge, huge), 0);
  EXPECT_EQ(Vector2::Angle(Vector2::up, Vector2::right), 90);
}

TEST(Vector3, ProjectsClampsAndMoves) {
  Vector3 v{1, 2, 3};
  // A negative limit for ClampMagnitude flips the vector: the length of {2, 3, 6} is 7, and -3.5 /
  // 7 scales it by -0.5. With a negative step, Vector3::MoveTowards jumps to the target, while the
  // Vector2 version moves away from it. Max passes over the NaN on the left, and turns two
  // negative infinities into the lowest finite float. Min keeps the left component unless the
  // right one is smaller, so a NaN stays if it is on the left and is ignored on the right.
  expectAll({
      {Vector3::Project(v, {0, 2, 0}), "(0, 2, 0)"},
      {Vector3::Project(v, zero), "(0, 0, 0)"},
      {Vector3::ProjectOnPlane(v, {0, 2, 0}), "(1, 0, 3)"},
      {Vector3::ProjectOnPlane(v, zero), "(1, 2, 3)"},
      {Vector3::Reflect(v, up), "(1, -2, 3)"},
      {Vector3::ClampMagnitude({3, 4, 0}, 2.5f), "(1.5, 2, 0)"},
      {Vector3::ClampMagnitude({3, 4, 0}, 5), "(3, 4, 0)"},
      {Vector3::ClampMagnitude({2, 3, 6}, -3.5f), "(-1, -1.5, -3)"},
      {Vector3::Lerp(zero, v, 2), "(1, 2, 3)"},
      {Vector3::Lerp(zero, v, -1), "(0, 0, 0)"},
      {Vector3::LerpUnclamped(zero, v, 2), "(2, 4, 6)"},
      {Vector3::MoveTowards(zero, {3, 4, 0}, 2.5f), "(1.5, 2, 0)"},
      {Vector3::MoveTowards(zero, right, -2), "(1, 0, 0)"},
      {Vector2::MoveTowards({0, 0}, {1, 0}, -2), "(-2, 0, 0)"},
      {Vector2::MoveTowards({0, 0}, {1, 0}, 2), "(1, 0, 0)"},
      {Vector3::Max({NAN, 0, -INFINITY}, {1, 0, -INFINITY}), "(1, 0, -3.4028235E+38)"},
      {Vector3::Min({NAN, 0, 2}, {1, -1, NAN}), "(NaN, -1, 2)"},
  });
}

TEST(Vector3, SmoothDampSettlesOnTheTarget) {
  Vector3 velocity{1, 0, 0};
  // If no time passes, neither the position nor the velocity may change.
  expectNear(Vector3::SmoothDamp(zero, right, velocity, 0.3f, 100, 0), zero);
  EXPECT_TRUE(velocity.Equals(right));

  Vector3 at = zero, slow = zero;
  velocity = zero;
  Vector3 slowVelocity = zero;
  // The velocities carry the state from one call to the next, so each path needs its own. 60 steps
  // of 1/30 second are ten times the smooth time, enough for the path without a speed limit to
  // settle.
  for (int i = 0; i < 60; ++i) {
    float before = at.x;
    at = Vector3::SmoothDamp(at, {10, 0, 0}, velocity, 0.2f, INFINITY, 1 / 30.0f);
    slow = Vector3::SmoothDamp(slow, {10, 0, 0}, slowVelocity, 0.2f, 1, 1 / 30.0f);
    EXPECT_GE(at.x, before);
    EXPECT_LE(at.x, 10);
  }
  EXPECT_NEAR(at.x, 10, 1e-3);
  EXPECT_NEAR(slow.x, 1.8f, 0.1f);  // two seconds at a maximum speed of 1, including the acceleration

  velocity = {1e6f, 0, 0};  // would overshoot the target
  // At this speed 0.00001 seconds cover about 10, but the target is only 1 away. The velocity has
  // to be cleared on arrival, or the next call would carry on past the target.
  EXPECT_TRUE(Vector3::SmoothDamp(zero, right, velocity, 0, 1e9f, 0.00001f).Equals(right));
  EXPECT_TRUE(velocity.Equals(zero));
}

TEST(Vector3, RotatesOneDirectionToAnother) {
  float half = std::sqrt(0.5f);
  // Direction and length are interpolated separately: halfway is 45 degrees, with a length of (1 +
  // 3) / 2 = 2.
  expectNear(Vector3::Slerp(forward, right * 3, 0.5f), Vector3(half, 0, half) * 2);
  expectNear(Vector3::Slerp(forward, right * 3, 7), right * 3);
  expectNear(Vector3::SlerpUnclamped(forward, right, 2), -forward);
  // The two limits are independent. 10 radians are more than enough to reach the direction of the
  // target, but the length may only grow from 1 to 1.5.
  expectNear(Vector3::RotateTowards(forward, right * 3, 10, 0.5f), right * 1.5f);
  expectNear(Vector3::RotateTowards(forward, right, 0.7853982f, 0), {half, 0, half});
  // opposite directions have no common plane, so any perpendicular direction is valid
  EXPECT_NEAR(Vector3::Angle(Vector3::Slerp(forward, -forward, 0.5f), forward), 90, 1e-4);

  // The tangent loses its z part and the binormal its z and x parts. What is left of the binormal
  // points down, so it keeps its own side; the cross product of normal and tangent would point up.
  Vector3 normal{0, 0, 3}, tangent{1, 0, 1}, binormal{1, -1, 1};
  Vector3::OrthoNormalize(normal, tangent, binormal);
  expectNear(normal, forward);
  expectNear(tangent, right);
  expectNear(binormal, -up);
}

TEST(Vector3, ConvertsToVector2AndText) {
  Vector2 flat = Vector3{1, 2, 3};
  EXPECT_EQ(toText(Vector3(flat)), "(1.0, 2.0, 0.0)");
  EXPECT_EQ(toText(Vector2::Perpendicular({1, 2})), "(-2.0, 1.0)");
  EXPECT_EQ(toText(Vector3{1, 2.5f, -3}), "(1.0, 2.5, -3.0)");
  EXPECT_EQ(toText(Vector3{1, 2.5f, -3}, "F2"), "(1.00, 2.50, -3.00)");
  EXPECT_EQ(toText(Ray(up, right)), "Origin: (0.0, 1.0, 0.0), Dir: (1.0, 0.0, 0.0)");

  Vector3 v{1, 2, 3};
  v[1] = 7;
  EXPECT_EQ(v[0] + v[1] + v[2], 11);
  // The index is checked before there is a reference to assign to.
  EXPECT_THROW(v[3] = 1, Error);
  EXPECT_THROW(flat[-1] = 1, Error);
}

}  // namespace
}  // namespace TovakCoreLib
