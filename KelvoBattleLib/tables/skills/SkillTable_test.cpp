/*
 * Checks skills from their table lines to their use in battle. The fixture reads single skills
 * from text or puts whole tables in place, where Build() and the loading of SkillTable find them.
 * Most of the reading and all of the level tests share flameDance, a skill whose cells also
 * include ones that must be ignored. The later tests cover the copies for each level, also when
 * several threads ask for them, then the selection for a character and the messages of the table
 * check.
 */
#include "KelvoBattleLib/tables/skills/SkillTable.h"

#include <gmock/gmock.h>

#include <thread>

#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillChecks.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;

class Skills : public WithTables {
 protected:
  static Ref<SkillData> read(const std::string& csv) { return readLines<SkillData>(csv).get(0); }
  // Returns the first operation of a skill that has these cells in it.
  static Ref<const SkillOperation> readOper(const CellMap& operCells) {
    // The end mark avoids an error in the log. The result is null if the cells make an empty
    // operation, because that is left out of the skill.
    CellMap cells = {{1, "Saint"}, {2, "1"}, {101, "EEE"}};
    for (auto& [number, cell] : operCells) cells[43 + number] = cell;
    return read(line(cells))->oper0;
  }
};

// A skill with all three operations. The line with number 5, the comment line and the 0 in a first
// cell neither add an operation nor end the row.
const std::string flameDance =
    line({{1, "Crusader"}, {2, "3"},       {4, "true"},   {6, "ui/skill/flame"}, {13, "8"},     {14, "5%"},
          {17, "0.5"},     {20, "1;2"},    {22, "1;2"},   {23, "Arc"},           {24, "Self"},  {25, "1;0;2;3;0;4;9"},
          {30, "4"},       {33, "0.5;;7"}, {34, "Flame"}, {35, "0.4"},           {41, "0;1;2"}, {45, "0.5"},
          {54, "Fire"},    {55, "1.5"},    {101, "EEE"}}) +
    line({{43, "5"}, {45, "9"}}) + "# no part of it\n" +
    line({{1, "0"}, {43, "1"}, {58, "Ice"}, {59, "0.1"}, {101, "EEE"}}) +
    line({{43, "99"}, {62, "None"}, {63, "true"}, {68, "100"}, {71, "MaxHp"}, {72, "10%"}, {75, "30%"}, {101, "EEE"}});

TEST_F(Skills, ReadTheirLines) {
  auto row = read(flameDance);
  auto text = writeRows(List<Ref<SkillData>>{row}, "");
  auto stored = make<SkillData>();
  fromBytes(toBytes(*row), *stored);
  // The row as it was read, read again from its own text, and restored from bytes: all three have
  // to agree.
  for (auto& skill : {row, read(text.substr(1)), stored}) {
    EXPECT_EQ(writeRows(List<Ref<SkillData>>{skill}, ""), text);
    EXPECT_EQ(skill->GetId(), "Crusader.3");
    EXPECT_TRUE(skill->isDefaultSkill && !skill->isDefault);
    EXPECT_EQ(skill->skillicon.path(), "ui/skill/flame.png");
    EXPECT_EQ(skill->cooltime, 8);
    // 5% of 400.
    EXPECT_FLOAT_EQ(skill->getRequireMana(400), 20);
    EXPECT_EQ(skill->initCameraShake->decay, 0);
    EXPECT_FALSE(skill->targetPivotPos);
    EXPECT_EQ(skill->rangeType, MonsterSkillRangeType::Arc);
    EXPECT_EQ(skill->rangePivotPosList.size(), 2);
    // The cell has seven numbers, which make two offsets and leave the 9 over. Index 3 wraps
    // around to the second offset.
    EXPECT_EQ(skill->getRangePivotPos(3), Vector3(3, 0, 4));
    EXPECT_EQ(skill->triggerSubInfo, (List<float>{0.5f, 7}));
    EXPECT_EQ(skill->projectile->fireOffset, Vec3(0, 1, 2));
    EXPECT_TRUE(skill->projectile->angles.isAbsent());
    EXPECT_TRUE(skill->IsDamageSkill() && !skill->IsHeal() && !skill->isPassive());
    EXPECT_EQ(skill->oper0->damageOp->dmgRate, 1.5f);
    EXPECT_EQ(skill->oper1->dotOp->attrType, AttributeType::Ice);
    auto& self = *skill->operSelf;
    // The state None doesn't make the record null, as NoState would. The shield of 100 gives it an
    // effect.
    EXPECT_EQ(self.abnormalStateOp->shieldAmount->val, 100);
    EXPECT_EQ(self.abnormalStateOp->units.first()->amount->type, Amount::Type::RATE);
    EXPECT_FALSE(self.abnormalStateOp->isEmptyEffect());
    EXPECT_FLOAT_EQ(self.healOp->amount->val, 0.3f);
    EXPECT_EQ(self.effPath->path, "skill3_Self");
    EXPECT_EQ(skill->getOperNum(self), 2);
  }
  std::vector<size_t> sizes;
  for (auto& cells : cellsOf(row)) sizes.push_back(cells.size());
  // One line for each operation; the ignored lines aren't written back.
  EXPECT_THAT(sizes, ElementsAre(101, 101, 101));
  expectOnWire<SkillData>();
}

TEST_F(Skills, NeedARaceAndANumber) {
  LogLines log;
  // The first row has no number and the second has -1, so both are dropped, the first along with
  // its operation line, and neither logs an error. Saint.0 keeps its operations although their end
  // marks are missing.
  auto rows = readLines<SkillData>("Saint\n" + line({{43, "1"}, {45, "1"}}) + "Saint,-1,x,,,,no number\n" +
                                   line({{1, "Saint"}, {2, "0"}, {45, "1"}}) + line({{43, "1"}, {45, "1"}}) +
                                   line({{43, "99"}, {45, "1"}}));
  ASSERT_EQ(rows.size(), 1);
  EXPECT_EQ(rows[0]->GetId(), "Saint.0");
  EXPECT_TRUE(rows[0]->oper0 && rows[0]->oper1 && rows[0]->operSelf);
  EXPECT_THAT(log.take(),
              ElementsAre("E Oper0 endmark is error", "E Oper1 endmark is error", "E OperSelf endmark is error"));
}

TEST_F(Skills, OmitEmptyRecords) {
  // The parts lack what makes them count: the attribute of the damage, the state, a positive
  // healing, the race and the type. The time 0.5 alone keeps the operation.
  auto timed = readOper({{2, "0.5"}, {12, "1.5"}, {20, "TRUE"}, {25, "50"}, {32, "0"}, {45, "1"}, {53, "3"}});
  ASSERT_TRUE(timed);
  EXPECT_FALSE(timed->damageOp || timed->abnormalStateOp || timed->healOp || timed->summonOp || timed->specialOp);
  EXPECT_EQ(timed->applyTypeOverride, MonsterSkillApplyType::All);
  EXPECT_TRUE(!timed->operBuffUnits.isAbsent() && timed->operBuffUnits.isEmpty());

  EXPECT_FALSE(readOper({{54, "MaxHp"}, {55, "5"}}));  // buffs alone make no operation
  // A state None with a shield and a buff of 0 is kept as a record, but has no effect.
  EXPECT_TRUE(readOper({{19, "None"}, {25, "0"}, {28, "MaxHp"}, {29, "0"}})->abnormalStateOp->isEmptyEffect());
  // A projectile needs a name; a time isn't enough.
  EXPECT_FALSE(read(line({{1, "Saint"}, {2, "1"}, {35, "0.5"}, {101, "EEE"}}))->projectile);
}

TEST_F(Skills, SummonLevelDependsOnTheUser) {
  // 50% of 7 is 3.5, cut to 3. The empty cell gives 0, which is raised to 1.
  const struct {
    std::string level;
    int summoner, summoned;
  } cases[] = {{"5", 90, 5}, {"50%", 7, 3}, {"", 7, 1}};
  for (auto& c : cases)
    EXPECT_EQ(readOper({{44, "Wolf"}, {45, c.level}})->summonOp->getSummonLevel(c.summoner), c.summoned) << c.level;

  auto row = make<SkillData>();
  row->raceType = RaceType("Saint");
  row->oper0 = make<SkillOperation>();
  row->oper0->summonOp = make<SkillSummonOpData>();
  row->oper0->summonOp->raceType = "Wolf,Bear";
  // Counted from 0, so this is cell 87, the races of the summon.
  EXPECT_EQ(cellsOf(row)[0][43 + 43], "Wolf;Bear");
}

// --- levels

TEST_F(Skills, AreCopiedForEachLevel) {
  // The projectiles have to be there first, because SkillTable copies their rows when it is
  // loaded. This row allows 2 hits, and level 1 raises that to 3.
  put<ProjectileTable>("Flame,30,,,,,,,,,,,,Pierce,10,1,2\n");
  auto levels =
      "Crusader,3\n" + line({{3, "1"}, {4, "7.5"}, {5, "6%"}, {16, "3"}, {25, "1.6"}, {50, "0.2"}, {79, "11%"}});
  // Levels 2 to 10 change the damage rate alone, to the number of the level.
  for (int i = 2; i <= 10; ++i) levels += line({{3, std::to_string(i)}, {25, std::to_string(i)}});
  put<SkillLevelValueTable>(levels);
  auto table = put<SkillTable>(flameDance);
  auto before = toBytes(*table);

  auto zero = table->GetSkillByLevel("Crusader.3", 0), one = table->GetSkillByLevel(RaceType("Crusader"), 3, 1),
       ten = table->GetSkillByLevel("Crusader.3", 10), eleven = table->GetSkillByLevel("Crusader.3", 11);
  // The values are the same, but Build() stores level 0 under its own number.
  EXPECT_FALSE(zero == one);
  EXPECT_EQ(table->GetSkillByLevel("Crusader.3", 1), one);
  for (auto& skill : {zero, one}) {
    EXPECT_EQ(skill->getSkillLevel(), 1);
    EXPECT_EQ(skill->cooltime, 7.5f);
    EXPECT_EQ(skill->mana->val, 0.06f);
    EXPECT_EQ(skill->projectile->projectileData->ext_Pierce->maxHitCount, 3);
    EXPECT_EQ(skill->oper0->damageOp->dmgRate, 1.6f);
    EXPECT_EQ(skill->oper1->dotOp->dmgRate, 0.2f);
    EXPECT_EQ(skill->operSelf->abnormalStateOp->units[0]->amount->val, 0.11f);
  }
  EXPECT_EQ(ten->getSkillLevel(), 10);
  // Level 10 starts from the row and not from level 1, so the cooltime is 8 instead of 7.5.
  EXPECT_EQ(ten->cooltime, 8);
  EXPECT_EQ(ten->oper0->damageOp->dmgRate, 10);
  EXPECT_EQ(ten->projectile->projectileData->ext_Pierce->maxHitCount, 2);
  EXPECT_EQ(eleven->getSkillLevel(), 11);
  // Level 11 has no values, so its content is that of the row. The level itself isn't part of the
  // bytes.
  EXPECT_EQ(toBytes(*eleven), toBytes(*table->Get("Crusader.3")));
  EXPECT_EQ(toBytes(*table), before);
  EXPECT_EQ(table->Get("Crusader.3")->getSkillLevel(), 0);
  EXPECT_TRUE(one->EffectNeedTargetListFromServer());
  EXPECT_FALSE(table->GetSkillByLevel("Crusader.4", 1));
}

TEST_F(Skills, AreBuiltOnceOnSeveralThreads) {
  put<SkillLevelValueTable>("");
  auto row = put<SkillTable>(flameDance)->Get("Crusader.3");
  // All values of a uint8_t. The loop counts with an int, since a uint8_t would wrap to 0 and
  // never reach 256.
  constexpr int levels = 256;
  std::vector<std::vector<Ptr<const SkillData>>> built(8);
  std::vector<std::thread> threads;
  for (auto& mine : built)
    threads.emplace_back([&] {
      for (int level = 0; level < levels; ++level) mine.push_back(row->Build(uint8_t(level)));
    });
  for (auto& thread : threads) thread.join();
  // Compares pointers: the threads must get the same copies, not just equal ones.
  for (auto& mine : built) EXPECT_EQ(mine, built[0]);
  EXPECT_EQ(built[0][255]->getSkillLevel(), 255);
}

// --- SkillTable

TEST_F(Skills, AreSelectedForTheBattlesOfACharacter) {
  auto skill = [](int type, const std::string& isDefault, const std::string& trigger) {
    return line({{1, "Saint"}, {2, std::to_string(type)}, {3, isDefault}, {32, trigger}, {101, "EEE"}});
  };
  // OnCC is the last trigger that isn't passive, so skill 5 needs a slot. Skills 8 and 9 are
  // passive, but 9 isn't learned.
  auto table = put<SkillTable>(skill(0, "true", "") + skill(8, "", "OnDead") + skill(9, "", "OnEvade") +
                               skill(3, "", "") + skill(5, "", "OnCC") + skill(7, "", ""));
  SkillInfo learned;
  learned.skillLevels = {{3, 4}, {5, 2}, {7, 1}, {8, 6}};
  List<Ref<ShortcutSchema>> shortcuts;
  for (auto [slot, value] : {std::pair(151, 7), {120, 5}, {205, 7}, {100, 3}, {101, 9}, {3, 7}})
    shortcuts.add(make<ShortcutSchema>(1, slot))->value = value;

  auto infos = [&](const char* race, int preset) {
    std::vector<std::pair<int, int>> pairs;
    for (auto& info : table->BuildMonsterSkillInfos(RaceType(race), learned, shortcuts, preset))
      pairs.emplace_back(info->skillType, info->skillLevel);
    return pairs;
  };
  EXPECT_TRUE(infos("Nobody", 0).empty());
  // A race without skills returns before the shortcuts are sorted.
  EXPECT_EQ(shortcuts[0]->subId, 151);
  // The basic attack and passive skill 8 come first, then slots 100 and 120 in ascending order.
  // Slot 101 holds skill 9, which is dropped because it isn't learned.
  EXPECT_THAT(infos("Saint", 0), ElementsAre(std::pair(0, 1), std::pair(8, 6), std::pair(3, 4), std::pair(5, 2)));
  EXPECT_EQ(shortcuts[0]->subId, 3);
  EXPECT_THAT(infos("Saint", 1), ElementsAre(std::pair(0, 1), std::pair(8, 6), std::pair(7, 1)));
  EXPECT_EQ(table->GetSkills(RaceType("Saint")).size(), 6);
  EXPECT_TRUE(table->GetSkills(RaceType("Nobody")).isEmpty());
}

TEST_F(Skills, AreChecked) {
  // Skill 1 also has self damage with the attribute None, which isn't checked. Skill 3 has a delay
  // but no cooltime, which is allowed.
  auto table = put<SkillTable>(
      line({{1, "Saint"}, {2, "1"}, {32, "OnBattleStarted"}, {34, "Bolt"}, {54, "None"}, {76, "None"}, {101, "EEE"}}) +
      line({{43, "1"}, {54, "Physical"}, {58, "System"}, {101, "EEE"}}) +
      line({{1, "Saint"}, {2, "2"}, {10, "1.5"}, {13, "1"}, {54, "Poison"}, {101, "EEE"}}) +
      line({{1, "Saint"}, {2, "3"}, {10, "1.5"}, {101, "EEE"}}));
  LogLines log;
  EXPECT_TRUE(table->CheckTableError());
  EXPECT_THAT(
      log.take(),
      ElementsAre("E Saint.1 passive skill (OnBattleStarted) can not have a projectile",
                  "E Saint.1.oper0.damageOp attr is invalid None", "E Saint.1.oper1.dotOp attr is invalid System",
                  "E Saint.2 cooltime is shorter than postActionDelay. postActionDelay:1.5 cooltime:1"));
}

}  // namespace
}  // namespace KelvoBattleLib
