#pragma once
#include <cstdint>

namespace TovakCoreLib {

// Knuth's subtractive generator, value for value as the servers draw it. Only for what both have to draw alike; for
// everything else there is the MersenneTwister.
class SubtractiveRandom {
 public:
  explicit SubtractiveRandom(int32_t seed);
  int32_t Next();                          // from 0 up to the highest number
  int32_t Next(int32_t min, int32_t max);  // without max, unless that is min; throws when min is greater

 private:
  int32_t seedArray_[56] = {};  // the first one stays unused
  int inext_ = 0;
  int inextp_ = 21;
};

}  // namespace TovakCoreLib
