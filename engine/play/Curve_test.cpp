/*
 * Checks curves at, between and beyond their keys, including a held value and an empty curve.
 */
#include "engine/play/Curve.h"

#include <gtest/gtest.h>

#include <cmath>

namespace engine {
namespace {

TEST(CurveTest, GoesThroughItsKeys) {
  Curve curve;
  EXPECT_EQ(curve.at(1), 0);
  EXPECT_EQ(curve.length(), 0);
  curve.keys = {{1, 2, 0, 4}, {2, 6, 4, 0}, {3, 10, INFINITY, 0}};
  EXPECT_EQ(curve.length(), 3);
  struct {
    float time, value;
  } cases[] = {{0, 2}, {1, 2}, {1.25f, 3}, {2, 6}, {2.9f, 6}, {3, 10}, {9, 10}};
  for (auto& [time, value] : cases) EXPECT_FLOAT_EQ(curve.at(time), value) << time;

  Curve eased{{{0, 0}, {2, 8}}};
  // A quarter of the way with flat slopes: 3 * 0.25² - 2 * 0.25³ = 0.15625.
  EXPECT_FLOAT_EQ(eased.at(0.5f), 8 * 0.15625f);
  EXPECT_FLOAT_EQ(eased.at(1), 4);
  EXPECT_FLOAT_EQ(Curve::line(1, 5, 3, 1).at(2.5f), 2);
}

}  // namespace
}  // namespace engine
