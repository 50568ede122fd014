/*
 * Compares shares at whole percentages with integer products, and tries a rate that isn't a short
 * decimal and a negative one.
 */
#include "TovakCoreLib/math/Share.h"

#include <gtest/gtest.h>

namespace TovakCoreLib {
namespace {

TEST(Share, OfPointsIsExactForPercentages) {
  for (int percent = 1; percent <= 300; ++percent)
    for (float rate : {float(percent) / 100, float(percent) * 0.01f})  // in code, and as read from tables
      for (int64_t points : {1, 50, 300, 1500, 22'500, 123'456'789})
        ASSERT_EQ(shareOf(points, rate), double(points * percent) / 100) << percent << "% of " << points;
  // Rounding this rate to 0.333333 would give 499.9995; unrounded, the float lies just above a
  // third.
  EXPECT_GE(shareOf(1500, 1 / 3.f), 500);
  EXPECT_EQ(shareOf(100, -0.29f), -29);
}

}  // namespace
}  // namespace TovakCoreLib
