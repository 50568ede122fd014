#include "Kelvo/devtools/MemoryCheck.h"

#include <malloc.h>

#include "Kelvo/devtools/MYLOG.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

static MemoryCheck now() {
  auto heap = mallinfo2();
  auto own = int64_t(heap.hblkhd);  // large blocks are allocated outside of the heap
  return {int64_t(heap.uordblks) + own, int64_t(heap.fordblks), int64_t(heap.arena) + own};
}

MemoryCheck MemoryCheck::Start() {
  malloc_trim(0);  // returns unused memory to the system, so that it isn't counted
  return now();
}

void MemoryCheck::EndLog(const Text& title) const {
  auto end = now();
  auto text = title.str() + " = ";
  for (auto [name, part] :
       {std::pair("Used", &MemoryCheck::used), {"Free", &MemoryCheck::free}, {"Total", &MemoryCheck::total}})
    text += format("{0}: {1:#,###} [{2:#,###}]\n", name, end.*part, end.*part - this->*part);
  MYLOG::Log("Mem Check", text);
}

}  // namespace Kelvo
