/*
 * Plays short battle scenes to check how skills are chosen, started, interrupted and applied.
 * UnitSkills works with units that have no skills and feeds cooldowns, targets and operation
 * results to them directly. SkillUse first defines skills as table data, then adds the units that
 * use them, and lets time pass with step. Its listener writes the type of each activated skill
 * into a string, so that a whole sequence can be compared at once.
 */
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace KelvoBattleLib {
namespace {

class UnitSkills : public WithBattle {
 protected:
  UnitSkills() { restart(Authority::Server); }
  // Replaces both units as well, so a test that changes sides must go on with the new hero and
  // wolf and not with pointers it took before.
  void restart(Authority side) {
    start(side);
    hero = &add("Crusader");
    wolf = &add("Wolf", 1, {2, 0, 0});
  }
  // The tests rely on the full amount being taken off, so that health can be compared exactly.
  static Ref<DamageInfo> damage(float amount) { return make<DamageInfo>(AttributeType::System, amount, false, false); }
  Monster *hero = nullptr, *wolf = nullptr;
};

TEST_F(UnitSkills, CooldownsAreShortenedByAnAbility) {
  parameters->maxCooltimeReduce = 0.5f;
  const struct {
    float reduce, time;
  } cases[] = {{0, 10}, {0.3f, 7}, {0.8f, 5}, {1e6f, 1}};
  for (auto& c : cases) {
    // A new unit for each case, because the reductions of earlier cases would otherwise add up.
    auto& unit = add("Crusader");
    unit.abilities().addMutableBuffDebuff(
        BuffUnits{make<SkillBuffUnit>(MonsterAbilityType::CooltimeReduce, Amount::Point(c.reduce))});
    // The second call has to replace the first. With a reduction of 0.3, a leftover entry would
    // report 14 s instead of 7 s.
    unit.addCooltime(5, 20);
    unit.addCooltime(5, 10);
    EXPECT_FLOAT_EQ(unit.getCooldown(5).remainTime, c.time);
    EXPECT_FLOAT_EQ(unit.getCooldown(5).totalTime, c.time);
    unit.setCooltime(5, 0, 10);
    EXPECT_EQ(unit.getCooldown(5).remainTime, 0);  // a skill type has only one cooldown
  }
}

TEST_F(UnitSkills, UsingOneSkillDelaysTheOthers) {
  for (auto side : {Authority::Server, Authority::Client}) {
    bool client = side == Authority::Client;
    restart(side);
    EXPECT_FALSE(hero->getCooldown(1).mustWait);
    hero->setCooltime(5, 9.7f, 10);
    auto other = hero->getCooldown(1);
    // Compared with a tolerance because 10 - 9.7f isn't exactly 0.3 in floating point.
    EXPECT_NEAR(other.remainTime, 0.7f, 1e-5f);
    EXPECT_EQ(other.totalTime, 1);
    EXPECT_EQ(other.mustWait, client);  // a server tolerates 1.5 s
    EXPECT_EQ(hero->getCooldown(5).remainTime, 9.7f);
    EXPECT_TRUE(hero->getCooldown(5).mustWait);
    // Now 8.8 s have passed, so the global cooldown of 1 s is long over for skill 1. For skill 5
    // the remaining 1.2 s lie within what a server tolerates, but a client still has to wait.
    hero->setCooltime(5, 1.2f, 10);
    EXPECT_EQ(hero->getCooldown(5).mustWait, client);
    EXPECT_EQ(hero->getCooldown(1).remainTime, 0);
  }
}

TEST_F(UnitSkills, UnitWithoutSkillsCannotSelectAny) {
  // Even force can't start a skill that the unit doesn't have.
  EXPECT_FALSE(hero->selectSkill(0, SkillTarget(wolf), 1, {.force = true}));
  EXPECT_FALSE(hero->getAvailableActiveSkill(wolf, Monster::SkillUse::Any));
  hero->executeSkillOperationByServer({.skillType = 3}, *wolf, make<OperationResult>());
  // The operation ends at the unknown skill type, before the attacker is noted.
  EXPECT_EQ(wolf->attackerId, 0u);
}

TEST_F(UnitSkills, OnlyLivingUnitsCanBeTargets) {
  std::vector<uint64_t> targets;
  auto subscription =
      world->events.onSetMainTarget.listen([&](Monster&, uint64_t target) { targets.push_back(target); });
  hero->SetMainTarget(wolf);
  // The pet is refused without an event, so it leaves no entry in targets.
  hero->SetMainTarget(&addPet(*wolf));
  EXPECT_EQ(hero->mainTarget(), wolf);
  EXPECT_EQ(hero->findNearestEnemy({}), nullptr);  // its sight is 0
  asMutable(hero->getInfo().data()).sight = 5;
  EXPECT_EQ(hero->findNearestEnemy({}), wolf);
  // The wolf is in sight but of another race, and the hero doesn't count as its own enemy.
  EXPECT_EQ(hero->findNearestEnemy({RaceType("Crusader")}), nullptr);
  hero->setCurHp(0);
  // A dead unit can't take a target, so this call reports 0 although the wolf is alive.
  hero->SetMainTarget(wolf->Id());
  EXPECT_EQ(hero->mainTarget(), nullptr);
  EXPECT_EQ(targets, (std::vector<uint64_t>{wolf->Id(), 0}));
}

TEST_F(UnitSkills, OneResultCanHaveSeveralEffects) {
  float hp = hero->getMaxHp();
  OperationResult result;
  result.dot = make<Dot>();
  result.selfDmg = damage(20);
  result.dmgInfo = damage(30);
  result.healAmount = 5;
  result.warpInfo = make<WarpInfo>();
  result.warpInfo->actionDelay = 2;
  hero->setActionDelay(3);
  hero->executeOperationResult(wolf, result, true);
  // 20 from selfDmg and 30 from dmgInfo, less 5 healed, make 45.
  EXPECT_EQ(hero->getCurHp(), hp - 45);
  EXPECT_EQ(hero->getDots().size(), 1);
  EXPECT_EQ(hero->mainTarget(), wolf);
  // The warp asks for a delay of 2. The action delay of 3 is longer and stays, while the move
  // delay rises to 2.
  EXPECT_EQ(hero->getActionDelay(), 3);
  EXPECT_EQ(hero->getMoveDelay(), 2);

  hero->setCurHp(hp);
  hero->executeOperationResult(hero, result, true);  // a unit that hits itself only takes selfDmg
  EXPECT_EQ(hero->getCurHp(), hp - 15);
  // A miss cancels only dmgInfo; selfDmg and the healing still apply, which gives 20 - 5 = 15
  // again.
  result.dmgInfo->miss = true;
  hero->setCurHp(hp);
  hero->executeOperationResult(wolf, result, true);
  EXPECT_EQ(hero->getCurHp(), hp - 15);
  hero->executeOperationResult(wolf, result, false);
  EXPECT_EQ(hero->getCurHp(), hp - 10);  // without the server's confirmation, only the healing counts
}

TEST_F(UnitSkills, SpecialEffectsChangeTheTarget) {
  auto apply = [&](SpecialEffectType type, float arg = 0) {
    OperationResult result;
    result.specialEffect = make<SpecialEffectInfo>();
    result.specialEffect->type = type;
    result.specialEffect->arg0 = arg;
    hero->executeOperationResult(wolf, result, false);
  };
  auto& other = add("Wolf", 1);
  // The damage over time makes the other wolf the main target, so that the taunt has something to
  // displace.
  hero->addDot(&other, make<Dot>());
  EXPECT_EQ(hero->mainTarget(), &other);
  apply(SpecialEffectType::Taunt);
  EXPECT_EQ(hero->mainTarget(), wolf);
  apply(SpecialEffectType::RemoveAllDotDmg);
  EXPECT_TRUE(hero->getDots().isEmpty());

  // The state consists of nothing but its shield, so it must disappear together with it.
  hero->states.addLegacyState({.uid = 1, .shield = make<MonsterShield>(ShieldType::All, 5)});
  apply(SpecialEffectType::RemoveShield);
  EXPECT_TRUE(hero->states.getAllState().isEmpty());
  apply(SpecialEffectType::ConvertHpToMp, 0.5f);
  EXPECT_EQ(hero->getCurHp(), hero->getMaxHp() - hero->getMaxHp() * 0.5f);
}

// Uses of skills with rows, as by players and monsters.
class SkillUse : public WithSkills {
 protected:
  SkillUse() {
    // Slow leaves cells empty that Stun fills. As the tests below show, Stun stops basic attacks
    // too, while Slow stops only the other skills.
    put<MonsterStateTable>("Stun,,true,true,true,true\nSlow,,true,,true\n");
    activated_ = world->events.onSkillActivated.listen(
        [this](Monster&, int type, const SkillTarget&, int) { used += std::to_string(type) + " "; });
  }
  static void put(Monster& unit, MonsterStateType type) { unit.addLegacyState({.uid = 1, .type = type}); }
  using WithSkills::put;
  std::string used;

 private:
  // Declared after the string its listener writes to, so it is destroyed first.
  Subscription activated_;
};

TEST_F(SkillUse, BasicAttacksFormACombo) {
  for (int type : {0, 1, 2}) skill(type).isDefault = true;
  skill(3);
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  // Each use must be over before the next begins, yet end soon enough for the combo to go on.
  auto use = [&](int type) {
    EXPECT_TRUE(self.selectSkill(type, SkillTarget(&target), 1, {}));
    EXPECT_FALSE(self.canUseSkill());
    step(0.1f, 12);
    EXPECT_TRUE(self.canUseSkill());
  };
  // Type 0 is requested every time; the combo alone turns this into 0 1 2 0 1.
  for (int i = 0; i < 5; ++i) use(0);
  EXPECT_EQ(std::exchange(used, {}), "0 1 2 0 1 ");
  step(1, 2);  // too long for a combo
  EXPECT_EQ(self.ComboNum(), 0);
  use(0), use(0);
  EXPECT_EQ(std::exchange(used, {}), "0 1 ");
  // Skill 3 closes the window, so the 0 after it is taken as requested and doesn't become the next
  // attack of the combo.
  use(3), use(0);  // another skill ends it
  EXPECT_EQ(used, "3 0 ");
}

TEST_F(SkillUse, StatesPreventAndInterruptSkills) {
  skill(0).isDefault = true;
  harm(skill(1));
  skill(2, MonsterSkillTriggerType::OnCC);
  const std::pair<MonsterStateType, const char*> cases[] = {
      {MonsterStateType::None, "012"}, {MonsterStateType::Stun, "2"}, {MonsterStateType::Slow, "02"}};
  for (auto& [state, usable] : cases) {
    auto &self = hero(0), &target = hero(1, {1, 0, 0});
    self.selectSkill(1, SkillTarget(&target), 1, {});
    // The skill has started by now but hasn't hit yet, so a state that arrives here must prevent
    // the damage.
    step(0.1f, 2);
    if (state != MonsterStateType::None) put(self, state);
    step(0.1f, 12);
    bool hit = target.getCurHp() < target.getMaxHp();
    EXPECT_EQ(hit, state == MonsterStateType::None);
    std::string can;
    for (int type : {0, 1, 2})
      if (self.canSelectSkill(*self.findSkill(type))) can += std::to_string(type);
    // Skill 2 is usable in all three cases because it is triggered by OnCC, and Slow also leaves
    // the basic attack 0.
    EXPECT_EQ(can, usable) << nameOf(state);
    self.states.removeAllAbnormalState();
    EXPECT_TRUE(self.canSelectSkill(*self.findSkill(1)));
    // Either state must interrupt mining as well as skills.
    self.operate(OperateType::Mine, 0, 9, 0, 0);
    if (state != MonsterStateType::None) put(self, state);
    EXPECT_EQ(self.IsOperating(OperateType::Mine), state == MonsterStateType::None);
  }
}

TEST_F(SkillUse, StopsTheUnitAndTurnsItToTheTarget) {
  put<VehicleTable>("horse,,,,3\n");
  skill(1);
  auto &self = hero(0), &target = hero(1, {4, 0, 0});
  NavPath path;
  // The path leads along z and the target lies along x, so the direction checked at the end can
  // only come from the skill. No step follows selectSkill, so all of these changes happen within
  // that call.
  path.setCustomPath({0, 0, 9});
  self.selectMoveToTarget(SkillTarget(path.target()), 0, &path);
  self.rideOn("horse");
  step();
  EXPECT_TRUE(self.isMovingToTarget());
  self.selectSkill(1, SkillTarget(&target), 1, {});
  EXPECT_FALSE(self.isMovingToTarget());
  EXPECT_FALSE(self.isRiding());
  EXPECT_GT(self.getDirection().x, 0.9f);
}

TEST_F(SkillUse, EndsWhenTheUnitIsMoved) {
  skill(1);
  auto &self = hero(0), &target = hero(1, {4, 0, 0});
  WarpInfo push;
  push.type = MonsterWarpType::Push;
  push.duration = 0.5f;
  const std::function<void()> moves[] = {[&] { self.retreat({5, 0, 5}); }, [&] { self.warpTo(push); },
                                         [&] {
                                           auto go = make<MoveToTargetCmd>();
                                           go->monsterUid = self.getUid();
                                           go->apply(0, *world);
                                         }};
  for (auto& move : moves) {
    // Forced, because the use in an earlier round may have left a cooldown.
    EXPECT_TRUE(self.selectSkill(1, SkillTarget(&target), 1, {.force = true}));
    step(0.1f, 2);
    EXPECT_TRUE(self.hasSelectedSkill());
    move();
    EXPECT_FALSE(self.hasSelectedSkill());
    self.stopAll();
  }
}

// The delays depend on the attack speed, and a longer delay isn't shortened.
TEST_F(SkillUse, DelaysTheNextActionAndMove) {
  skill(1).postMoveDelay = 0.5f;
  asMutable(table<ChrTable>()->Get(RaceType("Crusader"))).globalSkillDelay = 0.25f;
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  // Adds just the difference to 2, so the expected delays don't depend on the attack speed that
  // the unit starts with.
  self.abilities().addMutableBuffDebuff(
      {make<SkillBuffUnit>(MonsterAbilityType::AttackSpeed, Amount::Point(2 - self.getAttackSpeed()))});
  self.refreshParameter();
  for (float before : {0.f, 3.f}) {
    self.setActionDelay(before);
    self.executeSkill(self.findSkill(1), SkillTarget(&target), 1);
    // From 0 the delay rises to 0.75, while one of 3 is kept.
    EXPECT_FLOAT_EQ(self.getActionDelay(), std::max(before, 0.75f));
    EXPECT_FLOAT_EQ(self.getMoveDelay(), 0.5f);
  }
}

TEST_F(SkillUse, AttacksUseUpStatesThatLastForThem) {
  harm(skill(1));
  skill(2);
  auto& preparing = skill(3);
  preparing.targetType = MonsterSkillTargetType::Self;
  preparing.oper0->abnormalStateOp = make<SkillAbnormalStateOpData>();
  auto& state = *preparing.oper0->abnormalStateOp;
  state.abnormalStateType2 = MonsterStateType::Berserker;
  state.isGood = true;
  state.successChance = 1;
  // What ends this state here is its single OnAttack event. It outlasts skill 3, which grants it,
  // and skill 2, which does no harm, and is gone after the hit of skill 1.
  state.keepTime = -1;
  state.eventType = MonsterStateEventType::OnAttack;
  state.eventCount = 1;
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  for (int type : {3, 2, 1}) {
    self.executeSkill(self.findSkill(type), SkillTarget(&target), 1);
    step(0.1f, 7);
    EXPECT_EQ(self.checkState(MonsterStateType::Berserker), type != 1) << type;
  }
}

// Monsters try their rarest skills first, players those at the front.
TEST_F(SkillUse, IsChosenAmongTheReadySkills) {
  const float chances[] = {0.9f, 0.2f, 0.5f};
  for (int type : {0, 1, 2}) skill(type).useChance = chances[type];
  auto& heal = skill(3);
  heal.targetType = MonsterSkillTargetType::Self;
  heal.oper0->healOp = make<SkillHealOpData>();
  auto &player = hero(0), &target = hero(1, {1, 0, 0});
  auto info = clone(player.info());
  // The copy differs from the player only in its id, and that alone makes it a monster.
  info->Id = Uid::genMon(EntityIdFlag::AI);
  auto& monster = add(info, 0);
  // At full health there is nothing to heal, so the skill isn't offered until health drops to 5.
  // It targets the unit itself, whichever main target is passed.
  EXPECT_FALSE(player.getAvailableActiveSkill(&player, Monster::SkillUse::Heal));
  player.setCurHp(5);
  auto help = player.getAvailableActiveSkill(&target, Monster::SkillUse::Heal);
  EXPECT_TRUE(help && help->skillType == 3);
  player.setCurHp(player.getMaxHp());
  for (auto [unit, order] : {std::pair(&player, "012"), {&monster, "120"}}) {
    std::string chosen;
    while (auto choice = unit->getAvailableActiveSkill(&target, Monster::SkillUse::Any)) {
      chosen += std::to_string(choice->skillType);
      // With 9 s of 10 s left, 1 s has passed, which uses up the global cooldown. Only the chosen
      // skill has to wait, and the loop moves on to the next.
      unit->setCooltime(choice->skillType, 9, 10);
      // Stops the test if a skill is offered again in spite of its cooldown, as the loop would
      // never end.
      ASSERT_LE(chosen.size(), 3u);
    }
    EXPECT_EQ(chosen, order);
  }
}

// A client waits for the server before monsters act, but players act at once.
TEST_F(SkillUse, OfMonstersIsDecidedByTheServer) {
  skill(1);
  start(Authority::Client);
  auto &player = hero(0), &target = hero(1, {1, 0, 0});
  auto info = clone(player.info());
  info->Id = Uid::genMon(EntityIdFlag::AI);
  auto& monster = add(info, 0);
  for (auto* unit : {&player, &monster}) {
    unit->executeSkill(unit->findSkill(1), SkillTarget(&target), 1);
    EXPECT_EQ(unit->findSkill(1)->isActivated(), unit == &player);
  }
}

}  // namespace
}  // namespace KelvoBattleLib
