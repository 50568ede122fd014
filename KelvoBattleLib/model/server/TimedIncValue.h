#pragma once
#include <cstdint>

namespace KelvoBattleLib {

// An amount that grows over time up to a maximum. It is updated by each query, and before the rate or the maximum
// changes. Times are in ticks.
struct TimedIncValue {
  int64_t startDate = 0;  // time of the last update
  float incRate = 0;      // per second
  float amount = 0;
  float maxValue = 0;

  TimedIncValue() = default;
  TimedIncValue(float rate, float max) : incRate(rate), amount(max), maxValue(max) {}  // starts full
  void init(int64_t date, float rate, float max);                                      // starts empty

  float getAmount(int64_t date);
  void setMaxValue(int64_t date, float max);
  void setIncRate(int64_t date, float rate);
  void addAmount(int64_t now, int p);  // can exceed the maximum until the next update
  void clear() { incRate = amount = maxValue = 0; }
  int64_t calcRemainTicks(int64_t time);  // time until it is full; the minimum int64_t if never
};

}  // namespace KelvoBattleLib
