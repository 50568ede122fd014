#pragma once
#include <cstdint>

namespace TovakCoreLib {

// Measures on a clock that never jumps.
class Stopwatch {
 public:
  static int64_t steadyNanoseconds();
  // Tests put a clock of their own here.
  static inline int64_t (*clock)() = &steadyNanoseconds;

  void restart() { start_ = clock(); }
  double milliseconds() const { return double(clock() - start_) / 1e6; }

 private:
  int64_t start_ = clock();
};

}  // namespace TovakCoreLib
