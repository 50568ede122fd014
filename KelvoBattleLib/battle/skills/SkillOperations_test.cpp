/*
 * Checks what operations do to targets, attackers and the units around them. A test first sets up
 * the rows of its skills and then creates the units that use them. Some tests only calculate a
 * result and look into it; others activate the skill and let the battle run for some steps, to see
 * what arrives at the units. Many go through a table of cases, whose name or index is printed on
 * failure.
 */
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
namespace {

using Ability = MonsterAbilityType;
using State = MonsterStateType;

class Operations : public WithSkills {
 protected:
  // The default has no effect in give(), so cases can leave out the buffs they don't need.
  struct Buff {
    Ability type = Ability::None;
    float points = 0;
  };
  static void give(Monster& unit, const Buff& buff) {
    if (buff.type != Ability::None)
      unit.abilities().addMutableBuffDebuff(BuffUnits{make<SkillBuffUnit>(buff.type, Amount::Point(buff.points))});
  }
  // Like give(), does nothing for None, so that every case can run through the same code.
  static void put(Monster& unit, State type) {
    if (type != State::None) unit.addLegacyState({.uid = 1, .type = type});
  }
  using WithSkills::put;
  // The state succeeds with a chance of 1 before the target's resistance counts. Returns the row
  // for further changes.
  static SkillAbnormalStateOpData& state(SkillOperation& oper, State type, float keepTime = 2) {
    oper.abnormalStateOp = make<SkillAbnormalStateOpData>();
    oper.abnormalStateOp->abnormalStateType2 = type;
    oper.abnormalStateOp->successChance = 1;
    oper.abnormalStateOp->keepTime = keepTime;
    return *oper.abnormalStateOp;
  }
  // Only starts the skill. Its operations run at their timings, so step() has to follow.
  static void use(Monster& self, int type, Monster& target) {
    self.skillMgr.activate(*self.findSkill(type), SkillTarget(&target), 1);
  }
  // Returns what the skill would do to the target, without applying it.
  static Ref<OperationResult> calculate(Monster& self, int type, Monster& target) {
    auto& own = *self.findSkill(type);
    OperationExecution execution{own, *own.getData().oper0, self, 1, 0, SkillTarget(&target)};
    // CalcOper without ProcOper stops before executeOperationResult(), so the target keeps its HP
    // and gets no states.
    return own.DoExecuteOperation(execution, OperationExecuteFlag::CalcOper, 0, target);
  }
};

TEST_F(Operations, CanMissWhichAlsoPreventsTheirOtherEffects) {
  const struct {
    const char* name;
    bool hits;
    Buff target = {}, attacker = {};
    State ofTarget = State::None, ofAttacker = State::None;
    bool isDefault = false;
  } cases[] = {
      {"plain", true},
      {"evaded", false, {Ability::EvadeChance, 1}},
      {"accurate", true, {Ability::EvadeChance, 1}, {Ability::Accuracy, 1}},
      {"stunned units can't evade", true, {Ability::EvadeChance, 1}, {}, State::Stun},
      {"attack in the dark", false, {}, {}, State::None, State::Dark, true},
      {"skill in the dark", true, {}, {}, State::None, State::Dark},
  };
  // Allows an accuracy high enough to cancel the full evasion in the "accurate" case.
  formulas->args->MAX_ACCURACY = 1;
  // Two equal skills, of which only type 1 is a default attack. This matters for the two cases in
  // the dark, which differ in nothing else.
  for (int type : {0, 1}) {
    auto& row = skill(type);
    harm(row);
    row.isDefault = type == 1;
    state(*row.oper0, State::Slow);
    row.oper0->dotOp = make<SkillDotOpData>();
    row.oper0->dotOp->attrType = AttributeType::Fire;
    row.oper0->dotOp->count = 2;
  }
  for (auto& c : cases) {
    auto &self = hero(0), &target = hero(1, {1, 0, 0});
    // Takes away the evasion that the unit has by itself, so that only the buff of the case
    // decides and no result depends on chance.
    give(target, {Ability::EvadeChance, -target.abilities().getAbility(Ability::EvadeChance)});
    give(self, c.attacker), give(target, c.target);
    put(self, c.ofAttacker), put(target, c.ofTarget);
    // isDefault serves as the skill type here: false selects skill 0, true selects skill 1.
    auto result = calculate(self, c.isDefault, target);
    EXPECT_EQ(!result->dmgInfo->miss, c.hits) << c.name;
    EXPECT_EQ(result->dmgInfo->dmg > 0, c.hits) << c.name;
    // A miss must also keep the damage over time and the state away.
    EXPECT_EQ(bool(result->dot), c.hits) << c.name;
    EXPECT_EQ(bool(result->abnormalState), c.hits) << c.name;
  }
}

TEST_F(Operations, StrikeHarderIfCritical) {
  harm(skill(1), 0.1f);
  // Lets the chance rise to 1, so that the second strike is certain to be critical.
  formulas->args->criticalMaxChance = 1;
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  give(target, {Ability::EvadeChance, -1});
  // Pushes the chance below 0 for the comparison value. The buff of 9 further down is added to
  // this one and outweighs it.
  give(self, {Ability::CriticalChance, -1});
  float usual = calculate(self, 1, target)->dmgInfo->dmg;
  give(self, {Ability::CriticalChance, 9});
  auto critical = calculate(self, 1, target)->dmgInfo;
  EXPECT_TRUE(critical->isCritical);
  EXPECT_GT(critical->dmg, usual * 1.2f);
}

// The attacker is healed by a part of its damage, and hurt by what the target reflects.
TEST_F(Operations, ReturnHealingAndDamageToTheAttacker) {
  // Skill 1 drains, 2 is plain physical, 3 is the same with a magic attribute, and 4 is so strong
  // that the limit of the reflection takes effect.
  harm(skill(1)).bloodsuckingRate = 0.5f;
  harm(skill(2));
  harm(skill(3)).attrType = AttributeType::Fire;
  harm(skill(4), 10);
  const struct {
    const char* name;
    int type;
    Buff target;
    int change;  // of the attacker's HP
  } cases[] = {
      {"drains", 1, {}, 1},
      {"harmless", 2, {}, 0},
      {"reflected", 2, {Ability::AllPhysicalDamReflectRate, 0.5f}, -1},
      {"reflects only magic", 2, {Ability::AllMagicDamReflectRate, 0.5f}, 0},
      {"reflected magic", 3, {Ability::AllMagicDamReflectRate, 0.5f}, -1},
  };
  for (auto& c : cases) {
    auto &self = hero(0), &target = hero(1, {1, 0, 0});
    give(target, {Ability::EvadeChance, -1});
    give(target, c.target);
    // Half of the HP leaves room for a change in both directions. At full HP, healing couldn't be
    // seen.
    float before = self.getMaxHp() / 2;
    self.setCurHp(before);
    use(self, c.type, target);
    step(0.1f, 7);
    float change = self.getCurHp() - before;
    // Compares only the sign: a loss of 3 HP gives 0 - 1 = -1.
    EXPECT_EQ((change > 0) - (change < 0), c.change) << c.name;
  }
  // Units can't reflect more than their own attack.
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  give(target, {Ability::AllPhysicalDamReflectRate, 0.5f}), give(target, {Ability::EvadeChance, -1});
  // The raised attack makes the limit large, and half of the damage of skill 4 still has to exceed
  // it, or the check would see the plain share instead.
  give(target, {Ability::PhysicalAttack, 1000});
  EXPECT_FLOAT_EQ(calculate(self, 4, target)->reflectDmg, target.abilities().getAbility(Ability::PhysicalAttack));
}

TEST_F(Operations, AddStatesForATimeThatDependsOnTheTarget) {
  state(*skill(1).oper0, State::Stun);
  state(*skill(2).oper0, State::Immune).isGood = true;
  state(*skill(3).oper0, State::Slow, -1);
  // The time in the rows is 2. Units have a tenacity of 1 by themselves, so a buff of 0.5 gives 2
  // * (2 - 1.5) = 1, a buff of 1 gives 0, and -0.5 gives 2 * (2 - 0.5) = 3. Immune lasts 2 * (1 +
  // 0.5) = 3 with the increase, and is let through by the immunity, being a good state. No limit
  // stays -1.
  const struct {
    int type;
    Buff target;
    float keepTime;  // 0 if the state isn't added
  } cases[] = {
      {1, {}, 2},
      {1, {Ability::Tenacity_Stun, 0.5f}, 1},
      {1, {Ability::Tenacity_Stun, 1}, 0},
      {1, {Ability::Tenacity_Stun, -0.5f}, 3},
      {1, {Ability::ImmuneToAbnormalState, 1}, 0},
      {2, {Ability::ImmuneToAbnormalState, 1}, 2},
      {2, {Ability::IncreaseImmune, 0.5f}, 3},
      {3, {}, -1},
  };
  for (auto& c : cases) {
    auto &self = hero(0), &target = hero(1, {1, 0, 0});
    // Monsters resist states only by their time, players also by chance.
    self.setOwner(&target);
    give(target, c.target);
    auto added = calculate(self, c.type, target)->abnormalState;
    EXPECT_FLOAT_EQ(added ? added->keepTime : 0, c.keepTime) << &c - cases;
  }
}

TEST_F(Operations, PlayersOftenResistHarmfulStatesOfOtherPlayers) {
  auto &player = hero(0), &other = hero(1), &wolf = add("Wolf", 1);
  // All three get the same tenacity, so the differences below come only from who acts on whom and
  // whether the state is good.
  for (auto* unit : {&player, &other, &wolf}) give(*unit, {Ability::Tenacity_Stun, 0.75f});
  auto chance = [&](bool isGood, Monster& by, Monster& target) {
    return formulas->calcCCSuccessRate(isGood, 0.8f, State::Stun, by, target);
  };
  // Only a quarter of the chance is left between players. As soon as a monster is on either side,
  // or the state is good, the full 0.8 remains.
  EXPECT_FLOAT_EQ(chance(false, player, other), 0.2f);
  EXPECT_FLOAT_EQ(chance(true, player, other), 0.8f);
  EXPECT_FLOAT_EQ(chance(false, wolf, player), 0.8f);
  EXPECT_FLOAT_EQ(chance(false, player, wolf), 0.8f);
}

TEST_F(Operations, ShieldTheirTargets) {
  const Ref<const Amount> amounts[] = {Amount::Point(30), Amount::Rate(0.5f)};
  for (int type : {0, 1}) {
    // The state itself is None, so the shield is all that it brings.
    auto& shield = state(*skill(type).oper0, State::None);
    shield.isGood = true;
    shield.shieldType = ShieldType::Magic;
    // The index is the skill type: skill 0 gives 30 points, skill 1 half of the target's maximum
    // HP.
    shield.shieldAmount = amounts[type];
  }
  for (int type : {0, 1}) {
    auto &self = hero(0), &target = hero(1, {1, 0, 0});
    use(self, type, target);
    step(0.1f, 7);
    EXPECT_FLOAT_EQ(target.getCurHpValue().magical, type == 0 ? 30 : target.getMaxHp() * 0.5f);
  }
}

TEST_F(Operations, MoveOnlyUnitsThatCanBePushedAndOnlyToTheNextWall) {
  auto warping = [&](int type, MonsterWarpType warp, float dist) -> SkillWarpOpData& {
    auto& row = skill(type);
    // The skill is aimed at the first unit, but the circle is wide enough to take in the second
    // one, whose movement is measured.
    row.rangeType = MonsterSkillRangeType::MultiTargetInCircle;
    row.applyAreaWidth = 9;
    row.oper0->timings = {0};
    row.oper0->warpOp = make<SkillWarpOpData>();
    row.oper0->warpOp->warpType = warp;
    row.oper0->warpOp->dist = dist;
    row.oper0->warpOp->duration = 0.1f;
    row.oper0->warpOp->speed = 100;
    return *row.oper0->warpOp;
  };
  warping(1, MonsterWarpType::Push, 3), warping(2, MonsterWarpType::Pull, 1);
  // Pulls towards the first target instead of the attacker. The first target itself is at distance
  // 0, which is less than 1, so it stays.
  warping(3, MonsterWarpType::Pull, 1).targetType = MonsterWarpTargetType::TargetFromFirst;
  warping(4, MonsterWarpType::Push, 99);
  // The attacker stands at 0.5, the first target at 3.5 and the second at 5.5. A push by 3 leads
  // to 8.5, or to 6.5 in front of the wall at 7.5. A pull to distance 1 ends at 0.5 + 1 = 1.5, or
  // at 3.5 + 1 = 4.5 if it starts from the first target. A push by 99 stops at the edge of the
  // world, at 9.5.
  const struct {
    int type;
    bool isPushable, isWalled;
    float x;  // of the second unit, which stands 2 units behind the first target
  } cases[] = {{1, false, false, 5.5f}, {1, true, false, 8.5f}, {1, true, true, 6.5f}, {2, false, false, 5.5f},
               {2, true, false, 1.5f},  {3, true, false, 4.5f}, {4, true, false, 9.5f}};
  for (auto& c : cases) {
    asMutable(table<ChrTable>()->Get(RaceType("Crusader"))).isPushable = c.isPushable;
    start(Authority::Server);
    if (c.isWalled) block({{7.5f, 0, 0.5f}});
    auto &self = hero(0, {0.5f, 0, 0.5f}), &first = hero(1, {3.5f, 0, 0.5f}), &second = hero(1, {5.5f, 0, 0.5f});
    use(self, c.type, first);
    step(0.1f, 5);
    EXPECT_NEAR(second.getPos().x, c.x, 0.01f) << &c - cases;
  }
}

TEST_F(Operations, PassTheArgumentsOfSpecialEffectsOn) {
  const struct {
    SpecialEffectType type;
    List<float> args;
    float first, second;
  } cases[] = {{SpecialEffectType::ConvertHpToMp, {}, 0.5f, 1},
               {SpecialEffectType::ConvertHpToMp, {0.2f, 0.4f}, 0.2f, 0.4f},
               {SpecialEffectType::ReduceDebuffTime, {0.3f}, 0.3f, 0},
               {SpecialEffectType::RemoveAbnormal, {}, 1, 0}};
  // Skill i carries the arguments of case i, so one unit can check all of them.
  for (int i = 0; i < int(std::size(cases)); ++i) {
    auto& part = skill(i).oper0->specialOp;
    part = make<SkillSpecialOpData>();
    part->type = cases[i].type;
    part->args = cases[i].args;
  }
  auto& self = hero(0);
  for (int i = 0; i < int(std::size(cases)); ++i) {
    auto effect = calculate(self, i, self)->specialEffect;
    EXPECT_EQ(effect->arg0, cases[i].first) << i;
    EXPECT_EQ(effect->arg1, cases[i].second) << i;
  }
}

// One skill can hurt enemies and help friends in the same area, and also change its user.
TEST_F(Operations, AffectOnlyTheirKindOfTarget) {
  auto& row = skill(1);
  row.rangeType = MonsterSkillRangeType::MultiTargetInCircle;
  // The skill gathers units of all kinds, and each operation then narrows them down by its
  // applyTypeOverride.
  row.applyType = MonsterSkillApplyType::All;
  row.applyAreaWidth = 9;
  // Good only in the sense that no resistance applies. Who gets the state is decided by the
  // override in the next line.
  state(*row.oper0, State::Slow).isGood = true;
  row.oper0->applyTypeOverride = MonsterSkillApplyType::Enemy;
  row.oper1 = make<SkillOperation>();
  row.oper1->timings = {0.5f};
  row.oper1->applyTypeOverride = MonsterSkillApplyType::Friend;
  row.oper1->healOp = make<SkillHealOpData>();
  row.oper1->healOp->amount = Amount::Point(10);
  row.operSelf = make<SkillOperation>();
  row.operSelf->timings = {0.5f};
  row.operSelf->specialOp = make<SkillSpecialOpData>();
  row.operSelf->specialOp->type = SpecialEffectType::ConvertHpToMp;
  row.operSelf->specialOp->args = {0, 0.5f};
  auto &self = hero(0), &ally = hero(0, {1, 0, 0}), &enemy = hero(1, {2, 0, 0});
  for (auto* unit : {&self, &ally, &enemy}) {
    // The enemy gets the same party as the others, and must still be treated as an enemy.
    unit->info()->partyId = 5;
    unit->setCurHp(50);
    unit->setCurMp(0);
  }
  use(self, 1, enemy);
  step(0.1f, 7);
  for (auto* unit : {&self, &ally, &enemy}) {
    EXPECT_EQ(unit->checkState(State::Slow), unit == &enemy) << unit->getUid();
    // The two friends are healed from 50 by 10 points. The user also has exactly 60, so the
    // conversion with a first argument of 0 costs it no HP.
    EXPECT_EQ(unit->getCurHp(), unit == &enemy ? 50 : 60) << unit->getUid();
    EXPECT_EQ(unit->getCurMp() > 0, unit == &self) << unit->getUid();
  }
}

// Both sides see each effect exactly once, whichever of the result and the timing comes first.
TEST_F(Operations, AreShownOnceOnClients) {
  start(Authority::Client);
  // Counts the effects on single targets apart from those of the whole area, since a client shows
  // the two at different moments.
  struct Effects : IWorldEventCallback {
    int count = 0, areas = 0;
    void onExecuteOperationEffectToTarget(const OperationExecution&, Monster&) override { ++count; }
    void onExecuteOperation(const OperationExecution&, const List<Ref<Monster>>&, const Vector3&) override { ++areas; }
  } effects;
  auto subscription = world->events.addEventCallback(effects);
  auto &own = skill(1), &serverPicks = skill(2);
  harm(own), harm(serverPicks);
  // With several possible targets the client has to wait for the server's choice, unlike with
  // skill 1.
  serverPicks.maxNumTargets = 3;
  auto &self = hero(0), &target = hero(1, {1, 0, 0});
  auto result = make<OperationResult>();
  result->dmgInfo = make<DamageInfo>(AttributeType::Physical, 5.f, false, false);
  for (int type : {1, 2})
    for (bool early : {false, true}) {
      effects.count = effects.areas = 0;
      float hp = target.getCurHp();
      // The run id 7 has to match the one in the result below.
      self.skillMgr.activate(*self.findSkill(type), SkillTarget(&target), 7);
      if (!early) step(0.1f, 7);
      // By now only skill 1 has shown its effect, and only if its timing was reached. Skill 2
      // still waits for the server to name the target.
      EXPECT_EQ(effects.count, !early && type == 1);
      // If this comes early, it has to run the timing itself.
      self.executeSkillOperationByServer({type, 0, 0, 7}, target, result);
      // Goes past the timing in the early case as well, where the operation must not run again.
      step(0.1f, 7);
      EXPECT_EQ(effects.count, 1) << type << early;
      EXPECT_EQ(effects.areas, 1) << type << early;
      // The HP change by the server's result alone, as the client calculates no damage of its own.
      EXPECT_EQ(target.getCurHp(), hp - 5);
      EXPECT_EQ(target.attackerId, self.Id());
    }
}

}  // namespace
}  // namespace KelvoBattleLib
