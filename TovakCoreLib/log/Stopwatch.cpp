/*
 * Reads the steady clock in nanoseconds, which changes of the system time don't affect.
 */
#include "TovakCoreLib/log/Stopwatch.h"

#include <chrono>

namespace TovakCoreLib {

int64_t Stopwatch::steadyNanoseconds() {
  return std::chrono::nanoseconds(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}  // namespace TovakCoreLib
