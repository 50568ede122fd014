#include "KelvoBattleLib/tables/content/SettingsTable.h"

#include <limits>

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(SettingsTable)
TABLES(SettingsTable)

SettingsTable::SettingsTable()
    : priceTypeToFamilyPropose(make<PointElem>(RewardType::Gold, 15'000'000)),
      crystalToFamilyDivorce(make<PointElem>(RewardType::Crystal, 10'000)),
      crystalToFamilyLeave(make<PointElem>(RewardType::Crystal, 10'000)) {}

int SettingsTable::getReqSkill(int level) const { return skill.get(level, std::numeric_limits<int>::max()); }

int SettingsTable::getTotalUsedSkill(int level) const {
  if (!skill.has(level - 1)) return 0;
  return List<int>(skill.begin(), skill.begin() + level).sum();
}

}  // namespace KelvoBattleLib
