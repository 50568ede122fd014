/*
 * Decides whether a purchase limit has been reset and how often a character can pay a price. Check
 * divides the points by the price, or merges the materials and lets the scarcest one decide.
 */
#include "KelvoBattleLib/tables/content/StoreTypes.h"

#include <algorithm>
#include <limits>

#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/StoreRules.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace KelvoBattleLib {

RECORDS(StorePriceInfo, StorePriceMaterialElem)

bool isLimitReset(StoreRestrictResetType type, uint32_t boughtTime) {
  // Exact, unlike getGameDay(boughtTime), which may be some seconds off.
  int day = TimeUtil::getGameDay(TimeUtil::FromUSec(boughtTime));
  switch (type) {
    case StoreRestrictResetType::Day:
      return day != TimeUtil::getGameDay();
    case StoreRestrictResetType::Week:
      // Whole days divided by 7 give the week: day 13 is in week 1 and day 14 in week 2.
      return day / 7 != TimeUtil::getGameWeek();
    case StoreRestrictResetType::Month:
      return StoreRules::monthOf(day) != StoreRules::monthOf(TimeUtil::getGameDay());
    default:
      return false;
  }
}

List<Ref<StorePriceMaterialElem>> StorePriceInfo::GetPaymentMaterials() const {
  List<Ref<StorePriceMaterialElem>> merged;
  for (auto type : materialItemTypes) {
    // A type listed twice becomes one entry with its amounts added: ore, potion, ore at 3 each
    // gives ore 6 and potion 3.
    if (auto* same = merged.find([&](auto& material) { return material->itemType == type; }))
      (*same)->reqNum += price;
    else
      merged.add(make<StorePriceMaterialElem>(type, price));
  }
  return merged;
}

int StorePriceInfo::Check(const TeamInfo& teamInfo) const {
  constexpr int64_t maxTimes = std::numeric_limits<int>::max();
  // Also keeps a price of 0 out of the division below.
  if (price <= 0) return 0;
  if (paymentType != RewardType::Material)
    return int(std::clamp<int64_t>(teamInfo.getPoint(paymentType) / price, 0, maxTimes));
  auto materials = GetPaymentMaterials();
  // Starts at the maximum so that each material can only lower it; an empty list must give 0
  // instead, or the price would count as payable without end.
  int64_t times = materials.isEmpty() ? 0 : maxTimes;
  for (auto& material : materials)
    times = std::min(times, teamInfo.inventory->countMaterial(material->itemType) / material->reqNum);
  return int(times);
}

}  // namespace KelvoBattleLib
