/*
 * Checks the defaults for absent vectors, steps and distances on the grid, and which texts a
 * Tuple2 accepts.
 */
#include "TovakCoreLib/math/Values.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/math/Quaternion.h"

namespace TovakCoreLib {
namespace {

TEST(Values, AbsentVec3IsNoOffsetAndNoRotation) {
  EXPECT_TRUE(Vec3::ToVector3(std::nullopt).Equals(Vector3::zero));
  EXPECT_TRUE(Vec3::ToQuat(std::nullopt).Equals(Quaternion::identity));
  EXPECT_TRUE(Vec3::ToVector3(Vec3(1, 2, 3)).Equals({1, 2, 3}));
  // This compares with a tolerance, as the rotation may leave rounding errors; the checks above
  // are exact.
  EXPECT_EQ(Vec3::ToQuat(Vec3(0, 90, 0)) * Vector3::forward, Vector3::right);
  EXPECT_EQ(toText(Vec3(1 / 3.0f, 2.5f, -3)), "(0.3333333,2.5,-3)");
}

TEST(Values, GridPosStepsTowardsAnother) {
  EXPECT_TRUE(GridPos(-1, -1).IsInvalid());
  // Both coordinates must be -1 for a position to be invalid.
  EXPECT_FALSE(GridPos(-1, 0).IsInvalid());
  EXPECT_EQ(GridPos(0, -5).getNormalized(), GridPos(0, -1));
  EXPECT_EQ(GridPos::GetNormalizedDir({2, 2}, {-7, 2}), GridPos(-1, 0));
  EXPECT_EQ(GridPos::GetNormalizedDir({2, 2}, {2, 2}), GridPos::Zero);
  // (1 - 4)² + (2 + 2)² = 9 + 16 = 25, without a square root.
  EXPECT_EQ(GridPos(1, 2).getDistSq({4, -2}), 25);
  EXPECT_EQ(toText(GridPos(1, 2)), "1,2");
}

TEST(Values, Tuple2ReadsText) {
  EXPECT_EQ(Tuple2("3, -4 "), Tuple2(3, -4));
  EXPECT_EQ(Tuple2("3,4,5"), Tuple2(3, 4));
  // The last text has two numbers, but 4000000000 is too large for int32_t.
  for (auto bad : {"3;4", "", "3", "3,", "3,x", "3,4000000000"}) EXPECT_THROW(Tuple2{bad}, Error) << bad;
}

}  // namespace
}  // namespace TovakCoreLib
