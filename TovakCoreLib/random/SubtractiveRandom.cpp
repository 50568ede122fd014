/*
 * Fills a table of 55 numbers from the seed, mixes it in four rounds, and then draws each number
 * as the difference of two entries, which replaces the first of them. The two indices circle the
 * table 21 places apart.
 */
#include "TovakCoreLib/random/SubtractiveRandom.h"

#include <cstdlib>
#include <limits>

#include "TovakCoreLib/base/Error.h"

namespace TovakCoreLib {

static constexpr int32_t highest = std::numeric_limits<int32_t>::max();

static int32_t notNegative(int32_t n) { return n < 0 ? n + highest : n; }

SubtractiveRandom::SubtractiveRandom(int32_t seed) {
  int32_t mj = 161803398 - (seed == std::numeric_limits<int32_t>::min() ? highest : std::abs(seed));
  int32_t mk = 1;
  seedArray_[55] = mj;
  for (int i = 1; i < 55; ++i) {
    // 21 and 55 have no common factor, so the steps fill places 1 to 54 once each, in the order
    // 21, 42, 8 and so on.
    int ii = 21 * i % 55;
    seedArray_[ii] = mk;
    mk = notNegative(mj - mk);
    mj = seedArray_[ii];
  }
  for (int round = 0; round < 4; ++round)
    for (int i = 1; i < 56; ++i) seedArray_[i] = notNegative(seedArray_[i] - seedArray_[1 + (i + 30) % 55]);
}

int32_t SubtractiveRandom::Next() {
  if (++inext_ == 56) inext_ = 1;
  if (++inextp_ == 56) inextp_ = 1;
  int32_t number = seedArray_[inext_] - seedArray_[inextp_];
  // Keeps the result below the maximum, so that the range version can't reach max.
  if (number == highest) --number;
  return seedArray_[inext_] = notNegative(number);
}

int32_t SubtractiveRandom::Next(int32_t min, int32_t max) {
  if (min > max) throw Error("min is greater than max");
  return min + int32_t(Next() * (1.0 / highest) * (double(max) - min));
}

}  // namespace TovakCoreLib
