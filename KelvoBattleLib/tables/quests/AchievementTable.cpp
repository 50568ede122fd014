/*
 * Reads achievements and daily missions with their reward steps, and finds the row that counts an
 * activity. After loading, OnPostLoadData() splits the rows into two lists and two indexes by task
 * type. Each index entry is a unit that holds either a single row or one for each boss or grade,
 * as the table of kinds decides. The public lookups turn a boss or grade into text, pick the unit
 * of the task type and let it find the row, so they depend on OnPostLoadData() having run.
 */
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(AchievementStepData)
TABLES(AchievementTable)

// Steps are stored without their number. An empty reward ends the list.
void AchievementData::sync(ISynchronizer& s) {
  if (s.lists() == ISynchronizer::Lists::Members) return fieldList(s);
  s.all("Id, _icon, _type, _category, _taskType, _taskReq", id, icon, type, category, taskType, taskReq);
  if (!s.reading()) {
    for (auto& step : stepDatas) asMutable(step).sync(s);
    Text endmark = "";
    // Reading takes this empty text for the reward of a further step and stops there.
    s("endmark", endmark);
    return;
  }
  stepDatas = empty;
  while (true) {
    auto step = make<AchievementStepData>();
    s("reward", step->rewardId);
    if (step->rewardId.isEmpty()) break;
    s("reqnum", step->requireNum);
    // A requirement of 0 also ends the list and drops the step, even if it has a reward: "a", 10,
    // "b", 0 gives one step.
    if (step->requireNum == 0) break;
    stepDatas.add(step);
  }
}

int AchievementData::getReqNum(int step) const {
  auto data = stepDatas.getClamped(step);
  return data ? data->requireNum : 0;
}

Text AchievementData::getStepReward(int step) const {
  auto data = stepDatas.getClamped(step);
  // The text is absent, not empty, if there are no steps.
  return data ? data->rewardId : nullptr;
}

bool AchievementData::isUpdateReq() const {
  return type == AchievementType::DailyMission && taskType == AchievementTaskType::PlayTimeTotal;
}

// --- AchievementTaskSubUnit

struct AchievementTable::AchievementTaskSubUnit::Kind {
  // Decides what the rows of a task type are told apart by: nothing, the boss or the grade.
  enum SubType { None, Boss, Grade };

  AchievementTaskType type;
  // Used in log messages only.
  std::string_view name;
  SubType subType;
  std::string text(std::string_view message) const { return format("AchievementTaskSubUnit_{0}{1}", name, message); }
};

using enum AchievementTaskType;
// The first entry must stay first, since the constructor falls back to it for types that aren't
// listed.
const AchievementTable::AchievementTaskSubUnit::Kind AchievementTable::AchievementTaskSubUnit::kinds[] = {
    {AchievementTaskType::None, "Single", Kind::None},  // all others
    {BossDungeon, "Bossdungeon", Kind::Boss},
    {GuildRaid, "GuildRaid", Kind::Boss},
    {WorldBoss, "WorldBoss", Kind::Boss},
    {Mine, "Mine", Kind::Grade},
    {Harvest, "Harvest", Kind::Grade},
    {CraftGrade, "CraftGrade", Kind::Grade},
    {VehicleGetGrade, "VehicleGetGrade", Kind::Grade},
    {PetGetGrade, "PetGetGrade", Kind::Grade},
    {FishGetGrade, "FishGetGrade", Kind::Grade},
};

AchievementTable::AchievementTaskSubUnit::AchievementTaskSubUnit(AchievementTaskType type) {
  auto* found = std::ranges::find(kinds, type, &Kind::type);
  kind_ = found == std::end(kinds) ? kinds : found;
}

// A single row has the empty text as its key, and a boss its own id. A grade is parsed and
// formatted again, so that table cells and the GradeType overloads lead to the same spelling.
Text AchievementTable::AchievementTaskSubUnit::keyOf(const Text& subType) const {
  if (kind_->subType == Kind::None) return "";
  if (kind_->subType == Kind::Boss) return subType.view();
  GradeType grade{};
  return tryParseEnum(subType, false, grade) ? Text(format("{0}", grade)) : nullptr;
}

void AchievementTable::AchievementTaskSubUnit::addData(const AchievementData& row) {
  auto key = keyOf(row.taskReq);
  // A row with an invalid grade can't be found by type, but remains in the list of its
  // achievements or missions.
  if (key.isAbsent()) return Logger::error(kind_->text(" : taskReq error ") + row.taskReq.str());
  // The first row for a key wins; later ones are only logged.
  if (!dataDic_.has(key)) {
    dataDic_.add(key, &row);
    return;
  }
  Logger::error(kind_->text(kind_->subType == Kind::None
                                ? format(" : There are two or more {0} by taskType {1}", row.type, row.taskType)
                                : format(" : There are two or more {0} by taskReq {1}", row.type, row.taskReq)));
}

Ptr<const AchievementData> AchievementTable::AchievementTaskSubUnit::getData(const Text& subType) const {
  bool single = kind_->subType == Kind::None;
  // The argument must fit the kind: types with a single row take none, the others need one. A
  // mismatch is logged and gives null.
  if (single && !subType.isAbsent()) {
    // The entry exists, since OnPostLoadData() adds a row to each unit as soon as it creates it.
    Logger::error(kind_->text(format(" getData<T> Error : {0}", dataDic_[""]->id)));
    return nullptr;
  }
  if (!single && subType.isAbsent()) {
    Logger::error(kind_->text(" getData Error "));
    return nullptr;
  }
  auto key = keyOf(subType);
  // Unlike a missing argument, a text that isn't a grade throws.
  if (key.isAbsent()) throw Error(format("unknown grade {0}", subType));
  return dataDic_.get(key);
}

// --- AchievementTable

void AchievementTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  // The lists and indexes point to rows of the table, so they are emptied before each rebuild.
  achievements_ = dailyMissions_ = empty;
  achievementByTaskTypes_ = dailyMissionByTaskTypes_ = empty;
  for (auto [id, row] : GetAll()) {
    // Both types have their own index, so an achievement and a daily mission may share a task type
    // without counting as duplicates.
    bool isAchievement = row->type == AchievementType::Achievement;
    (isAchievement ? achievements_ : dailyMissions_).add(row.get());
    (isAchievement ? achievementByTaskTypes_ : dailyMissionByTaskTypes_)
        .getOrAdd(row->taskType, [&] { return AchievementTaskSubUnit(row->taskType); })
        .addData(*row);
  }
}

using Found = Ptr<const AchievementData>;
Found AchievementTable::find(const SubUnits& units, AchievementTaskType type, const Text& subType) {
  auto* unit = units.find(type);
  // A task type without rows gives null and logs nothing.
  return unit ? unit->getData(subType) : nullptr;
}

// An absent boss becomes an absent text, which getData() treats like an omitted argument.
static Text idOf(RaceType boss) { return boss.isAbsent() ? Text() : Text(boss.rtype()); }

Found AchievementTable::GetAchievementByType(AchievementTaskType type, const Text& subType) const {
  return find(achievementByTaskTypes_, type, subType);
}
Found AchievementTable::GetDailyMissionByType(AchievementTaskType type, const Text& subType) const {
  return find(dailyMissionByTaskTypes_, type, subType);
}
Found AchievementTable::GetAchievementByType(AchievementTaskType type, RaceType boss) const {
  return GetAchievementByType(type, idOf(boss));
}
Found AchievementTable::GetDailyMissionByType(AchievementTaskType type, RaceType boss) const {
  return GetDailyMissionByType(type, idOf(boss));
}
Found AchievementTable::GetAchievementByType(AchievementTaskType type, GradeType grade) const {
  return GetAchievementByType(type, Text(format("{0}", grade)));
}
Found AchievementTable::GetDailyMissionByType(AchievementTaskType type, GradeType grade) const {
  return GetDailyMissionByType(type, Text(format("{0}", grade)));
}

}  // namespace KelvoBattleLib
