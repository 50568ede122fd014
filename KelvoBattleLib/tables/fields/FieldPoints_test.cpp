/*
 * Checks spawn times, the lookup of spawn rows, quest ranges, uids and the stored form of field
 * points. The spawn tests share one boss point, which they switch between the rows of a small
 * table. The tests of NPC points need no tables.
 */
#include "KelvoBattleLib/tables/fields/FieldPoints.h"

#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

struct SpawnPointTest : WithTables {
  SpawnPointTest() {
    // The last two cells are the bounds of the respawn delay, and the one before them holds the
    // fixed times. Wolf and Bear have equal bounds, which makes the random delay predictable.
    put<SpawnInfoTable>(
        "forest,Wolf,,,5,,,,,,10,10\n"
        "forest,Bear,,,5,,,,,1000;2000,10,10\n"
        "forest,Stone,,,5,,,,,,0,10\n"
        "forest,Golem,,,5,,,,,0900,0,10\n");
    boss.keepTime = 30;
  }
  // Changes the shared boss and returns it, so later uses of boss refer to the row chosen last.
  FieldBossPointData& of(const char* race) {
    boss.spawnInfoId = std::string("forest.") + race;
    return boss;
  }
  static DateOffset at(int day, int hour, int second = 0) {
    return toOffset(DateTime(2020, 5, day, hour, 0, second, DateKind::Local));
  }
  FieldBossPointData boss;
};

TEST_F(SpawnPointTest, SpawnsAfterADelayOrAtTheNextFixedTime) {
  // In this notation UTC-9 lies nine hours ahead of UTC, hence the offset of 540 minutes below.
  FixedClock clock("UTC-9", DateTime(2020, 5, 4, 15, 0, 0, DateKind::Local));
  EXPECT_EQ(of("Wolf").GetSpawnTime(at(4, 15)), at(4, 15, 10));
  // A delay of 10 seconds plus a keepTime of 30; without a respawn, only the 10 remain.
  EXPECT_EQ(of("Wolf").getNextSpawnTime(at(4, 15), true), at(4, 15, 40));
  EXPECT_EQ(of("Wolf").getNextSpawnTime(at(4, 15), false), at(4, 15, 10));

  // At exactly 20:00 that time is over, so the next one is 10:00 on the following day.
  const std::pair<int, DateOffset> cases[] = {{9, at(4, 10)}, {15, at(4, 20)}, {20, at(5, 10)}, {21, at(5, 10)}};
  for (auto& [hour, next] : cases) {
    EXPECT_EQ(of("Bear").GetSpawnTime(at(4, hour)), next) << hour;
    EXPECT_EQ(boss.getNextSpawnTime(at(4, hour), true), next) << hour;
    EXPECT_EQ(boss.GetSpawnTime(at(4, hour)).offsetMinutes(), 540);
  }
  // Without a row, the year counts from the fixed clock, which here equals the argument.
  EXPECT_EQ(of("Ghost").getNextSpawnTime(at(4, 15), true), at(4, 15).addDays(365));
}

TEST_F(SpawnPointTest, FindsItsRowAfterItsSpawnInfoIdChanged) {
  LogLines log;
  EXPECT_TRUE(of("Stone").respawnDisabled());
  // Has the same delay bounds as Stone, but a fixed time keeps respawning enabled.
  EXPECT_FALSE(of("Golem").respawnDisabled());
  of("Wolf").cacheSpawnInfo();
  EXPECT_EQ(boss.race(), RaceType("Wolf"));
  // The cache still holds the Wolf row, which must be ignored now that the id has changed.
  EXPECT_EQ(of("Bear").race(), RaceType("Bear"));
  EXPECT_TRUE(log.take().empty());

  boss.monsterUid = 7;
  EXPECT_EQ(of("Ghost").race(), RaceType("forest.Ghost"));
  EXPECT_EQ(log.take(), std::vector<std::string>{"E spawnInfoData: null, monsterUid:7, spawnInfoId:forest.Ghost"});
}

TEST_F(SpawnPointTest, IsConvertedToSpawnData) {
  of("Wolf").area = 3;
  boss.pathPoints = {{1, 2, 3}};
  SpawnData spawn(boss);
  EXPECT_EQ(spawn.spawnInfoData->race, RaceType("Wolf"));
  EXPECT_EQ(spawn.area, 3);
  EXPECT_EQ(spawn.pathPoints, boss.pathPoints);
  EXPECT_EQ(spawn.hpRate, 1);
  // Setting the id also replaces the row, and an unknown id leaves it null instead of keeping the
  // Bear row.
  spawn.SetSpawnInfoId("forest.Bear");
  EXPECT_EQ(spawn.spawnInfoData->GetSpawnInfoId(), "forest.Bear");
  spawn.SetSpawnInfoId("forest.Ghost");
  EXPECT_FALSE(spawn.spawnInfoData);
}

TEST(NpcPoint, MatchesTheTasksOfAQuestOrOfARange) {
  NpcPointData range, single;
  // taskTo may be smaller than taskFrom, because they belong to different quests: the range begins
  // with task 2 of quest 100 and ends with task 1 of quest 103. Quest 101 lies between them, so
  // even its task 9 matches.
  range.questId = 100, range.questIdMax = 103, range.taskFrom = 2, range.taskTo = 1;
  single.questId = 5, single.taskFrom = 1, single.taskTo = 2;
  const struct {
    NpcPointData& point;
    int quest, task;
    bool serves;
  } cases[] = {{range, 100, 1, false}, {range, 100, 2, true},  {range, 101, 9, true}, {range, 103, 1, true},
               {range, 103, 2, false}, {range, 104, 1, false}, {range, 99, 2, false}, {single, 5, 0, false},
               {single, 5, 1, true},   {single, 5, 3, false},  {single, 6, 1, false}};
  for (auto& c : cases) EXPECT_EQ(c.point.checkForQuest(c.quest, c.task), c.serves) << c.quest << ' ' << c.task;
}

TEST(NpcPoint, DerivesItsUidFromTheIdUnlessItIsSet) {
  NpcPointData point;
  EXPECT_EQ(point.uid(), 0u);
  point.id = "smith";
  auto uid = point.uid();
  EXPECT_NE(uid, 0u);
  // An explicit uid takes precedence over the derived one, but the clone doesn't inherit it and
  // returns to the uid of "smith".
  point.setUid(5);
  point.questId = 7;
  point.arg = "x";
  auto copy = point.Clone();
  EXPECT_EQ(copy->uid(), uid);
  EXPECT_EQ(copy->arg, "x");
  EXPECT_FALSE(copy->isForQuest());
  EXPECT_EQ(point.uid(), 5u);
  point.resetUid();
  EXPECT_EQ(point.uid(), uid);
}

TEST(FieldPoints, RoundTripInBinaryForm) {
  expectOnWire<SpawnPointData, FieldBossPointData, NpcPointData, AreaData, TriggerPointData>();
  FieldBossPointData boss;
  // Differ from the defaults on purpose: the values read back must be -1 and 1, which shows that
  // neither member is written.
  boss.groupId = 4, boss.probability = 0.5f;
  auto bytes = toBytes(boss);
  FieldBossPointData stored;
  fromBytes(bytes, stored);
  EXPECT_EQ(std::pair(stored.groupId, stored.probability), std::pair(-1, 1.f));
}

}  // namespace
}  // namespace KelvoBattleLib
