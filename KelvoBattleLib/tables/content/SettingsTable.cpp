/*
 * Sets default prices for family actions and answers questions about prices from lists indexed by
 * level. The methods for jobs first choose a list by type. An unknown type ends up with an empty
 * list, so raising it costs the highest int and its total is 0.
 */
#include "KelvoBattleLib/tables/content/SettingsTable.h"

#include <cmath>
#include <limits>
#include <numeric>

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/base/Number.h"

namespace KelvoBattleLib {

RECORDS(SettingsTable)
TABLES(SettingsTable)

SettingsTable::SettingsTable()
    : priceTypeToFamilyPropose(make<PointElem>(RewardType::Gold, 15'000'000)),
      crystalToFamilyDivorce(make<PointElem>(RewardType::Crystal, 10'000)),
      crystalToFamilyLeave(make<PointElem>(RewardType::Crystal, 10'000)) {}

int SettingsTable::getReqPointToUpgrade(const List<int>& list, int level) {
  // With three prices, levels 0 to 2 have one, and level 3 gives the highest int.
  return list.get(level, std::numeric_limits<int>::max());
}

// Returns the list for this type of job, or an empty one for an unknown type.
static List<int> ofJob(std::string_view type, const List<int>& job, const List<int>& assist) {
  return type == "job" ? job : type == "jobassist" ? assist : nullptr;
}
int SettingsTable::getReqJob(std::string_view type, int level) const {
  return getReqPointToUpgrade(ofJob(type, job, jobassist), level);
}
int SettingsTable::getReqJobGold(std::string_view type, int level) const {
  return getReqPointToUpgrade(ofJob(type, jobgold, jobassistgold), level);
}

static int usedUpTo(const List<int>& list, int level) {
  // The last price needed is at level - 1. For prices 10, 20 and 30, level 2 gives 30 and level 0
  // gives 0. A level beyond the list, such as 4, also gives 0, not the sum of 60.
  return list.has(level - 1) ? std::accumulate(list.begin(), list.begin() + level, 0) : 0;
}
int SettingsTable::getTotalUsedSkill(int level) const { return usedUpTo(skill, level); }
int SettingsTable::getTotalUsedMastery(int level) const { return usedUpTo(mastery, level); }
int SettingsTable::getTotalUsedJob(std::string_view type, int level) const {
  return usedUpTo(ofJob(type, job, jobassist), level);
}

int SettingsTable::getFieldBossRewardCountByRank(int total, int rank) const {
  // For example, a rate of 0.25 and a total of 10 make 2.5, which becomes 2.
  return toInt(std::nearbyint(fieldBossRewardByRank.get(rank) * float(total)));  // rounds half to even
}

}  // namespace KelvoBattleLib
