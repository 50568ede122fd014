/*
 * Tests the records of a character's progress: achievements and missions, skill and mastery
 * points, collections and recipes. Each test builds a record from schema rows, changes it through
 * its setters and reads the result back through its queries. Where costs, tasks or recipes come
 * from game tables, the test fills those tables first, because the records look them up when they
 * are queried.
 */
#include "KelvoBattleLib/model/progress/ProgressRecords.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/tables/content/SettingsTable.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

struct Progress : WithTables {};

TEST_F(Progress, AchievementSettersReturnTheChangedRecord) {
  // Two rows share id 9. The first one wins, so its progress of 1 is read and GetAllIds() lists 9
  // once.
  AchievementInfo<AchievementSchema> info(3, {make<AchievementSchema>(3, 9, 1), make<AchievementSchema>(3, 9, 2)});
  EXPECT_EQ(info.getProgress(9), 1);
  EXPECT_EQ(info.setProgress(5, 10)->teamId, 3u);
  // Progress set this way can't fall: 8 is below the stored 10, so no record is returned and the
  // next call starts from 10.
  EXPECT_FALSE(info.setProgress(5, 8));
  EXPECT_EQ(info.setProgress(5, 12)->progress, 12);
  EXPECT_EQ(info.addProgress(5, 3)->progress, 15);
  // 15 plus the largest int would overflow; the sum stops at the maximum instead.
  EXPECT_EQ(info.addProgress(5, 2'147'483'647)->progress, 2'147'483'647);
  EXPECT_EQ(info.addProgress(2, 3)->progress, 3);
  EXPECT_EQ(info.setStep(2, 1)->step, 1);
  // Asking for an unknown id gives 0 and adds no entry, so 7 is missing from the ids below.
  EXPECT_EQ(info.getStep(7), 0);
  EXPECT_THAT(info.GetAllIds(), ElementsAre(2, 5, 9));
}

TEST_F(Progress, AchievementsAreRewardedInSteps) {
  // Achievement 1 has two steps, which need 10 and 50. Mission 2 has a single step that needs 5.
  put<AchievementTable>("1,,,,KillMonster,,bronze,10,silver,50\n2,,DailyMission,,KillPerson,,gold,5\n");
  AchievementSchema info(3, 1, 30);
  // With a progress of 30, step 0 can be completed (30 >= 10) and step 1 can't (30 < 50). Step 2
  // is past the last one, so the achievement is completed.
  for (auto [step, completable, completed] : {std::tuple(0, true, false), {1, false, false}, {2, false, true}}) {
    info.step = step;
    EXPECT_EQ(info.isCompletable(), completable) << step;
    EXPECT_EQ(info.isCompleted(), completed) << step;
  }
  EXPECT_FALSE(AchievementSchema(3, 99, 30).isCompletable() || AchievementSchema(3, 99, 30).isCompleted());

  AchievementInfo<DailyMissionSchema> missions;
  // No mission in the table has the task type Mine, so nothing stands in the way of the reward.
  EXPECT_TRUE(missions.canReceiveReward(AchievementTaskType::Mine, 5));
  EXPECT_FALSE(missions.canReceiveReward(AchievementTaskType::KillPerson, 5));
  missions.addProgress(2, 5);
  EXPECT_TRUE(missions.canReceiveReward(AchievementTaskType::KillPerson, 5));
}

TEST_F(Progress, SkillsAndMasteriesCostPoints) {
  auto settings = make<SettingsTable>();
  settings->skill = {1, 2, 3};
  settings->mastery = {5, 5};
  put(settings);
  auto skill = make<SkillSchema>(1, 4);
  skill->level = 3;
  auto mastery = make<MasterySchema>(1, 3);
  mastery->level = 2;
  SkillInfo info({skill}, {mastery});
  info.SetSkillLevel(5, 2);
  info.SetSkillLevel(12, 0);
  // Each level has its own price: skill 4 at level 3 costs 1 + 2 + 3 = 6 and skill 5 at level 2
  // costs 1 + 2 = 3.
  EXPECT_EQ(info.GetTotalUsedSkillPoints(), 9);
  EXPECT_EQ(info.GetTotalSkillLevel(), 5);
  EXPECT_THROW(info.SetSkillLevel(260, 1), Error);  // would be stored as skill 4
  EXPECT_EQ(info.GetSkillLevel(260), 0);

  // The list is indexed by mastery type, so the level 2 of type 3 stands at index 3.
  EXPECT_THAT(info.BuildMasteries(), ElementsAre(0, 0, 0, 2));
  EXPECT_EQ(info.GetMasteryLevel(7), 0);
  EXPECT_EQ(info.GetTotalUsedMasteryPoints(), 10);
  std::string visited;
  auto visit = [&](int type, uint8_t level) { visited += format("{0}:{1} ", type, int(level)); };
  info.ForEachSkill(visit);
  info.ForEachMastery(visit);
  // Skill 12 has level 0 and isn't visited.
  EXPECT_EQ(visited, "4:3 5:2 3:2 ");
  info.ResetSkillPoints();
  info.ResetMastery();
  EXPECT_EQ(info.GetTotalUsedSkillPoints() + info.GetTotalMasteryLevel(), 0);
}

TEST_F(Progress, CollectionsAreOpenOrCompleted) {
  auto open = make<CollectingSchema>(1, 7);
  open->count1 = 4;
  CollectionInfo info({make<CollectionSchema>(1, 3)}, {open});
  EXPECT_TRUE(info.IsCollected(3));
  EXPECT_EQ(info.GetCollectingCount(7, 1), 4);
  // Both a count index out of range and a collection that isn't open give 0.
  EXPECT_EQ(info.GetCollectingCount(7, 5) + info.GetCollectingCount(8, 0), 0);
  // Completing 7 also ends its open entry, so its imprints are gone afterwards.
  info.AddCollected(7);
  EXPECT_TRUE(info.GetCollectionImprinteds(7).isAbsent());
  EXPECT_THAT(info.GetCollected(), ElementsAre(3, 7));
  info.RemoveCollected(3);
  EXPECT_FALSE(info.IsCollected(3));
}

TEST_F(Progress, RecipesAreOpenToAllOrLearned) {
  auto add = [&](int id, bool hide, bool disabled) {
    auto row = make<CraftData>();
    row->id = ItemType(id);
    row->hide = hide;
    row->disabled = disabled;
    table<CraftTable>()->Add(row);
  };
  add(1, false, false);
  add(2, true, false);
  add(3, false, true);
  CraftInfo info({make<CraftAvailableSchema>(1, 9)});
  // Recipe 2 is hidden and 8 has no row, so neither is open. Recipe 3 counts as basis although it
  // is disabled, but isn't available. Recipe 9 has no row and is available only because it was
  // learned.
  const struct {
    int id;
    bool basis, available;
  } cases[] = {{1, true, true}, {2, false, false}, {3, true, false}, {8, false, false}, {9, false, true}};
  for (auto& c : cases) {
    EXPECT_EQ(CraftInfo::IsBasisLearned(c.id), c.basis) << c.id;
    EXPECT_EQ(info.IsAvailable(c.id), c.available) << c.id;
    // Learning makes a recipe available whatever its row says, even a disabled one or one without
    // a row.
    info.AddAvailable(c.id);
    EXPECT_TRUE(info.IsAvailable(c.id)) << c.id;
  }
}

}  // namespace
}  // namespace KelvoBattleLib
