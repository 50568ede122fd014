#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// Shows how much memory a piece of work takes and keeps:
//   auto check = MemoryCheck::Start();
//   ...
//   check.EndLog("Opening the shop");
struct MemoryCheck {
  int64_t used = 0, free = 0, total = 0;  // bytes that the program has from the system

  static MemoryCheck Start();
  void EndLog(const Text& title) const;  // as it is now, and what has changed
};

}  // namespace Kelvo
