/*
 * Takes plundered amounts out of a mine and starts its shield, both by adjusting a TimedIncValue.
 */
#include "KelvoBattleLib/model/server/ProductionState.h"

#include <algorithm>

namespace KelvoBattleLib {

void ProductionState::reduceValue(int64_t time, int point) {
  value.amount = std::max(value.getAmount(time) - float(point), 0.f);
  value.maxValue = std::max(value.maxValue - float(point), 0.f);
}

void ProductionState::setShield(int64_t time, int durationInSec) {
  shield.init(time, 1, 0);
  // Must follow init, which zeroes the amount. A shield of 600 seconds starts at -600 and climbs
  // by 1 per second to its maximum of 0.
  shield.amount = float(-durationInSec);
}

}  // namespace KelvoBattleLib
