#pragma once
#include <cstdint>

namespace TovakCoreLib {

// Returns the number of memory allocations that this thread has made. Only benchmarks count them.
int64_t allocations();

}  // namespace TovakCoreLib
