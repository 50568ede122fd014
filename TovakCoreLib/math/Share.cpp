/*
 * Treats a rate as a whole number of millionths if it is that close within float error, and
 * otherwise uses it unrounded.
 */
#include "TovakCoreLib/math/Share.h"

#include <cmath>
#include <limits>

namespace TovakCoreLib {

double shareOf(int64_t points, float rate) {
  constexpr double million = 1e6, error = 2 * std::numeric_limits<float>::epsilon();
  double scaled = rate * million, whole = std::round(scaled);
  bool isDecimal = std::abs(scaled - whole) <= std::abs(scaled) * error;
  // Dividing last keeps whole products exact: 22500 * 400000 / 1e6 is 9000.
  return double(points) * (isDecimal ? whole : scaled) / million;
}

}  // namespace TovakCoreLib
