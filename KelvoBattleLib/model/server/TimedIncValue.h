#pragma once
#include <cstdint>

namespace KelvoBattleLib {

// An amount that grows with time up to a maximum. It is counted when somebody asks, and before the rate or the maximum
// changes. Times are ticks.
struct TimedIncValue {
  int64_t startDate = 0;  // when it was last counted
  float incRate = 0;      // per second
  float amount = 0;
  float maxValue = 0;

  TimedIncValue() = default;
  TimedIncValue(float rate, float max) : incRate(rate), amount(max), maxValue(max) {}  // full
  void init(int64_t date, float rate, float max);                                      // empty

  float getAmount(int64_t date);
  void setMaxValue(int64_t date, float max);
  void setIncRate(int64_t date, float rate);
  void addAmount(int64_t now, int p);  // the maximum counts from the next time on
  void clear() { incRate = amount = maxValue = 0; }
  int64_t calcRemainTicks(int64_t time);  // until it is full; the lowest number for never
};

}  // namespace KelvoBattleLib
