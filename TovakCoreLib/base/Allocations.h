#pragma once
#include <cstdint>

namespace TovakCoreLib {

// How often this thread has taken memory so far. Only benchmarks count it.
int64_t allocations();

}  // namespace TovakCoreLib
