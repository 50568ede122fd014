#pragma once
#include <cstdint>

namespace TovakCoreLib {

// Measures time with a monotonic clock.
class Stopwatch {
 public:
  static int64_t steadyNanoseconds();
  // Can be replaced by tests.
  static inline int64_t (*clock)() = &steadyNanoseconds;

  void restart() { start_ = clock(); }
  double milliseconds() const { return double(clock() - start_) / 1e6; }

 private:
  int64_t start_ = clock();
};

}  // namespace TovakCoreLib
