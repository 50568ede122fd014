/*
 * Computes a growing amount lazily: getAmount adds the growth since startDate, caps it and moves
 * startDate forward. The other operations call it first, so that elapsed time is settled under the
 * old settings.
 */
#include "KelvoBattleLib/model/server/TimedIncValue.h"

#include <algorithm>
#include <limits>

#include "TovakCoreLib/base/Number.h"

namespace KelvoBattleLib {

void TimedIncValue::init(int64_t date, float rate, float max) {
  startDate = date;
  incRate = rate;
  amount = 0;
  maxValue = max;
}

float TimedIncValue::getAmount(int64_t date) {
  // A tick is 100 ns. A date before startDate adds nothing but still becomes the new startDate.
  float elapsed = float(date - startDate) * 1e-7f;
  amount += std::max(elapsed, 0.f) * incRate;
  amount = std::min(amount, maxValue);
  startDate = date;
  return amount;
}

void TimedIncValue::setMaxValue(int64_t date, float max) {
  getAmount(date);
  maxValue = max;
}

void TimedIncValue::setIncRate(int64_t date, float rate) {
  getAmount(date);
  incRate = rate;
}

void TimedIncValue::addAmount(int64_t now, int p) {
  getAmount(now);
  amount += float(p);
}

int64_t TimedIncValue::calcRemainTicks(int64_t time) {
  float missing = maxValue - getAmount(time);
  // Handles a full value before the division, since 0 / 0 would give NaN.
  if (missing == 0) return 0;
  // With 10 missing at 2 per second this is 5 seconds, or 50,000,000 ticks. A rate of 0 gives
  // infinity, which fails the range check below.
  float ticks = missing / incRate * 10'000'000.f;
  return ticks < 0x1p63f ? TovakCoreLib::toLong(ticks) : std::numeric_limits<int64_t>::min();
}

}  // namespace KelvoBattleLib
