/*
 * Reduces ticks or a time limit to seconds left, which DoSetRemainSec() writes to the label.
 * Nothing here counts down by itself, so the caller has to set the time again to keep the text
 * current.
 */
#include "Kelvo/battle/widgets/BattleTimer.h"

#include <cmath>

#include "engine/ui/Label.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

RECORDS(BattleTimer)

void BattleTimer::SetRemainTime(int64_t total, int64_t elapsedTicks, const Text& format) {
  DoSetRemainSec(double(total - elapsedTicks) / ticksPerSecond, format);
}
void BattleTimer::SetRemainTimeUntil(int64_t limitTick, const Text& format) {
  SetRemainTime(limitTick, TimeUtil::NowTicks(), format);
}
void BattleTimer::SetRemainTimeUntil(uint32_t limitTime, const Text& format) {
  DoSetRemainSec(TimeUtil::GetRemainUSec(limitTime), format);
}

void BattleTimer::DoSetRemainSec(double sec, const Text& format) {
  if (!tmp_labelTimer) return;
  // A time that has run out, such as -5, is shown as 0.
  int64_t left = std::max(toLong(std::ceil(sec)), int64_t(0));
  auto pattern = !format.isAbsent() ? format.str() : secOnly ? "{0:00}" : "{0:00} : {1:00}";
  // Minutes don't roll over into hours: 3600 seconds give "60 : 00".
  tmp_labelTimer->setText(secOnly ? TovakCoreLib::format(pattern, left)
                                  : TovakCoreLib::format(pattern, left / 60, left % 60));
}

}  // namespace Kelvo
