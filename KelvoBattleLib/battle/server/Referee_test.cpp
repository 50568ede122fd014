/*
 * Fights small battles with a referee attached and checks when reactions run, what stops them and
 * how summoned units start. The fixture logs each activated skill as the uid of its unit and its
 * type, such as "2:2 ". Since strike() drops the entry of the attack itself, what remains in the
 * log are the reactions to it. Uids count up in the order in which units are added, so the first
 * unit of a test is 1.
 */
#include "KelvoBattleLib/battle/server/Referee.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace KelvoBattleLib {
namespace {

class Refereed : public WithSkills {
 protected:
  Refereed() {
    subscription_ = world->events.onSkillActivated.listen(
        [this](Monster& unit, int type, const SkillTarget&, int) { runs += format("{0}:{1} ", unit.getUid(), type); });
  }
  // Adds a passive skill that does light damage, so that a reaction can trigger others or even
  // itself. Tests that want another effect reset the damage afterwards.
  SkillData& reaction(int type, MonsterSkillTriggerType trigger) {
    auto& row = skill(type, trigger);
    row.oper0->timings = empty;
    harm(row, light);
    return row;
  }
  // The state can't fail and outlasts the 2 s of strike(). Returns the data, so that a test can
  // change the duration.
  static SkillAbnormalStateOpData& addState(SkillOperation& oper, MonsterStateType type) {
    oper.abnormalStateOp = make<SkillAbnormalStateOpData>();
    oper.abnormalStateOp->abnormalStateType2 = type;
    oper.abnormalStateOp->successChance = 1;
    oper.abnormalStateOp->keepTime = 60;
    return *oper.abnormalStateOp;
  }
  void strike(Monster& self, Monster& target, int type = 1) {
    self.executeSkill(self.findSkill(type), SkillTarget(&target), 1);
    // Reactions wait for the end of the frame, so clearing here removes only the entry of the
    // attack.
    runs.clear();
    step(0.1f, 20);
  }

  static constexpr float light = 0.0001f;  // too little damage to kill a unit
  std::string runs;
  std::vector<Monster*> summoned;
  // Declared after the list that its callback fills, so it is destroyed before it.
  Referee referee{*world, [this](Monster& unit) { summoned.push_back(&unit); }};

 private:
  Subscription subscription_;
};

TEST_F(Refereed, ReactionTriggersItselfOnlyOnce) {
  harm(skill(1), light);
  auto& row = reaction(2, MonsterSkillTriggerType::MultiHit);
  row.triggerSubInfo = {1};
  // Without a cooldown, only the limit of one run per frame keeps the skill from triggering itself
  // again.
  for (float cooltime : {0.f, 5.f}) {
    row.cooltime = cooltime;
    auto &self = hero(0), &target = hero(1, {1, 0, 0});
    strike(self, target);
    EXPECT_EQ(runs, format("{0}:2 ", self.getUid())) << cooltime;
    // The next round must meet only its own pair. New units get new uids, hence the formatted
    // expectation above.
    world->removeEntity(self.getUid());
    world->removeEntity(target.getUid());
  }
}

TEST_F(Refereed, TwoUnitsReactToEachOtherOnlyOnce) {
  harm(skill(1), light);
  reaction(2, MonsterSkillTriggerType::OnDamaged);
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  strike(self, target);
  // Unit 2 is hurt and strikes back, then unit 1 does. That hurts unit 2 again, but its skill has
  // already reacted in this frame.
  EXPECT_EQ(runs, "2:2 1:2 ");

  runs.clear();
  // The first hit triggers a reaction while the unit lives. The second kills it before the frame
  // ends, so the waiting reaction is dropped.
  for (float damage : {1.f, 1e9f}) {  // dead units don't react
    DamageInfo info(AttributeType::System, damage, false, false);
    target.takeDamage(&self, info, {.doReaction = true, .byServer = true});
  }
  step();
  EXPECT_EQ(runs, "");
}

TEST_F(Refereed, ReactionToLowHpWaitsForItsCooldown) {
  auto& row = reaction(2, MonsterSkillTriggerType::HpTrigger);
  row.triggerSubInfo = {0, 0.5f};
  row.targetType = MonsterSkillTargetType::Self;
  row.cooltime = 1;
  auto& self = hero(0);
  step(0.1f, 5);
  EXPECT_EQ(runs, "");
  self.setCurHp(self.getMaxHp() * 0.4f);
  // In 2.5 s with a cooldown of 1 s, the skill runs at about 0, 1 and 2 s.
  step(0.1f, 25);
  EXPECT_EQ(runs, "1:2 1:2 1:2 ");
}

TEST_F(Refereed, StateLastsWhileHpAreLow) {
  auto& row = reaction(2, MonsterSkillTriggerType::HpTriggerOnOff);
  row.triggerSubInfo = {0, 0.5f};
  row.targetType = MonsterSkillTargetType::Self;
  // Only the state is wanted here, not the damage that reaction() adds.
  row.oper0->damageOp.reset();
  // Without a time limit, the state can vanish only because the skill is ended.
  addState(*row.oper0, MonsterStateType::Berserker).keepTime = -1;
  auto& self = hero(0);
  // Covers the start, a further loss while the state is on, the end, and a second start.
  for (float share : {1.f, 0.4f, 0.1f, 0.9f, 0.3f}) {
    self.setCurHp(self.getMaxHp() * share);
    step(0.1f, 3);
    EXPECT_EQ(self.checkState(MonsterStateType::Berserker), share < 0.5f) << share;
  }
}

TEST_F(Refereed, OnlyFastLossOfHpCounts) {
  // Time between the losses passes only as the test tells it to, so the result doesn't depend on
  // the speed of the machine.
  FixedClock clock;
  reaction(2, MonsterSkillTriggerType::DropHpRapidly).triggerSubInfo = {1, 0.3f};
  auto &self = hero(0), &foe = hero(1, {9, 0, 9});
  auto lose = [&](float share) {
    DamageInfo damage(AttributeType::System, self.getMaxHp() * share, false, false);
    self.takeDamage(&foe, damage, {.byServer = true});
    step();
    // Returns the log and empties it, so that each loss is judged alone.
    return std::exchange(runs, {});
  };
  EXPECT_EQ(lose(0.2f), "");
  clock.pass(1.5);
  // Both losses make 40% together, above the limit of 30%, but lie 1.5 s apart.
  EXPECT_EQ(lose(0.2f), "");
  clock.pass(0.5);
  // This loss and the one before are only 0.5 s apart and make 40%, which is enough.
  EXPECT_EQ(lose(0.2f), "1:2 ");
  EXPECT_EQ(lose(0.2f), "");  // counts from the start again
}

TEST_F(Refereed, ReactionToManyTargetsNeedsDamage) {
  for (int type : {1, 3}) {
    auto& row = skill(type);
    row.rangeType = MonsterSkillRangeType::MultiTargetInCircle;
    row.applyAreaWidth = 3;
    if (type == 1)
      harm(row, light);
    else
      addState(*row.oper0, MonsterStateType::Slow);
  }
  // Needs two targets hit at once. The first strike finds one enemy, the second finds two.
  reaction(2, MonsterSkillTriggerType::MultiHit).triggerSubInfo = {2};
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  strike(self, target);
  EXPECT_EQ(runs, "");
  hero(1, {2, 0, 0});
  strike(self, target);
  EXPECT_EQ(runs, "1:2 ");
  // Skill 3 reaches both enemies too but only slows them, so they don't count.
  strike(self, target, 3);
  EXPECT_EQ(runs, "");
}

// Such a passive skill adds its effects to those of another skill, here to the first operation of skill 1.
TEST_F(Refereed, PassiveSkillImprovesAnotherSkill) {
  for (int type : {1, 3}) harm(skill(type), light);
  auto& passive = skill(2, MonsterSkillTriggerType::OnOtherSkill);
  // Names skill 1 and its operation 0. The other passive below names operation 1 of the same
  // skill, so its stun must not show up.
  passive.triggerSubInfo = {1, 0};
  addState(*passive.oper0, MonsterStateType::Slow);
  passive.oper0->dotOp = make<SkillDotOpData>();
  passive.oper0->dotOp->attrType = AttributeType::Fire;
  passive.oper0->dotOp->duration = 60;
  passive.oper0->dotOp->count = 2;
  passive.oper0->operBuffUnits = {make<SkillBuffUnit>(MonsterAbilityType::PhysicalAttack, Amount::Point(1e6f))};
  passive.oper0->warpOp = make<SkillWarpOpData>();
  passive.oper0->warpOp->warpType = MonsterWarpType::Teleport;
  passive.oper0->warpOp->dist = 4;
  auto& other = skill(4, MonsterSkillTriggerType::OnOtherSkill);
  other.triggerSubInfo = {1, 1};
  addState(*other.oper0, MonsterStateType::Stun);
  // Reads the attack power while an operation takes effect, because the buff of the passive is
  // gone once the strike is over.
  struct Attacks : IWorldEventCallback {
    float last = 0;
    void onExecuteOperationEffectToTarget(const OperationExecution& execution, Monster&) override {
      last = execution.self.abilities().getAbility(MonsterAbilityType::PhysicalAttack);
    }
  } attacks;
  auto subscription = world->events.addEventCallback(attacks);
  // Skill 3 is the counterexample: no passive names it, so its target gets the damage alone.
  for (int type : {3, 1}) {
    auto &self = hero(0), &target = hero(1, {1, 0, 0});
    float attack = self.abilities().getAbility(MonsterAbilityType::PhysicalAttack);
    strike(self, target, type);
    EXPECT_EQ(target.checkState(MonsterStateType::Slow), type == 1);
    EXPECT_FALSE(target.checkState(MonsterStateType::Stun));
    EXPECT_EQ(target.getDots().size(), type == 1);
    // The target starts at x = 1, and the warp of 4 units moves it past 3.
    EXPECT_EQ(target.getPos().x > 3, type == 1);
    EXPECT_EQ(attacks.last > attack, type == 1);
    // The buff must not outlive the operation that it improves.
    EXPECT_EQ(self.abilities().getAbility(MonsterAbilityType::PhysicalAttack), attack);
  }
}

TEST_F(Refereed, EvadingIsNoDamage) {
  harm(skill(1), light);
  reaction(2, MonsterSkillTriggerType::OnEvade);
  reaction(3, MonsterSkillTriggerType::OnDamaged);
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  // A chance of 1 makes the target evade each attack.
  target.abilities().addMutableBuffDebuff({make<SkillBuffUnit>(MonsterAbilityType::EvadeChance, Amount::Point(1))});
  strike(self, target);
  // Only the start is compared, since the reaction hurts unit 1, whose own skill 3 may then
  // answer.
  EXPECT_TRUE(runs.starts_with("2:2 ")) << runs;
}

TEST_F(Refereed, DyingUnitStrikesBackWithAllOperations) {
  auto& row = skill(2, MonsterSkillTriggerType::OnDead);
  row.rangeType = MonsterSkillRangeType::MultiTargetInCircle;
  row.applyAreaWidth = 3;
  harm(row, light);
  row.oper1 = make<SkillOperation>();
  // Would normally come later than the first operation. A dying unit can't wait for it, so one
  // step must be enough for both.
  row.oper1->timings = {0.5f};
  addState(*row.oper1, MonsterStateType::Slow);
  auto &self = hero(0), &killer = hero(1, {1, 0, 0});
  DamageInfo deadly(AttributeType::System, 1e9f, false, false);
  self.takeDamage(&killer, deadly, {.doReaction = true, .byServer = true});
  EXPECT_TRUE(self.didDead());
  step();
  EXPECT_LT(killer.getCurHp(), killer.getMaxHp());
  EXPECT_TRUE(killer.checkState(MonsterStateType::Slow));
}

TEST_F(Refereed, SummonedUnitCannotSummonAtOnce) {
  auto& row = skill(1);
  row.cooltime = 5;
  row.oper0->summonOp = make<SkillSummonOpData>();
  row.oper0->summonOp->raceType = "Crusader";
  row.oper0->summonOp->level = Amount::Point(1);
  row.oper0->summonOp->amount = 1;
  row.oper0->summonOp->keepTime = 9;
  row.oper0->summonOp->spawnDelay = 5;
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  strike(self, target);
  ASSERT_EQ(summoned.size(), 1u);
  EXPECT_EQ(world->findMonster(summoned[0]->getUid()), summoned[0]);
  // Its copy of skill 1 starts on cooldown. Otherwise it would summon the next unit itself.
  EXPECT_EQ(summoned[0]->findSkill(1)->isReady(), Skill::Readiness::CoolingDown);
  EXPECT_EQ(summoned[0]->owner(), &self);
  // Less than the 2 s of strike() have passed since the summoning, so more than 3 of the 5 s are
  // left.
  EXPECT_GT(summoned[0]->getActionDelay(), 3);
  EXPECT_GT(summoned[0]->getMoveDelay(), 3);
  // Copied before the steps, since the unit may be destroyed when its time is up.
  auto uid = summoned[0]->getUid();
  step(1, 9);
  EXPECT_EQ(world->findMonster(uid), nullptr);
}

}  // namespace
}  // namespace KelvoBattleLib
