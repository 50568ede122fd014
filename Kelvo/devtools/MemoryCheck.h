#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

// Logs how much memory a piece of code allocates and keeps:
//   auto check = MemoryCheck::Start();
//   ...
//   check.EndLog("Opening the shop");
struct MemoryCheck {
  int64_t used = 0, free = 0, total = 0;  // bytes allocated from the system

  static MemoryCheck Start();
  void EndLog(const Text& title) const;  // logs the current values, and their change since Start()
};

}  // namespace Kelvo
