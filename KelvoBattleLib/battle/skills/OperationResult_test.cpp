/*
 * Checks that states find their skill again after a trip through bytes, that their IDs are put
 * together as expected, and that damage is corrected only between players. The tables are filled
 * with a few rows in each test, and the expected numbers follow from these.
 */
#include "KelvoBattleLib/battle/skills/OperationResult.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/protocol/RecordChecks.h"
#include "KelvoBattleLib/tables/skills/SkillChecks.h"
#include "KelvoBattleLib/tables/skills/SkillLevelValueTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"

namespace KelvoBattleLib {
namespace {

using States = WithTables;

TEST_F(States, KeepTheLevelOfTheirSkillWhenSerialized) {
  put<SkillLevelValueTable>("Wolf,3\n" + line({{3, "5"}, {4, "7.5"}}));
  auto skills = put<SkillTable>(line({{1, "Wolf"}, {2, "3"}, {62, "Stun"}, {65, "9"}, {101, "EEE"}}) +
                                line({{43, "1"}, {62, "Sleep"}, {65, "9"}, {101, "EEE"}}));
  auto row = skills->GetSkillByLevel("Wolf.3", 5);
  // Pets have their own copies of the rows.
  for (auto& skill : {SkillRow(row), SkillRow(Ref<const SkillData>(row->Clone()))}) {
    AbnormalStateInfo sent;
    sent.keepTime = 4;
    sent.skillData = skill;
    // The second operation puts to sleep while the first stuns, so a wrong operation number would
    // show.
    sent.skillOperation = skill->oper1;
    AbnormalStateInfo state;
    fromBytes(toBytes(sent), state);
    EXPECT_EQ(state.keepTime, 4);
    EXPECT_EQ(state.skillData.get(), row.get());
    EXPECT_EQ(state.skillData->getSkillLevel(), 5);
    // Comes from the table of level values, which shows that the level was applied.
    EXPECT_EQ(state.skillData->cooltime, 7.5f);
    EXPECT_EQ(state.skillOperation->abnormalStateOp->abnormalStateType2, MonsterStateType::Sleep);
  }
}

TEST_F(States, OfUnknownSkillsDoNothing) {
  AbnormalStateInfo state;
  fromBytes(toBytes(AbnormalStateInfo()), state);
  EXPECT_FALSE(state.skillData);
  // The operation can be used although the skill is null.
  EXPECT_TRUE(state.skillOperation->abnormalStateOp->isEmptyEffect());
}

TEST_F(States, GetTheirUidFromTheRunOfTheirSkill) {
  // From the top: 16 bits of skill type, 16 of operation, 32 of run ID.
  EXPECT_EQ(AbnormalStateInfo::makeUid(7, 1, 3), 0x0003'0001'0000'0007u);
  // The sign fills the upper half, so operation and type leave no trace.
  EXPECT_EQ(AbnormalStateInfo::makeUid(-2, 1, 3), uint64_t(-2));
}

class DamageCorrection : public WithBattle {};

TEST_F(DamageCorrection, AppliesOnlyBetweenPlayers) {
  using enum DamageInfo::CorrectionType;
  // Has just one direction. The opposite one and a fight within the same race find no rate, log an
  // error and use 1.
  put<DamageClassAdTable>("Crusader,Shadow,1.2\n");
  auto strong = infoOf("Crusader");
  strong->Id = 100;
  strong->addStaticBufs(make<SkillBuffUnit>(MonsterAbilityType::PvPDmgRateUp, Amount::Point(0.1f)));
  // The pet belongs to a player but counts as a monster, as its case below expects.
  auto &hero = add(strong, 0), &shadow = add("Shadow"), &wolf = add("Wolf"), &pet = addPet(hero);
  LogLines log;
  const struct {
    const Monster *attacker, *defender;
    DamageInfo::CorrectionType type;
    float rate;
    std::vector<std::string> lines;
  } cases[] = {
      {&hero, &shadow, P2P, 1.32f, {}},
      {&shadow, &hero, P2P, 1, {"E defenderInfo is null, attacker:Shadow, defender:Crusader"}},
      {&hero, &hero, P2P, 1, {"E defenderInfo is null, attacker:Crusader, defender:Crusader"}},
      {&hero, &wolf, P2M, 1, {}},
      {&wolf, &hero, M2P, 1, {}},
      {&pet, &wolf, M2M, 1, {}},
      {nullptr, &hero, P2P, 1, {}},
      {nullptr, &wolf, P2M, 1, {}},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    EXPECT_EQ(DamageInfo::GetCorrectionType(c.attacker, c.defender), c.type);
    EXPECT_FLOAT_EQ(DamageInfo::GetCorrectionDamage(c.attacker, c.defender), c.rate);
    // Taking the lines empties the log, so an empty list means that this case logged nothing.
    EXPECT_EQ(log.take(), c.lines);
  }
}

}  // namespace
}  // namespace KelvoBattleLib
