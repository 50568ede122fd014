/*
 * Checks quaternions by what they do to known directions instead of by their components. Most
 * comparisons go through two helpers: one measures the distance between vectors, the other
 * compares rotations and accepts either sign of a quaternion. Exact comparison is kept for cases
 * that must return the identity or an input without rounding.
 */
#include "TovakCoreLib/math/Quaternion.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/base/Error.h"

namespace TovakCoreLib {
namespace {

constexpr auto up = Vector3::up, right = Vector3::right, forward = Vector3::forward;
// Takes forward to right; the tests below use it as a known reference.
const Quaternion quarter = Quaternion::AngleAxis(90, up);

void expectNear(const Vector3& got, const Vector3& expected, float tolerance = 2e-6f) {
  EXPECT_LT(Vector3::Distance(got, expected), tolerance) << toText(got, "R") << " isn't " << toText(expected, "R");
}
// Compares the rotations, so that q and -q are equal.
void expectSame(const Quaternion& got, const Quaternion& expected) {
  // The dot product is the cosine of half the angle between the rotations, which is flat near 1:
  // about 0.16 degrees still passes this check. The rotated point below is the sharper test.
  EXPECT_NEAR(std::abs(Quaternion::Dot(got, expected)), 1, 1e-6)
      << toText(got, "R") << " isn't " << toText(expected, "R");
  expectNear(got * Vector3{1, 2, 3}, expected * Vector3{1, 2, 3}, 5e-6f);
}

TEST(Quaternion, RotatesFromForwardToRight) {
  expectNear(quarter * forward, right);
  expectNear(Quaternion::Euler(0, 90, 0) * forward, right);
  // The right factor takes up to forward, then quarter takes forward to right. In the opposite
  // order quarter would leave up alone, and the result would be forward.
  expectNear(quarter * Quaternion::AngleAxis(90, right) * up, right);  // applies the right factor first
  EXPECT_TRUE((Quaternion::identity * Vector3{1, 2, 3}).Equals({1, 2, 3}));
  expectSame(Quaternion::Inverse(quarter) * quarter, Quaternion::identity);
}

TEST(Quaternion, ComparesApproximatelyAndExactly) {
  Quaternion opposite{0, 0, 0, -1}, none{NAN, 0, 0, 1};
  EXPECT_FALSE(opposite == Quaternion::identity);
  EXPECT_EQ(Quaternion::Angle(opposite, Quaternion::identity), 0);
  // The difference is in x, where the identity has 0, so the dot product is still 1.
  EXPECT_TRUE(Quaternion(0.0005f, 0, 0, 1) == Quaternion::identity);
  EXPECT_FALSE(Quaternion(0.0005f, 0, 0, 1).Equals(Quaternion::identity));
  EXPECT_TRUE(none.Equals(none));
  // The dot product is NaN, and a comparison with NaN is false.
  EXPECT_FALSE(none == none);
  // The float -1 has the bits 0xBF800000; shifted right by one with the sign kept, they are
  // 0xDFC00000.
  EXPECT_EQ(Quaternion(0, 0, 0, -1).GetHashCode(), int32_t(0xDFC00000));
}

TEST(Quaternion, EulerAnglesSurviveARoundTrip) {
  // With x at 90 only the difference of y and z matters, 40 - 10 = 30. At -90 it is their sum, 40
  // + 10 = 50, and -90 itself reads back as 270.
  struct {
    Vector3 angles, read;
  } cases[] = {
      {{30, 45, 60}, {30, 45, 60}},  {{-30, 200, 300}, {330, 200, 300}},
      {{90, 40, 0}, {90, 40, 0}},    {{90, 40, 10}, {90, 30, 0}},  // gimbal lock: roll is returned as yaw
      {{-90, 40, 10}, {270, 50, 0}},
  };
  for (auto& [angles, read] : cases) {
    expectNear(Quaternion::Euler(angles).eulerAngles(), read, 1e-2f);
    // Holds even where the angles read back differ from those put in.
    expectSame(Quaternion::Euler(read), Quaternion::Euler(angles));
  }
  // Values just below 0 are left alone, and those just below 360 are moved to just below 0:
  // 359.995 becomes -0.005, while -0.01 becomes 359.99.
  expectNear(Quaternion::Internal_MakePositive({-0.005f, -0.01f, 359.995f}), {-0.005f, 359.99f, -0.005f}, 1e-4f);
  // A full turn is added or taken off only once, so -400 ends at -40 and not at 320.
  expectNear(Quaternion::Internal_MakePositive({370, -400, 0}), {10, -40, 0});
}

TEST(Quaternion, RotatesTowardsAnother) {
  auto by = [](float angle) { return Quaternion::AngleAxis(angle, up); };
  EXPECT_NEAR(Quaternion::Angle(by(0), quarter), 90, 1e-4);
  expectSame(Quaternion::RotateTowards(by(0), quarter, 30), by(30));
  expectSame(Quaternion::RotateTowards(by(0), quarter, 120), quarter);
  // A negative step turns away from the target.
  expectSame(Quaternion::RotateTowards(by(0), quarter, -30), by(-30));
  // The shorter way from 10 to 350 is -20 degrees; a quarter of it is -5, which leads to 5.
  expectSame(Quaternion::Slerp(by(10), by(350), 0.25f), by(5));  // takes the shorter way
  // 10 + 3 * 20 = 70, past the second rotation.
  expectSame(Quaternion::SlerpUnclamped(by(10), by(30), 3), by(70));
  expectSame(Quaternion::Lerp(by(10), by(30), 0.5f), by(20));
  expectSame(Quaternion::Lerp(by(10), by(30), 2), by(30));
}

TEST(Quaternion, FindsTheRotationBetweenDirections) {
  expectSame(Quaternion::FromToRotation(forward * 5, right), quarter);
  // Opposite directions leave the axis open, so only the place where forward ends up is checked.
  expectNear(Quaternion::FromToRotation(forward, -forward) * forward, -forward);
  expectSame(Quaternion::FromToRotation(forward, forward), Quaternion::identity);

  expectSame(Quaternion::LookRotation(forward), Quaternion::identity);
  Vector3 ahead = Vector3{1, -2, 3}.GetNormalized(), head{0.2f, 1, 0.1f};
  for (Vector3 upwards : {head, -head}) {
    auto look = Quaternion::LookRotation(ahead * 4, upwards);
    expectNear(look * forward, ahead);
    // The right side is perpendicular to both inputs, so it flips when upwards does.
    expectNear(look * right, Vector3::Cross(upwards, ahead).GetNormalized());
  }
  expectNear(Quaternion::LookRotation(-forward) * up, up);
  // The view is parallel to the default upwards here, which leaves the roll open; only the
  // direction is checked.
  expectNear(Quaternion::LookRotation(Vector3::down) * forward, Vector3::down);

  float angle;
  Vector3 axis;
  // The axis comes back with unit length, and the angle stays 250 instead of becoming 110 about
  // the opposite axis.
  Quaternion::AngleAxis(250, {0, 0, 2}).ToAngleAxis(angle, axis);
  EXPECT_NEAR(angle, 250, 1e-4);
  expectNear(axis, forward);
}

TEST(Quaternion, ZeroLengthGivesTheIdentity) {
  EXPECT_TRUE(Quaternion::Normalize({0, 0, 0, 0}).Equals(Quaternion::identity));
  EXPECT_TRUE(Quaternion::Normalize({0, 0, 0, 2}).Equals(Quaternion::identity));
  EXPECT_TRUE(Quaternion::AngleAxis(90, Vector3::zero).Equals(Quaternion::identity));
  EXPECT_TRUE(Quaternion::LookRotation(Vector3::zero).Equals(Quaternion::identity));
  EXPECT_TRUE(Quaternion::FromToRotation(Vector3::zero, right).Equals(Quaternion::identity));
  EXPECT_EQ(toText(Quaternion()), "(0.0, 0.0, 0.0, 1.0)");
  EXPECT_THROW(Quaternion()[4], Error);
}

}  // namespace
}  // namespace TovakCoreLib
