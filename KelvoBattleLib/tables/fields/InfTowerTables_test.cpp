/*
 * Tests the tower tables by loading text and comparing it with the text expected when the table is
 * written again. The two differ on purpose where cells are dropped, moved or filled with defaults.
 * Further tests pin the stored field order and the log lines of the table check.
 */
#include "KelvoBattleLib/tables/fields/InfTowerTables.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {
namespace {

// Stage 0 counts as a further line of stage 3, whereas -1 starts a row that is dropped as invalid.
// That gives stage 3 four waves. In the last one the leading group 0 ends the spawns, so group 7
// behind it is not read.
TEST(InfTowerTable, EachLineOfAStageIsAWave) {
  auto table = loadTable<InfTowerTable>(
      "3,r3,7,2,15,Mob,,,MaxHp,10%,8,1,20,Elite\n"
      ",,9,4,30,Boss\n"
      ",,\n"
      "0,,0,5,1,nobody,,,,,7,1,1\n"
      "-1,gone,7,1,1\n"
      "4,,0\n",
      "3,r3,7,2,15,Mob,MaxHp,10%,,,8,1,20,Elite,,,,\n"
      ",,9,4,30,Boss,,,,\n"
      ",\n"
      ",\n"
      "4,\n");
  auto& waves = table->Get(3)->waves;
  ASSERT_EQ(waves.size(), 4);
  // The first buff's cells are blank, so the second buff moves to index 0.
  EXPECT_EQ(waves[0]->spawns[0]->buffs[0]->abilityType, MonsterAbilityType::MaxHp);
  EXPECT_EQ(waves[0]->spawns[1]->count, 1);
  EXPECT_EQ(waves[1]->spawns[0]->group, 9);
  EXPECT_TRUE(waves[3]->spawns.isEmpty());
  EXPECT_EQ(table->Get(4)->waves.size(), 1);
  EXPECT_EQ(table->Count(), 2);
}

TEST(InfTowerSpawnInfoTable, ReadsTheMonstersOfAGroup) {
  auto table = loadTable<InfTowerSpawnInfoTable>(
      "1,Wolf,Warrior,7,grey wolf,1,2,3,4,5,6,7,r1;;r2,dice,rank,3,10%,TRUE,Stun,MaxHp,5,MoveSpeed,10%,,,MaxMp,1\n"
      ",,of no class,at all\n"
      ",Bear\n"
      "2,,of no class\n",
      "1,Wolf,Warrior,7,grey wolf,1,2,3,4,5,6,7,r1;r2,dice,rank,3,10%,TRUE,Stun,MaxHp,5,MoveSpeed,10%\n"
      ",Bear,None,0,,0,0,0,0,0,0,0,,,,0,0,FALSE,None\n"
      "2\n");
  auto wolves = table->Get(1);
  ASSERT_EQ(wolves->infos.size(), 2);
  // Buffs end at the first blank one, so MaxMp after the gap is not read.
  EXPECT_EQ(wolves->infos[0]->buffs.size(), 2);
  const ISpawnInfoData& bear = *wolves->infos[1];
  // Bear has only its race filled in, so the column's fallback 0 applies and not the member's
  // default 1.
  EXPECT_EQ(bear.level, 0);
  EXPECT_EQ(bear.bonusExp->type, Amount::Type::POINT);
  EXPECT_TRUE(bear.GetSpawnInfoId().isAbsent());

  MersenneTwister random(1);
  Set<RaceType> picked = empty;
  for (int i = 0; i < 50; ++i) picked.add(wolves->Pick(random)->race);
  EXPECT_EQ(picked.size(), 2);
  // Group 2 has no line with a race, yet it stays in the table as an empty group.
  EXPECT_FALSE(table->Get(2)->Pick(random));
}

// Guards the order and names of FIELDS, which differ from COLUMNS: waves are stored as "spawns",
// for example.
TEST(InfTowerTable, StoredOrder) {
  EXPECT_EQ(Layout::of(*make<InfTowerData>()), "stage:int, reward:string, spawns:list<InfTowerWave>");
  EXPECT_EQ(Layout::of(*make<InfTowerSpawn>()),
            "group:int, count:int, level:int, classPrefix:string, buffs:list<SkillBuffUnit>");
  EXPECT_EQ(Layout::of(*make<InfTowerSpawnInfo>()),
            "race:RaceType, clsType:enum BaseAbilityClassType, level:int, dispName:string, spawnRange:float, "
            "moveAroundRange:float, sightRange:float, respawndelayMin:float, respawndelayMax:float, "
            "pursuitRange:float, helpRange:float, rewardIds:list<string>, rewardIdByDice:string, "
            "rewardIdByRank:string, rankRewardCount:int, bonusExp:Amount, withSkill:bool, "
            "legacyState:enum MonsterStateType, buffs:list<SkillBuffUnit>");
}

struct InfTowerChecks : WithTables {};

TEST_F(InfTowerChecks, LogUnknownRaces) {
  put<ChrTable>("Wolf\n");
  auto table = put<InfTowerSpawnInfoTable>("5,Wolf\n,Bear\n");
  LogLines log;
  EXPECT_TRUE(table->CheckTableError());
  EXPECT_THAT(log.take(), testing::ElementsAre("E [InfTowerSpawnTable] chrData is not exist. GroupId:5 RaceType:Bear"));
}

}  // namespace
}  // namespace KelvoBattleLib
