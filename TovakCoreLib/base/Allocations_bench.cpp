/*
 * Counts calls of the replaced global operator new in a thread-local counter, so allocations()
 * reports just the calling thread's own.
 */
#include "TovakCoreLib/base/Allocations.h"

#include <cstdlib>
#include <new>

static thread_local int64_t count = 0;

void* operator new(size_t size) {
  ++count;
  // malloc(0) may return null, which would look like exhausted memory.
  if (void* memory = malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { free(memory); }
void operator delete(void* memory, size_t) noexcept { free(memory); }

namespace TovakCoreLib {
int64_t allocations() { return count; }
}  // namespace TovakCoreLib
