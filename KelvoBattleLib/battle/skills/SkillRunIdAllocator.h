#pragma once
#include <atomic>
#include <functional>

#include "KelvoBattleLib/battle/Authority.h"
#include "TovakCoreLib/base/DateTime.h"

namespace KelvoBattleLib {

// Numbers the uses of skills. The host of a world owns it and gives it the clock, so that a battle can be repeated. An
// id holds the second in which it was made, and who made it: a server's are negative. For any thread.
class SkillRunIdAllocator {
 public:
  static constexpr int seqMax = 16;         // ids in a second
  using Clock = std::function<DateTime()>;  // local time

  SkillRunIdAllocator(Authority authority, Clock now) : authority_(authority), now_(std::move(now)) {}
  int Alloc();

 private:
  const Authority authority_;
  const Clock now_;
  std::atomic<uint32_t> seq_ = 0;
};

}  // namespace KelvoBattleLib
