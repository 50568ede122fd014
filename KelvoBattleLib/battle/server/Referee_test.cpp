#include "KelvoBattleLib/battle/server/Referee.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
namespace {

class Refereed : public WithSkills {
 protected:
  Refereed() {
    subscription_ = world->events.onSkillActivated.listen(
        [this](Monster& unit, int type, const SkillTarget&, int) { runs += format("{0}:{1} ", unit.getUid(), type); });
  }
  SkillData& reaction(int type, MonsterSkillTriggerType trigger) {
    auto& row = skill(type, trigger);
    row.oper0->timings = empty;
    harm(row, light);
    return row;
  }
  void strike(Monster& self, Monster& target) {
    self.executeSkill(self.findSkill(1), SkillTarget(&target), 1);
    runs.clear();
    step(0.1f, 20);
  }

  static constexpr float light = 0.0001f;  // too little damage to kill a unit
  std::string runs;
  std::vector<Monster*> summoned;
  Referee referee{*world, [this](Monster& unit) { summoned.push_back(&unit); }};

 private:
  Subscription subscription_;
};

TEST_F(Refereed, ReactionTriggersItselfOnlyOnce) {
  harm(skill(1), light);
  auto& row = reaction(2, MonsterSkillTriggerType::MultiHit);
  row.triggerSubInfo = {1};
  for (float cooltime : {0.f, 5.f}) {
    row.cooltime = cooltime;
    auto &self = hero(0), &target = hero(1, {1, 0, 0});
    strike(self, target);
    EXPECT_EQ(runs, format("{0}:2 ", self.getUid())) << cooltime;
    world->removeEntity(self.getUid());
    world->removeEntity(target.getUid());
  }
}

TEST_F(Refereed, TwoUnitsReactToEachOtherOnlyOnce) {
  harm(skill(1), light);
  reaction(2, MonsterSkillTriggerType::OnDamaged);
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  strike(self, target);
  EXPECT_EQ(runs, "2:2 1:2 ");

  runs.clear();
  for (float damage : {1.f, 1e9f}) {  // dead units don't react
    DamageInfo info(AttributeType::System, damage, false, false);
    target.takeDamage(&self, info, {.doReaction = true, .byServer = true});
  }
  step();
  EXPECT_EQ(runs, "");
}

TEST_F(Refereed, SummonedUnitCannotSummonAtOnce) {
  auto& row = skill(1);
  row.cooltime = 5;
  row.oper0->summonOp = make<SkillSummonOpData>();
  row.oper0->summonOp->raceType = "Crusader";
  row.oper0->summonOp->level = Amount::Point(1);
  row.oper0->summonOp->amount = 1;
  row.oper0->summonOp->keepTime = -1;
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  strike(self, target);
  ASSERT_EQ(summoned.size(), 1u);
  EXPECT_EQ(world->findMonster(summoned[0]->getUid()), summoned[0]);
  EXPECT_EQ(summoned[0]->findSkill(1)->isReady(), Skill::Readiness::CoolingDown);
}

}  // namespace
}  // namespace KelvoBattleLib
