/*
 * Chooses the achievement tasks that gathering a resource counts toward, going by its job and not
 * its type.
 */
#include "KelvoBattleLib/tables/fields/ResourceTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ResourceData)
TABLES(ResourceTable)

AchievementTaskType ResourceData::getAchievementTask() const {
  // Jobs other than Mining and Fishing count as harvesting, so a new gathering job needs a branch
  // in both methods.
  return job == JobType::Mining    ? AchievementTaskType::MineAny
         : job == JobType::Fishing ? AchievementTaskType::FishGetAny
                                   : AchievementTaskType::HarvestAny;
}

AchievementTaskType ResourceData::getAchievementTaskWithLevel() const {
  return job == JobType::Mining    ? AchievementTaskType::Mine
         : job == JobType::Fishing ? AchievementTaskType::FishGetGrade
                                   : AchievementTaskType::Harvest;
}

}  // namespace KelvoBattleLib
