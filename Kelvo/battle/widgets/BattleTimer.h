#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The time left, in whole seconds that haven't ended yet. A format of one's own gets the same values: minutes and
// seconds, or the seconds alone.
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
