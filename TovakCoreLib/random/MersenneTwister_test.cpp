/*
 * Compares the generator with std::mt19937 and with fixed numbers, so that a change to the
 * sequence, to the rounding or to the number of draws per call shows up. Most tests seed a fresh
 * generator, since each draw shifts the ones after it.
 */
#include "TovakCoreLib/random/MersenneTwister.h"

#include <gtest/gtest.h>

#include <random>
#include <thread>

#include "TovakCoreLib/base/List.h"

namespace TovakCoreLib {
namespace {

TEST(MersenneTwister, GivesTheSequenceOfItsSeed) {
  for (int32_t seed : {0, 5489, -1}) {
    MersenneTwister random(seed);
    std::mt19937 reference{uint32_t(seed)};
    // 2000 draws go through the 624 words more than three times, so the renewal of the state is
    // tested repeatedly.
    for (int i = 0; i < 2000; ++i) ASSERT_EQ(random.genrand_int32(), reference()) << seed << " at " << i;
    EXPECT_EQ(random.Seed(), seed);
  }
  MersenneTwister random(List<int32_t>{0x123, 0x234, 0x345, 0x456});
  for (uint32_t expected : {1067595299u, 955945823u, 477289528u}) EXPECT_EQ(random.genrand_int32(), expected);
  EXPECT_EQ(random.Seed(), 19650218);
  EXPECT_THROW(random.Initialize(List<int32_t>()), Error);
}

TEST(MersenneTwister, DrawsNumbersInARange) {
  MersenneTwister up(0), down(0);
  for (int expected : {54, 59, 71, 84, 60}) {
    EXPECT_EQ(up.Next(0, 100), expected);
    EXPECT_EQ(down.Next(100, 0), expected);
  }
  EXPECT_EQ(MersenneTwister(0).Next(), 1178568022);
  EXPECT_EQ(MersenneTwister(0).Next(-10), -5);  // rounds down, not towards zero
  // The first draw is 2357136044, and a range of 2^40 multiplies it by 256. A draw has only 32
  // bits, so wider ranges leave gaps between the possible results.
  EXPECT_EQ(MersenneTwister(0).Next(int64_t(0), int64_t(1) << 40), 603426827264);
  EXPECT_EQ(MersenneTwister(0).Next(1.0f, 3.0f), 2.097627f);
  EXPECT_EQ(MersenneTwister(0).Next53BitRes(), 0.5488135039273248);

  // equal bounds also take a draw
  MersenneTwister random(0);
  EXPECT_EQ(random.Next(5, 5), 5);
  EXPECT_EQ(random.Next(0), 0);
  // 71 is the third number of the sequence above, so the two calls before took one draw each.
  EXPECT_EQ(random.Next(0, 100), 71);
}

TEST(MersenneTwister, FloatsReachOne) {
  // This draw is 17 below 2^32. Floats just below 1 are 256 / 2^32 apart, so the share rounds up
  // to 1, while a double keeps the difference.
  constexpr int32_t seedOfLargest = 14784396;  // its first draw is 4294967279
  MersenneTwister random(seedOfLargest);
  EXPECT_EQ(random.NextFloat(), 1);
  random.Initialize(seedOfLargest);
  EXPECT_LT(random.NextDouble(), 1);
  random.Initialize(seedOfLargest);
  EXPECT_EQ(random.Next(2.0f, 3.0f), 3);
}

TEST(MersenneTwister, DrawsAtAGivenPosition) {
  MersenneTwister random(0);
  for (int round = 0; round < 2; ++round) {
    // Directly after seeding, the positions refer to the seeded words, before any twist. Word 0 is
    // the seed itself, and tempering leaves 0 unchanged.
    EXPECT_EQ(random.getInt(0), 0);
    EXPECT_EQ(random.getInt(1), 2097224);
    EXPECT_EQ(random.getInt(7), 1275695893);
    EXPECT_EQ(random.getInt(-7), 1275695893);
    EXPECT_EQ(random.getInt(622), 0);
    EXPECT_EQ(random.getInt(INT32_MIN), random.getInt(2147483648 % 622));
    EXPECT_EQ(random.getFloat(7), float(random.getInt(7) / 2147483648.0));
  }
}

TEST(MersenneTwister, EachThreadHasItsOwnInstance) {
  auto* mine = &MersenneTwister::instance();
  EXPECT_EQ(mine, &MersenneTwister::instance());
  // The calling thread waits in join(), so both instances exist during the comparison and can't
  // share an address.
  std::thread([&] { EXPECT_NE(mine, &MersenneTwister::instance()); }).join();
}

}  // namespace
}  // namespace TovakCoreLib
