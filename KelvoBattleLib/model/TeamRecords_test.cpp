#include "KelvoBattleLib/model/TeamRecords.h"

#include "KelvoBattleLib/model/ModelChecks.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"

namespace KelvoBattleLib {
namespace {

class Team : public WithItems {
 protected:
  TeamTable team;
};

TEST_F(Team, HasRoomOfItsOwnBeyondTheBase) {
  team.maxInventory = 5;
  team.purchaseInventory = 2;
  team.purchaseWarehouse = 1;
  auto parameters = table<GameParameters>();
  EXPECT_EQ(team.CurrentInventorySize(), 7);
  parameters->expandInventoryParameters->baseInventorySize = 60;
  parameters->expandWarehouseParameters->baseWarehouseSize = 40;
  EXPECT_EQ(team.CurrentInventorySize(), 67);
  EXPECT_EQ(team.CurrentWarehouseSize(), 41);
  EXPECT_EQ(TeamTable::CurrentCraftInventorySize(), 150);
}

TEST_F(Team, JobsGainExperienceUpToTheLastLevel) {
  auto curve = make<LevelData>();
  curve->id = "job";
  for (int64_t exp : {100, 200}) {
    auto line = make<ExpLine>();
    line->exps = {exp};
    curve->expLines.add(line);
  }
  table<LevelTable>()->Add(curve);

  EXPECT_EQ(team.AddJobExp(JobType::Leatherworking, 50), 50);
  EXPECT_EQ(team.job_Leatherworking, 50);
  EXPECT_EQ(team.GetJobExpRate(JobType::Leatherworking), 0.5f);
  EXPECT_EQ(team.AddJobExp(JobType::Leatherworking, 70), 120);
  EXPECT_EQ(team.AddJobExp(JobType::Leatherworking, 70), 120);
  EXPECT_EQ(team.GetTotalJobLevel(), 10);
  for (auto job : {JobType::None, JobType::Costume, JobType::Event}) {
    team.SetJobExp(job, 500);
    EXPECT_EQ(team.AddJobExp(job, 500), 0) << int(job);
    EXPECT_EQ(team.GetJobLevel(job), 1) << int(job);
  }
  EXPECT_EQ(team.GetJobExpRate(JobType::Event), 0);
}

TEST_F(Team, BeginsTheFieldGuideAtItsLevelUnlessTold) {
  team.level = 30;
  EXPECT_EQ(team.GetFieldGuideStartLevel(), 30);
  team.fieldguideStartLevelNumber = 12;
  EXPECT_EQ(team.GetFieldGuideStartLevel(), 12);
}

TEST(ShortcutSlotIdxUtil, KnowsThePresets) {
  using namespace ShortcutSlotIdxUtil;
  EXPECT_FALSE(IsSkillSlot(99));
  EXPECT_TRUE(IsSkillSlot(100));
  EXPECT_TRUE(IsSkillSlot(150, 0) && IsSkillSlot(205, 1));
  EXPECT_FALSE(IsSkillSlot(151, 0) || IsSkillSlot(105, 1));
  EXPECT_EQ(GetSkillSlotIdx(203), 3);
}

TEST(ContentsLockInfoScheme, IsFoundByWhatItLocks) {
  ContentsLockInfoScheme lock;
  lock.contentLockType = ContentLockType::MainQuest;
  lock.lockSubInfo = "5";
  EXPECT_EQ(lock.getSearchKey(), "MainQuest_5");
  EXPECT_EQ(ContentsLockInfoScheme::getSearchKey(ContentLockType(12345), ""), "12345_");
}

}  // namespace
}  // namespace KelvoBattleLib
