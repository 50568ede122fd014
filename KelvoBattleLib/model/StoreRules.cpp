/*
 * Decides whether a character may buy a store entry, and when purchase limits start anew. The
 * functions keep no state, and price, race and level, and limit are checked independently of one
 * another. The monthly reset compares the months of successive game days.
 */
#include "KelvoBattleLib/model/StoreRules.h"

#include <algorithm>
#include <limits>

#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib::StoreRules {

BuyItem::ResultType checkPrice(const TeamInfo& team, const StorePriceInfo& price, int amount) {
  using enum BuyItem::ResultType;
  // Must come before the switch: for materials, 4 < -1 is false, so a negative amount would pass
  // as affordable.
  if (amount < 0) return Restricted;
  switch (price.paymentType) {
    case RewardType::None:
      return Inactivated;
    case RewardType::Exp:
    case RewardType::Level:
      return InvalidPaymentType;
    case RewardType::Cash:
      return Ok;
    case RewardType::Material:
      // Check returns how many times the character can pay the price, so it is compared with the
      // amount directly.
      return price.Check(team) < amount ? InsufficientMaterial : Ok;
    default:
      auto result = Ok;
      // Widened before multiplying, as 100,000 * 50,000 doesn't fit in 32 bits. The returned bool
      // isn't needed, because the reason arrives in result.
      team.hasPoint(price.paymentType, int64_t(amount) * price.price, result);
      return result;
  }
}

bool isAvailableFor(const StoreData& entry, RaceType race, int level) {
  if (!entry.racetypeFilters.isEmpty() && !entry.racetypeFilters.contains(race)) return false;
  // Both bounds have to be 0 to lift the filter. With 10 and 0, no level would match.
  bool isForAllLevels = entry.levelFilterMin == 0 && entry.levelFilterMax == 0;
  return isForAllLevels || (entry.levelFilterMin <= level && level <= entry.levelFilterMax);
}

int countLeft(const StoreData& entry, int bought) {
  if (entry.restrictType == StoreRestrictType::None) return std::numeric_limits<int>::max();
  // More may have been bought than the limit allows: 3 - 4 gives 0, not -1.
  return std::max(0, entry.restrictLimit - bought);
}

// Uses noon of the game day: on a device west of the server, the game day begins on the previous date.
int monthOf(int gameDay) {
  auto noon = TimeUtil::FromUSec(TimeUtil::CalcEndOfDayInUSec(gameDay)).utc().addHours(-12);
  return noon.year() * 12 + noon.month();
}

uint32_t nextResetTime(StoreRestrictResetType type) {
  int day = TimeUtil::getGameDay();
  switch (type) {
    case StoreRestrictResetType::Day:
      return TimeUtil::getNextGameDayUsec();
    case StoreRestrictResetType::Week:
      return TimeUtil::getNextGameWeekUSec();
    case StoreRestrictResetType::Month:
      // Steps to the last game day of this month, at most 30 steps. On that last day the loop
      // doesn't run, and the limit is reset when today ends.
      for (int month = monthOf(day); monthOf(day + 1) == month;) ++day;
      return TimeUtil::CalcEndOfDayInUSec(day);
    default:
      return 0;
  }
}

}  // namespace KelvoBattleLib::StoreRules
