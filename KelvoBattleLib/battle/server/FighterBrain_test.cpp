/*
 * Runs short battles and checks which skills a brain-driven unit uses, in which order and from how
 * far. The fixture gives one unit a brain whose commands go straight back to that unit, and logs
 * each skill that a unit activates as its type and target, such as "5>2 ". The tests compare this
 * log after a fixed number of steps.
 */
#include "KelvoBattleLib/battle/server/FighterBrain.h"

#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
namespace {

// Fights everybody except the unit that it spares.
struct Fighter : FighterBrain {
  explicit Fighter(Monster& unit)
      : FighterBrain(unit, [](Monster&, Monster*) {}, [&unit](const Ref<Cmd>& cmd) { unit.addCmd(cmd); }) {}
  bool isAllowedTarget(Monster& target) override { return &target != spared; }
  Monster* spared = nullptr;
};

class Fighters : public WithSkills {
 protected:
  Fighter& fighter(const Vector3& pos) {
    auto& unit = hero(0, pos);
    unit.setBrain(std::make_unique<Fighter>(unit));
    // The cast holds because the line above has just set a brain of this type.
    return static_cast<Fighter&>(*unit.getBrain());
  }
  std::string used;  // types of the skills used, and the targets

 private:
  Subscription subscription_ =
      world->events.onSkillActivated.listen([this](Monster&, int type, const SkillTarget& target, int) {
        used += format("{0}>{1} ", type, target.monsterUid);
      });
};

TEST_F(Fighters, PreferSkillsToTheirBasicAttacks) {
  for (int type : {0, 1, 2}) {
    auto& row = skill(type);
    row.isDefault = true;
    row.postActionDelay = 1.5f;
  }
  skill(5).cooltime = 9;
  fighter({});
  hero(1, {1, 0, 0});
  // 85 steps of 0.1 s make 8.5 s, less than the cooldown of skill 5. So it can run only once, and
  // the basic attacks take turns after it.
  step(0.1f, 85);
  EXPECT_TRUE(used.starts_with("5>2 0>2 1>2 2>2 0>2 ")) << used;
}

TEST_F(Fighters, WalkWithinReachOfTheNearestEnemy) {
  skill(0).isDefault = true;  // reaches 5 units
  fighter({-9, 0, 0});
  auto& self = *world->findMonster(1);
  // They are 13 and 17 units away, so "0>2" below shows that the nearer one was chosen.
  hero(1, {4, 0, 0}), hero(1, {8, 0, 0});
  step(0.1f, 5);
  EXPECT_EQ(used, "");
  EXPECT_TRUE(self.isMovingToTarget());
  // Stops at the first use, so that the distance is measured where the unit attacked.
  for (int i = 0; i < 200 && used.empty(); ++i) step();
  EXPECT_EQ(used, "0>2 ");
  // It stops a little nearer, so that the target can't easily step out of reach.
  EXPECT_TRUE(self.isTargetInDist(self.getPos(), world->findMonster(2), 4.6f));
}

TEST_F(Fighters, SpareUnitsThatTheyMustNotAttack) {
  skill(0).isDefault = true;
  auto& brain = fighter({});
  auto& enemy = hero(1, {1, 0, 0});
  // The last round spares a unit that is already being fought, so the brain must also drop a
  // current target.
  for (bool isSpared : {true, false, true}) {
    brain.spared = isSpared ? &enemy : nullptr;
    step(0.1f, 20);  // ends the attack that has begun
    used.clear();
    step(0.1f, 30);
    EXPECT_EQ(used.empty(), isSpared);
  }
}

TEST_F(Fighters, WaitAfterTheUseOfAnotherSkill) {
  for (int type : {1, 2}) {
    auto& row = skill(type);
    row.cooltime = 9;
    row.postActionDelay = 0.1f;
  }
  parameters->globalSkillCooltime = 3;
  fighter({});
  hero(1, {1, 0, 0});
  // 2.5 s are within the global cooldown of 3 s. The next second passes it, and skill 1 is still
  // cooling down then.
  step(0.1f, 25);
  EXPECT_EQ(used, "1>2 ");
  step(0.1f, 10);
  EXPECT_EQ(used, "1>2 2>2 ");
}

}  // namespace
}  // namespace KelvoBattleLib
