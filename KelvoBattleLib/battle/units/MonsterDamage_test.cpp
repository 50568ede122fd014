/*
 * Tests how units of a small battle take damage, lose shields and HP, die and are revived, on a
 * server and on a client. The fixture provides a Crusader as the target, a Wolf as its attacker
 * and a proxy that writes down what it is told. Most tests pass fixed amounts directly to
 * takeDamage, so no defence or level changes the numbers. The calculation of the amount has its
 * own tests, and one fight runs through the complete chain.
 */
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"

namespace KelvoBattleLib {
namespace {

using Ability = MonsterAbilityType;
using enum AttributeType;

class Damages : public WithBattle {
 protected:
  Damages() { restart(Authority::Server); }
  // Starts a new battle and points hero and wolf to its units. The table row keeps the damage
  // unchanged whatever the levels are, and tests about levels replace it.
  void restart(Authority side) {
    put<LevelDifferReduceTable>("0,1,1,1,1\n");
    start(side);
    hero = &add("Crusader");
    wolf = &add("Wolf", 1, {2, 0, 0});
    hero->setProxy(&mirror);
  }

  struct Buff {
    Ability type = Ability::None;
    float points = 0;
  };
  static void give(Monster& unit, const Buff& buff) {
    if (buff.type != Ability::None)
      unit.abilities().addMutableBuffDebuff(BuffUnits{make<SkillBuffUnit>(buff.type, Amount::Point(buff.points))});
  }
  // This name hides the put of the base class for tables, so the using declaration below is needed
  // to keep both.
  static void put(Monster& unit, MonsterStateType type, Ref<MonsterShield> shield = nullptr) {
    unit.states.addLegacyState({.uid = 1, .type = type, .shield = std::move(shield)});
  }
  using WithBattle::put;
  static DamageInfo damage(float amount, AttributeType attribute = Fire) { return {attribute, amount, false, false}; }
  // Applies the amount without reductions and returns the DamageInfo as takeDamage has left it,
  // with the real damage, the shield damage and the death flag.
  DamageInfo hit(float amount, AttributeType attribute = Fire) {
    auto blow = damage(amount, attribute);
    hero->takeDamage(wolf, blow, {.doReaction = true, .byServer = true});
    return blow;
  }

  // Collects the calls in one string, so that a comparison checks their order, their amounts and
  // that there were no others.
  struct Mirror : IMonsterProxy {
    std::string seen;
    void onTakeDamage(Monster*, const DamageInfo& damage) override {
      seen += damage.miss ? "miss " : format("hit {0} ", damage.realDmg);
    }
    void onHeal(float amount) override { seen += format("heal {0} ", amount); }
    void onMonsterReviveStart() override { seen += "reviving "; }
    void onMonsterReviveEnd() override { seen += "alive "; }
  } mirror;
  Monster *hero = nullptr, *wolf = nullptr;
};

TEST_F(Damages, DependOnAbilitiesAndStatesOfBothUnits) {
  const struct {
    AttributeType attribute;
    float raw, taken;
    Buff attacker = {}, target = {}, target2 = {};
    MonsterStateType state = MonsterStateType::None;
  } cases[] = {
      {None, 100, 100},
      {None, 0, 0},
      {None, 0.2f, 1},
      {None, 7.9f, 7},
      {None, 100, 150, {Ability::Race_Human, 0.5f}},
      {None, 100, 100, {Ability::Race_Giant, 0.5f}},
      {None, 100, 60, {}, {Ability::AllMagicDamAbsorbRate, 0.3f}, {Ability::AllDamAbsorbRate, 0.1f}},
      {None, 100, 90, {}, {Ability::AllPhysicalDamAbsorbRate, 0.3f}, {Ability::AllDamAbsorbRate, 0.1f}},
      {System, 100, 100, {}, {Ability::AllMagicDamAbsorbRate, 0.3f}, {Ability::AllDamAbsorbRate, 0.1f}},
      {None, 100, 187, {Ability::AllDamRate, 0.25f}, {Ability::AllTakenDmgRate, 0.5f}},
      {None, 0.2f, 2, {}, {Ability::AllTakenDmgRate, 1}},  // the minimum of 1 applies first
      {None, 100, 130, {}, {}, {}, MonsterStateType::Berserker},
      {None, 100, 0, {}, {Ability::AllTakenDmgRate, 0.5f}, {}, MonsterStateType::Immune},
  };
  for (auto& c : cases) {
    auto info = infoOf("Crusader");
    // A fixed id, so that the target can be removed at the end. Each case gets new units, as buffs
    // and states would otherwise add up.
    info->Id = 100;
    info->raceGroup = MonsterRaceGroupType::Human;
    auto &target = add(info, 0), &attacker = add("Wolf", 1);
    give(attacker, c.attacker);
    for (auto& buff : {c.target, c.target2}) give(target, buff);
    if (c.state != MonsterStateType::None) put(target, c.state);
    auto blow = damage(c.raw, c.attribute);
    // Damage without an attribute is absorbed by the magical rate, so 100 becomes 60 with 0.3 and
    // 0.1. With the physical rate instead, only the 0.1 counts and 90 remain.
    target.calcTakingDamage(&attacker, 1, blow);
    // The difference of the pointers is the index of the failed case.
    EXPECT_EQ(blow.dmg, c.taken) << &c - cases;
    world->removeEntity(100);
  }
}

// The pets and summoned units of a player count as players when they attack.
TEST_F(Damages, DependOnTheDifferenceOfLevels) {
  // After the difference of levels, a row has the rates for a player against a player, a player
  // against a monster and a monster against a player. The last number stays 1 here and isn't
  // covered by the cases.
  put<LevelDifferReduceTable>("-2,50%,25%,75%,1\n0,1,1,1,1\n2,75%,50%,25%,1\n");
  auto& other = add("Crusader", 1);
  const struct {
    Monster &attacker, &target;
    float weaker, equal, stronger;  // by an attacker 2 levels below the target, of its level, or 2 above
  } cases[] = {
      {*hero, other, 50, 100, 75},
      {*wolf, *hero, 75, 100, 25},
      {*hero, *wolf, 25, 100, 50},
      {addPet(*hero), *wolf, 25, 100, 50},
  };
  for (auto& c : cases)
    for (auto [level, taken] : {std::pair(-1, c.weaker), {1, c.equal}, {3, c.stronger}}) {
      auto blow = damage(100, None);
      // The targets have level 1, so the levels -1, 1 and 3 select the rows -2, 0 and 2. The
      // attacker's own level plays no part, since the level is passed separately.
      c.target.calcTakingDamage(&c.attacker, level, blow);
      EXPECT_EQ(blow.dmg, taken) << &c - cases << ' ' << level;
    }
}

TEST_F(Damages, DefenceDecidesAFight) {
  auto &attacker = add("Crusader", 0), &armoured = add("Crusader", 1);
  give(armoured, {Ability::PhysicalDefense, 10'000});
  // Runs the three steps of a real attack in the needed order: the attacker's damage, the
  // reductions of the target, and the loss of HP.
  auto strike = [](Monster& by, Monster& target) {
    DamageInfo blow;
    blow.attrType = Physical;
    // The tiny factor makes the blows so weak that the fight lasts more than one round.
    AbilityCalcParameter::calcDamage(by.abilities(), Physical, 0.001f, blow);
    target.calcTakingDamage(&by, by.Level(), blow);
    float before = target.getCurHp();
    target.takeDamage(&by, blow, {.doReaction = true, .byServer = true});
    EXPECT_FLOAT_EQ(target.getCurHp(), before - blow.realDmg);
    EXPECT_EQ(blow.targetIsDead, target.IsDead());
    return blow.dmg;
  };
  int blows = 0;
  // Both units strike in each round, and the armoured one must always lose less. The limit of 100
  // ends the loop if nobody dies.
  for (; !attacker.IsDead() && blows < 100; ++blows) EXPECT_LT(strike(attacker, armoured), strike(armoured, attacker));
  EXPECT_GT(blows, 1);
  EXPECT_TRUE(attacker.didDead());
  EXPECT_FALSE(armoured.IsDead());
}

TEST_F(Damages, TakeNoMoreHpThanTheUnitHas) {
  const struct {
    float hp, dmg;
    bool immortal;
    float left, real;
  } cases[] = {{100, 30, false, 70, 30}, {10, 25, false, 0, 10}, {10, 50, true, 1, 9}, {10, 10, true, 1, 9}};
  for (auto& c : cases) {
    // Needed for each case, because a unit that died in the previous one would ignore further
    // hits.
    restart(Authority::Server);
    hero->setCurHp(c.hp);
    hero->immortal = c.immortal;
    EXPECT_EQ(hit(c.dmg).realDmg, c.real) << c.dmg;
    EXPECT_EQ(hero->getCurHp(), c.left) << c.dmg;
  }
  // The switch of the world keeps the HP as they are, so no real damage is reported either.
  world->TestNoDecreaseHp = true;
  EXPECT_EQ(hit(5).realDmg, 0);
}

TEST_F(Damages, BreakShieldsFirst) {
  auto all = make<MonsterShield>(ShieldType::All, 30), magic = make<MonsterShield>(ShieldType::Magic, 50),
       physical = make<MonsterShield>(ShieldType::Physical, 9);
  // The physical shield is first in the list, but fire damage has to skip it.
  for (auto& shield : {physical, all, magic}) put(*hero, MonsterStateType::None, shield);
  float hp = hero->getCurHp(), max = hero->getMaxHp();
  auto shares = hero->getCurHpRatios();
  EXPECT_EQ(shares.none, 30 / max);
  EXPECT_EQ(shares.magical, 50 / max);
  EXPECT_EQ(shares.physical, 9 / max);

  auto expectShielded = [&](const DamageInfo& blow) {
    // The 60 are split into 30 from the first fitting shield and 30 from the magical one, which is
    // also reported as the type because it came last.
    EXPECT_EQ(blow.shieldDmg, 60);
    EXPECT_EQ(blow.dmg, 0);
    EXPECT_EQ(blow.shieldType, ShieldType::Magic);
  };
  auto guess = damage(60);
  // Only a forecast: the DamageInfo shows the result, but the shields keep their HP.
  EXPECT_TRUE(hero->decreaseShieldHp(guess, false));
  expectShielded(guess);
  EXPECT_EQ(all->hp, 30);

  auto absorbed = hit(60);
  expectShielded(absorbed);
  EXPECT_EQ(absorbed.realDmg, 0);
  EXPECT_EQ(all->hp, 0);
  EXPECT_EQ(magic->hp, 20);
  EXPECT_EQ(hero->getCurHp(), hp);
  // The untouched physical shield is now the first with HP left. The one for all damage is used up
  // and isn't found any more.
  EXPECT_EQ(hero->hasShield()->Shield(), physical);
  EXPECT_EQ(hero->hasShield(ShieldType::All), nullptr);
  // The magical shield still has 20 HP, but System damage ignores it.
  hit(5, System);
  EXPECT_EQ(hero->getCurHp(), hp - 5);
}

TEST_F(Damages, CountOnAClientOnlyIfTheServerSentThem) {
  restart(Authority::Client);
  float hp = hero->getCurHp();
  auto blow = damage(hp + 1);
  // Ignored without the mark of the server. The blow isn't changed by this call and can be used
  // again.
  hero->takeDamage(wolf, blow, {});
  EXPECT_EQ(hero->getCurHp(), hp);
  hero->takeDamage(wolf, blow, {.byServer = true});
  // The blow would kill, but the server hasn't said so, so the client leaves 1 HP.
  EXPECT_EQ(hero->getCurHp(), 1);
  EXPECT_FALSE(hero->didDead());
  world->deadFromServer(*hero, true);
  EXPECT_TRUE(hero->didDead());
  EXPECT_TRUE(hero->isServerDead());
}

TEST_F(Damages, WakeAndTurnTheUnitAndNotifyItsProxy) {
  put(*hero, MonsterStateType::Sleep);
  hit(5);
  EXPECT_FALSE(hero->checkState(MonsterStateType::Sleep));
  // The wolf stands at x = 2, which is to the right of the hero.
  EXPECT_EQ(hero->getDirection(), Vector3::right);
  DamageInfo missed;
  missed.miss = true;
  hero->missDamage(wolf, missed);
  hero->Heal(9);
  // Healing by 9 reports 5, as no more were missing.
  EXPECT_EQ(mirror.seen, "hit 5 miss heal 5 ");
  // Kills the unit. A miss against a dead unit isn't reported.
  hit(1e6f);
  mirror.seen.clear();
  hero->missDamage(wolf, missed);
  EXPECT_EQ(mirror.seen, "");
}

TEST_F(Damages, ConversionToManaLeavesOneHp) {
  hero->setCurHp(80);
  hero->setCurMp(0);
  hero->convertHpToMp(2, 0.5f);
  // The cost would be 160, but is limited to 79 of the 80 HP.
  EXPECT_EQ(hero->getCurHp(), 1);
  EXPECT_EQ(hero->getCurMp(), hero->getMaxMp() * 0.5f);
  // The price is higher than what is left, so nothing is taken. The next line then fills up the
  // missing half and returns just that half.
  EXPECT_FALSE(hero->decreaseMp(hero->getMaxMp()));
  EXPECT_EQ(hero->increaseMp(hero->getMaxMp()), hero->getMaxMp() * 0.5f);
  EXPECT_EQ(hero->getCurMpRatio(), 1);
}

TEST_F(Damages, KillOnlyOnceUntilTheUnitIsRevived) {
  // Gives the unit one of each thing that its death has to clear: delay, cooldown, damage over
  // time, collider, command and state.
  hero->setActionDelay(3);
  hero->setCooltime(1, 5, 5);
  hero->addDot(wolf, make<Dot>());
  EXPECT_EQ(hero->mainTarget(), wolf);  // damage over time draws aggro
  hero->SetCollision({3, 3}, {0, 0});
  hero->addCmd(make<ResetPosCmd>());
  put(*hero, MonsterStateType::Slow);
  EXPECT_TRUE(hit(1e6f).targetIsDead);
  EXPECT_TRUE(hero->didDead());
  EXPECT_EQ(hero->getActionDelay(), 0);
  EXPECT_EQ(hero->getCooldown(1).remainTime, 0);
  EXPECT_TRUE(hero->getDots().isEmpty());
  EXPECT_EQ(hero->collider(), nullptr);
  EXPECT_FALSE(hero->HasCmd());
  EXPECT_FALSE(hero->checkState(MonsterStateType::Slow));
  // The ratio of a dead unit is 0, however much MP it has.
  EXPECT_EQ(hero->getCurMpRatio(), 0);

  mirror.seen.clear();
  hit(5);
  hero->Heal(5);
  EXPECT_TRUE(hero->IsDead());
  EXPECT_EQ(mirror.seen, "");

  int revived = 0;
  hero->onRevive = [&] { ++revived; };
  // Set after the death, to show that a revival doesn't reset cooldowns, although a death does.
  hero->setCooltime(1, 5, 5);
  hero->setServerDead();
  // Called directly, without the delay of reviveStart, so the proxy hears about the end alone.
  hero->doRevive(0.5f, 0.25f);
  EXPECT_EQ(revived, 1);
  EXPECT_EQ(hero->getCurHp(), 0.5f * hero->getMaxHp());
  EXPECT_EQ(hero->getCurMp(), 0.25f * hero->getMaxMp());
  EXPECT_FALSE(hero->didDead() || hero->isServerDead());
  EXPECT_GT(hero->getCooldown(1).remainTime, 0);
  EXPECT_EQ(hero->mainTarget(), nullptr);
  EXPECT_EQ(mirror.seen, "alive ");
  // The revival has cleared the mark of the first death, so the unit can die again.
  hit(1e6f);
  EXPECT_TRUE(hero->didDead());
}

TEST_F(Damages, ServerRevivesTheUnitAfterADelay) {
  hit(1e6f);
  hero->reviveStart(0.5f, 0.25f, {}, 0);
  // Two steps of 0.5 are less than the delay of 1.5, the next two go beyond it.
  step(0.5f, 2);
  EXPECT_TRUE(hero->IsDead());
  step(0.5f, 2);
  EXPECT_FALSE(hero->IsDead() || hero->isReviving());
  EXPECT_EQ(hero->getCurHpRatio(), 0.5f);
}

TEST_F(Damages, ClientRevivesTheUnitWhenTheServerSaysSo) {
  restart(Authority::Client);
  world->deadFromServer(*hero, true);
  mirror.seen.clear();
  // Position and rotation change at once, while the HP have to wait for the end of the revival.
  hero->reviveStart(0.5f, 0.25f, {3, 0, 4}, 90);
  EXPECT_TRUE(hero->isReviving());
  EXPECT_TRUE(hero->IsDead());
  EXPECT_EQ(hero->getPos(), (Vector3{3, 0, 4}));
  EXPECT_EQ(hero->getRot(), 90);
  // Ends the waiting without any step of the battle, and the unit gets the HP rate given at the
  // start.
  hero->reviveEndOnClient();
  EXPECT_EQ(hero->getCurHpRatio(), 0.5f);
  EXPECT_EQ(mirror.seen, "reviving alive ");
}

}  // namespace
}  // namespace KelvoBattleLib
