#include "KelvoBattleLib/tables/quests/AchievementTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(AchievementStepData, AchievementData)
TABLES(AchievementTable)

[[noreturn]] static void notBuilt() { throw Error("not built"); }

int AchievementData::getReqNum(int) const { notBuilt(); }
Text AchievementData::getStepReward(int) const { notBuilt(); }
bool AchievementData::isUpdateReq() const { notBuilt(); }

const AchievementTable::Rows& AchievementTable::getAchievementList() const { notBuilt(); }
const AchievementTable::Rows& AchievementTable::getDailyMission() const { notBuilt(); }

using Found = Ptr<const AchievementData>;
Found AchievementTable::GetAchievementByType(AchievementTaskType, const Text&) const { notBuilt(); }
Found AchievementTable::GetDailyMissionByType(AchievementTaskType, const Text&) const { notBuilt(); }
Found AchievementTable::GetAchievementByType(AchievementTaskType, RaceType) const { notBuilt(); }
Found AchievementTable::GetDailyMissionByType(AchievementTaskType, RaceType) const { notBuilt(); }
Found AchievementTable::GetAchievementByType(AchievementTaskType, GradeType) const { notBuilt(); }
Found AchievementTable::GetDailyMissionByType(AchievementTaskType, GradeType) const { notBuilt(); }

}  // namespace KelvoBattleLib
