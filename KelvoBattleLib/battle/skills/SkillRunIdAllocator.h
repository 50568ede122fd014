#pragma once
#include <atomic>
#include <functional>

#include "KelvoBattleLib/battle/Authority.h"
#include "TovakCoreLib/base/DateTime.h"

namespace KelvoBattleLib {

// Creates IDs for runs of skills. An ID contains the second of its creation and is negative if a server has created it.
// The owner of a world provides the clock, so that a battle can be repeated. Thread-safe.
class SkillRunIdAllocator {
 public:
  static constexpr int seqMax = 16;         // different IDs per second
  using Clock = std::function<DateTime()>;  // local time

  SkillRunIdAllocator(Authority authority, Clock now) : authority_(authority), now_(std::move(now)) {}
  int Alloc();

 private:
  const Authority authority_;
  const Clock now_;
  std::atomic<uint32_t> seq_ = 0;
};

}  // namespace KelvoBattleLib
