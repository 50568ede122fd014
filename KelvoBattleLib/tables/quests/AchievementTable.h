#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/AchievementTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

ENUM(AchievementType, Achievement, DailyMission);
// A tab in the achievement window.
ENUM(AchievementCategory, None = -1, Social, Battle, Bringing, Scenario, Job, Collecting, Guild);

struct AchievementStepData : Record {
  Text rewardId;
  int requireNum = 0;
  FIELDS(named("reward", rewardId), named("reqnum", requireNum))
};

// An activity that is counted and rewarded in steps.
struct AchievementData : CSVTableData {
  int id = 0;
  TexturePath icon;
  AchievementType type{};
  AchievementCategory category{};
  AchievementTaskType taskType{};
  Text taskReq;  // required grade or boss, for activities that have one
  List<Ref<const AchievementStepData>> stepDatas = empty;
  bool isValid() const { return id > 0; }
  FIELDS(named("Id", id), named("_icon", icon), named("_type", type), named("_category", category),
         named("_taskType", taskType), named("_taskReq", taskReq), stepDatas)

  int getStepCount() const { return stepDatas.size(); }
  int getReqNum(int step) const;  // this and getStepReward() return the value of the last step if `step` is too high
  Text getStepReward(int step) const;
  bool isUpdateReq() const;
};

class AchievementTable : public DataTable<AchievementData> {
 public:
  using Rows = List<Ptr<const AchievementData>>;

  void OnPostLoadData(bool fromRawFiles) override;

  const Rows& getAchievementList() const { return achievements_; }
  const Rows& getDailyMission() const { return dailyMissions_; }
  // Return the row that counts an activity. The second argument is the grade or the boss, for activities that are
  // counted for each of them.
  Ptr<const AchievementData> GetAchievementByType(AchievementTaskType type, const Text& subType = {}) const;
  Ptr<const AchievementData> GetDailyMissionByType(AchievementTaskType type, const Text& subType = {}) const;
  Ptr<const AchievementData> GetAchievementByType(AchievementTaskType type, RaceType boss) const;
  Ptr<const AchievementData> GetDailyMissionByType(AchievementTaskType type, RaceType boss) const;
  Ptr<const AchievementData> GetAchievementByType(AchievementTaskType type, GradeType grade) const;
  Ptr<const AchievementData> GetDailyMissionByType(AchievementTaskType type, GradeType grade) const;

 private:
  // The rows of one task type: either a single one, or one for each boss or grade.
  class AchievementTaskSubUnit {
   public:
    explicit AchievementTaskSubUnit(AchievementTaskType type = {});
    void addData(const AchievementData& row);
    Ptr<const AchievementData> getData(const Text& subType) const;

   private:
    struct Kind;
    static const Kind kinds[];
    Text keyOf(const Text& subType) const;  // absent if the grade is invalid

    const Kind* kind_;
    Dict<Text, Ptr<const AchievementData>> dataDic_ = empty;
  };
  using SubUnits = Dict<AchievementTaskType, AchievementTaskSubUnit>;
  static Ptr<const AchievementData> find(const SubUnits& units, AchievementTaskType type, const Text& subType);

  Rows achievements_ = empty, dailyMissions_ = empty;
  SubUnits achievementByTaskTypes_ = empty, dailyMissionByTaskTypes_ = empty;
};

}  // namespace KelvoBattleLib
