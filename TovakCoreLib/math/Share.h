#pragma once
#include <cstdint>

namespace TovakCoreLib {

// Multiplies points by a rate, as if the rate were exact: 40% of 22,500 is 9000. The product of floats is 8999.999,
// which would lose a point when truncated. Rates may have up to six decimal places; others are used as they are.
double shareOf(int64_t points, float rate);

}  // namespace TovakCoreLib
