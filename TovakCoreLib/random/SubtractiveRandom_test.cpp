/*
 * Pins the exact numbers for fixed seeds, since any change of the sequence would break the match
 * with the servers, and checks how draws are mapped to a range.
 */
#include "TovakCoreLib/random/SubtractiveRandom.h"

#include <gtest/gtest.h>

#include <limits>

#include "TovakCoreLib/base/Error.h"

namespace TovakCoreLib {
namespace {

TEST(SubtractiveRandom, GivesTheSequenceOfItsSeed) {
  // The sign of a seed is dropped, and the lowest int, which has no positive counterpart, counts
  // as the highest.
  constexpr auto lowest = std::numeric_limits<int32_t>::min(), highest = std::numeric_limits<int32_t>::max();
  const struct {
    int32_t seed;
    int32_t numbers[4];
  } cases[] = {{0, {1559595546, 1755192844, 1649316166, 1198642031}},
               {42, {1434747710, 302596119, 269548474, 1122627734}},
               {-42, {1434747710, 302596119, 269548474, 1122627734}},
               {highest, {1559595546, 1755192844, 1649316172, 1198642031}},
               {lowest, {1559595546, 1755192844, 1649316172, 1198642031}}};
  for (auto& c : cases) {
    SubtractiveRandom random(c.seed);
    for (int32_t number : c.numbers) EXPECT_EQ(random.Next(), number) << c.seed;
  }
}

TEST(SubtractiveRandom, DrawsNumbersInARange) {
  SubtractiveRandom random(42);
  // The first draw, 1434747710, is about 0.668 of the maximum, so times 10 and cut off it gives 6.
  for (int expected : {6, 1, 1, 5, 1, 2, 7, 5, 1, 7}) EXPECT_EQ(random.Next(0, 10), expected);
  EXPECT_EQ(random.Next(3, 3), 3);
  EXPECT_THROW(random.Next(1, 0), Error);
}

}  // namespace
}  // namespace TovakCoreLib
