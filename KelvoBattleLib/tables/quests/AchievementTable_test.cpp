/*
 * Checks how achievement rows are read, which steps they keep, and how they are found by task type
 * and requirement. The first test compares the loaded rows with a normalized text and then queries
 * them. The second loads rows that clash, and reads the log to tell three outcomes apart: a row
 * that is found, a quiet miss and a misuse that is logged. Taking the log empties it, so the order
 * of the checks matters.
 */
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using enum AchievementTaskType;
using testing::ElementsAre;

// A missing row becomes 0, so a failed lookup can be compared like a found one.
int idOf(Ptr<const AchievementData> row) { return row ? row->id : 0; }

TEST(AchievementTable, ReadsStepsUpToAnEmptyOne) {
  // Row 2 has a silver step of 0, which ends its steps, so the valid gold step behind it is
  // dropped as well. The row with id -1 isn't kept.
  auto table = loadTable<AchievementTable>(
      "1,Icon/a/sword,Achievement,Battle,KillMonster,,bronze,10,silver,50,gold,100,,9\n"
      "2,,dailymission,None,PlayTimeTotal,,bronze,10,silver,0,gold,100\n"
      "-1,,,,,,bronze,10\n"
      "3,,Achievement,Social,PlayTimeTotal\n",
      "1,Icon/a/sword.png,Achievement,Battle,KillMonster,,bronze,10,silver,50,gold,100,\n"
      "2,,DailyMission,None,PlayTimeTotal,,bronze,10,\n"
      "3,,Achievement,Social,PlayTimeTotal,,\n");
  auto row = table->Get(1);
  EXPECT_EQ(row->getStepCount(), 3);
  // The valid indexes are 0 to 2. Others are clamped, so -1 gives the first step and 5 the last.
  const std::pair<int, const char*> steps[] = {{-1, "bronze 10"}, {1, "silver 50"}, {5, "gold 100"}};
  for (auto [step, reached] : steps)
    EXPECT_EQ(format("{0} {1}", row->getStepReward(step), row->getReqNum(step)), reached) << step;
  // A row without steps has nothing to clamp to and gives 0 and an absent reward.
  EXPECT_EQ(table->Get(3)->getReqNum(0), 0);
  EXPECT_TRUE(table->Get(3)->getStepReward(0).isAbsent());
  EXPECT_TRUE(table->Get(2)->isUpdateReq());
  EXPECT_FALSE(table->Get(3)->isUpdateReq());

  EXPECT_EQ(table->getAchievementList(), (AchievementTable::Rows{table->Get(1), table->Get(3)}));
  EXPECT_EQ(table->getDailyMission(), AchievementTable::Rows{table->Get(2)});
  // Both rows have this task type, so the two lookups must not share their entries.
  EXPECT_EQ(idOf(table->GetAchievementByType(PlayTimeTotal)), 3);
  EXPECT_EQ(idOf(table->GetDailyMissionByType(PlayTimeTotal)), 2);
  EXPECT_EQ(idOf(table->GetDailyMissionByType(KillMonster)), 0);
}

struct Achievements : WithTables {
  LogLines log;
};

TEST_F(Achievements, AreFoundByBossOrGrade) {
  // Rows 2 and 5 repeat an earlier key. Row 8 collides with row 6, because 3 is the number of
  // grade A. Row 9 has no rival, since it is a daily mission.
  auto table = put<AchievementTable>(
      "1,,,,KillMonster\n2,,,,KillMonster\n"
      "3,,,,BossDungeon,Orc\n4,,,,BossDungeon,Ogre\n5,,,,BossDungeon,Orc\n"
      "6,,,,Mine,A\n7,,,,Mine,a\n8,,,,Mine,3\n9,,DailyMission,,Mine,C\n10,,,,Mine\n");
  EXPECT_THAT(log.take(),
              ElementsAre("E AchievementTaskSubUnit_Single : There are two or more Achievement by taskType KillMonster",
                          "E AchievementTaskSubUnit_Bossdungeon : There are two or more Achievement by taskReq Orc",
                          "E AchievementTaskSubUnit_Mine : taskReq error a",
                          "E AchievementTaskSubUnit_Mine : There are two or more Achievement by taskReq 3",
                          "E AchievementTaskSubUnit_Mine : taskReq error "));
  // The first row with a key stays: 1 rather than 2, and below 3 rather than 5.
  EXPECT_EQ(idOf(table->GetAchievementByType(KillMonster)), 1);
  EXPECT_EQ(idOf(table->GetAchievementByType(BossDungeon, "Ogre")), 4);
  EXPECT_EQ(idOf(table->GetAchievementByType(BossDungeon, RaceType("Orc"))), 3);
  EXPECT_EQ(idOf(table->GetAchievementByType(BossDungeon, RaceType("Wolf"))), 0);
  EXPECT_EQ(idOf(table->GetAchievementByType(Mine, "A")), 6);
  EXPECT_EQ(idOf(table->GetAchievementByType(Mine, GradeType::A)), 6);
  EXPECT_EQ(idOf(table->GetAchievementByType(Mine, GradeType::C)), 0);
  EXPECT_EQ(idOf(table->GetDailyMissionByType(Mine, GradeType::C)), 9);
  // Rows that were reported stay in the list; just the daily mission is left out of the ten.
  EXPECT_EQ(table->getAchievementList().size(), 9);
  // The lookups above that found nothing were not logged.
  EXPECT_TRUE(log.take().empty());

  // A requirement that doesn't suit the task type is logged, unlike an unknown one.
  EXPECT_FALSE(table->GetAchievementByType(KillMonster, "Orc"));
  EXPECT_FALSE(table->GetAchievementByType(BossDungeon));
  EXPECT_FALSE(table->GetAchievementByType(BossDungeon, RaceType()));
  EXPECT_THAT(log.take(), ElementsAre("E AchievementTaskSubUnit_Single getData<T> Error : 1",
                                      "E AchievementTaskSubUnit_Bossdungeon getData Error ",
                                      "E AchievementTaskSubUnit_Bossdungeon getData Error "));
  EXPECT_THROW(table->GetAchievementByType(Mine, "a"), Error);
}

}  // namespace
}  // namespace KelvoBattleLib
