#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Displays the remaining time, rounded up to whole seconds. A custom format receives the minutes and seconds, or only
// the seconds if secOnly is set.
class BattleTimer : public Component {
 public:
  bool secOnly = false;
  Live<Label> tmp_labelTimer;
  FIELDS(secOnly, tmp_labelTimer)

  void SetRemainTime(int64_t total, int64_t elapsedTicks, const Text& format = {});
  void SetRemainTimeUntil(int64_t limitTick, const Text& format = {});
  void SetRemainTimeUntil(uint32_t limitTime, const Text& format = {});  // Unix seconds
  void DoSetRemainSec(double sec, const Text& format = {});
};

}  // namespace Kelvo
