/*
 * Tests the generator with small tables that the fixture builds: four races, and two skills that
 * belong to the wolf. The tests compare IDs, levels, names, types and skills of the returned
 * records, and one also puts a unit into the battle world. The failure test reads the log too,
 * since a missing row or a null pet gives null together with an error line.
 */
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/fields/FieldPoints.h"
#include "KelvoBattleLib/tables/fields/SpawnInfoTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace KelvoBattleLib {
namespace {

using namespace MonsterGenerator;
using testing::ElementsAre;

class GeneratedUnits : public WithBattle {
 protected:
  GeneratedUnits() {
    // The fox names the wolf in its fifth column and so shares its skills. WarpPoint and ED_N030
    // are the races that the generator asks for by name.
    put<ChrTable>("Wolf,,Warrior\nWarpPoint\nED_N030\nFox,,,,Wolf\n");
    auto skills = make<SkillTable>();
    // Added as 4 and then 2, so the expected lists also show that the order of the table is kept.
    for (int type : {4, 2}) {
      auto skill = make<SkillData>();
      skill->raceType = wolf;
      skill->skillType = type;
      skills->Add(skill);
    }
    put(skills);
  }
  const RaceType wolf{"Wolf"};
};

// Packs type and level into one number for short comparisons: type 4 at level 1 gives 41.
static std::vector<int> skillsOf(const MonsterInfo& info) {
  std::vector<int> types;
  for (auto& skill : info.skillInfos) types.push_back(skill->skillType * 10 + skill->skillLevel);
  return types;
}

TEST_F(GeneratedUnits, TakeTheirDataFromTheSpawn) {
  SpawnInfoData spawn;
  spawn.fieldId = "forest";
  spawn.race = RaceType("Fox");
  spawn.clsType = BaseAbilityClassType::Warrior;
  spawn.level = 7;
  // The group is set in the row and not in the spawn, so the check below proves that it comes from
  // the row.
  asMutable(table<ChrTable>()->Get(spawn.race)).raceGroupType = MonsterRaceGroupType::Giant;
  // The ID 0 asks for a new one, and the override 0 keeps level 7.
  auto info = generateSpawn(5, 0, spawn, 0);
  EXPECT_TRUE(Uid::isAI(info->Id));
  EXPECT_FALSE(Uid::isBoss(info->Id));
  EXPECT_EQ(info->level, 7);
  EXPECT_EQ(info->teamId, 5u);
  EXPECT_EQ(info->raceGroup, MonsterRaceGroupType::Giant);
  EXPECT_EQ(info->classType, BaseAbilityClassType::Warrior);
  EXPECT_EQ(info->spawnInfoId, spawn.GetSpawnInfoId());
  EXPECT_THAT(skillsOf(*info), ElementsAre(41, 21));  // the fox uses the skills of the wolf

  // Now ID and level are given and take precedence over a new ID and the 7 of the spawn.
  spawn.withSkill = false;
  info = generateSpawn(5, 99, spawn, 3);
  EXPECT_EQ(info->Id, 99u);
  EXPECT_EQ(info->level, 3);
  EXPECT_THAT(skillsOf(*info), ElementsAre());
  // A unit without skills must still work in a battle and be found by the given ID.
  auto& unit = add(info, 1);
  EXPECT_GT(unit.getMaxHp(), 0);
  EXPECT_EQ(world->findMonster(99), &unit);
}

TEST_F(GeneratedUnits, AreCreatedOnlyForPointsWithAnNpc) {
  const struct {
    NpcType type;
    const char* race;  // null if there is no NPC
    EntityIdFlag flag = EntityIdFlag::AI;
  } cases[] = {
      {NpcType::Normal, "Wolf"},
      {NpcType::WarpPointIn, "WarpPoint"},
      {NpcType::Operate, "Wolf"},
      {NpcType::NpcShop, "Wolf", EntityIdFlag::Shop},
      {NpcType::FamilyShop, "Wolf", EntityIdFlag::Shop},
      {NpcType::QuestPoint, nullptr},
      {NpcType::WarpPointOut, nullptr},
  };
  for (auto& c : cases) {
    NpcPointData point;
    point.npcType = c.type;
    // All points get the wolf, so the case of the warp point shows that its race is replaced.
    point.race = wolf;
    auto info = generateNpc(point);
    ASSERT_EQ(bool(info), c.race != nullptr) << nameOf(c.type);
    if (!info) continue;
    EXPECT_EQ(info->raceType, RaceType(c.race));
    // The flag takes seven bits from bit 25 upwards; the shift is done before the mask.
    EXPECT_EQ(info->Id >> 25 & 0x7f, uint64_t(c.flag)) << nameOf(c.type);
  }
  // Has no race, unlike the points above, so there is nothing to create.
  NpcPointData lever;
  lever.npcType = NpcType::Operate;
  EXPECT_FALSE(generateNpc(lever));
}

TEST_F(GeneratedUnits, PetsAndVehiclesBelongToTheirPlayer) {
  auto pet = make<PetSchema>(8, 5, "Wolf");
  pet->customName = "Rex";
  auto info = generatePet(5, "Ann", pet);
  EXPECT_EQ(info->Id, 8u);
  EXPECT_EQ(info->monsterType, MonsterType::Pet);
  EXPECT_EQ(info->level, 10);
  EXPECT_EQ(info->petName, "Rex");
  EXPECT_EQ(info->teamName, "Ann");
  info = generateVehicle(5, "Ann", make<VehicleSchema>(9, 5, "Wolf"));
  EXPECT_EQ(info->monsterType, MonsterType::Pet);
  // generateVehicle doesn't set petName, so it stays absent.
  EXPECT_TRUE(info->petName.isAbsent());
  EXPECT_THAT(skillsOf(*info), ElementsAre(41, 21));
}

TEST_F(GeneratedUnits, NeedADesignRow) {
  LogLines log;
  EXPECT_FALSE(generateAI(1, {RaceType("Ghost")}));
  EXPECT_FALSE(generatePet(1, "Ann", nullptr));
  EXPECT_FALSE(generateVehicle(1, "Ann", nullptr));
  // One line for each failed call, in the order of the calls.
  EXPECT_THAT(log.take(), ElementsAre("E ChrData doesn't exist Ghost", "E petInfo is null", "E vehicleInfo is null"));
  EXPECT_EQ(generateAI(1, {wolf, -5})->level, 1);
  auto gate = generateGate(2);
  EXPECT_EQ(gate->teamName, "GATE");
  EXPECT_EQ(gate->monsterType, MonsterType::Gate);
  EXPECT_EQ(gate->teamId, 0u);
  // Each call makes a new ID, so the two flags are checked on different IDs.
  EXPECT_TRUE(Uid::isBoss(MonsterIdGenerator::create(true, 0)) && Uid::isAI(MonsterIdGenerator::create(true, 0)));
  EXPECT_EQ(MonsterIdGenerator::create(false, 42), 42u);
}

}  // namespace
}  // namespace KelvoBattleLib
