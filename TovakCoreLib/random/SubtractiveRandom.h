#pragma once
#include <cstdint>

namespace TovakCoreLib {

// Knuth's subtractive generator, with exactly the same numbers as on the servers. Only use it where both have to draw
// the same numbers this way; for everything else, use MersenneTwister.
class SubtractiveRandom {
 public:
  explicit SubtractiveRandom(int32_t seed);
  int32_t Next();                          // from 0 up to, but not including, the maximum int
  int32_t Next(int32_t min, int32_t max);  // excludes max, unless it equals min; throws if min is greater

 private:
  int32_t seedArray_[56] = {};  // the first element is unused
  int inext_ = 0;
  int inextp_ = 21;
};

}  // namespace TovakCoreLib
