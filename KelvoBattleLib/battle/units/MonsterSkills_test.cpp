#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/model/MonsterRecords.h"

namespace KelvoBattleLib {
namespace {

class UnitSkills : public WithBattle {
 protected:
  UnitSkills() { restart(Authority::Server); }
  void restart(Authority side) {
    start(side);
    hero = &add("Crusader");
    wolf = &add("Wolf", 1, {2, 0, 0});
  }
  static Ref<DamageInfo> damage(float amount) { return make<DamageInfo>(AttributeType::System, amount, false, false); }
  Monster *hero = nullptr, *wolf = nullptr;
};

TEST_F(UnitSkills, CooldownsAreShortenedByAnAbility) {
  parameters->maxCooltimeReduce = 0.5f;
  const struct {
    float reduce, time;
  } cases[] = {{0, 10}, {0.3f, 7}, {0.8f, 5}, {1e6f, 1}};
  for (auto& c : cases) {
    auto& unit = add("Crusader");
    unit.abilities().addMutableBuffDebuff(
        BuffUnits{make<SkillBuffUnit>(MonsterAbilityType::CooltimeReduce, Amount::Point(c.reduce))});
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
    EXPECT_NEAR(other.remainTime, 0.7f, 1e-5f);
    EXPECT_EQ(other.totalTime, 1);
    EXPECT_EQ(other.mustWait, client);  // a server tolerates 1.5 s
    EXPECT_EQ(hero->getCooldown(5).remainTime, 9.7f);
    EXPECT_TRUE(hero->getCooldown(5).mustWait);
    hero->setCooltime(5, 1.2f, 10);
    EXPECT_EQ(hero->getCooldown(5).mustWait, client);
    EXPECT_EQ(hero->getCooldown(1).remainTime, 0);
  }
}

TEST_F(UnitSkills, UnitWithoutSkillsCannotSelectAny) {
  EXPECT_FALSE(hero->selectSkill(0, SkillTarget(wolf), 1, {.force = true}));
  EXPECT_FALSE(hero->getAvailableActiveSkill(wolf, Monster::SkillUse::Any));
  hero->executeSkillOperationByServer({.skillType = 3}, *wolf, make<OperationResult>());
  EXPECT_EQ(wolf->attackerId, 0u);
}

TEST_F(UnitSkills, OnlyLivingUnitsCanBeTargets) {
  std::vector<uint64_t> targets;
  auto subscription =
      world->events.onSetMainTarget.listen([&](Monster&, uint64_t target) { targets.push_back(target); });
  hero->SetMainTarget(wolf);
  hero->SetMainTarget(&addPet(*wolf));
  EXPECT_EQ(hero->mainTarget(), wolf);
  EXPECT_EQ(hero->findNearestEnemy({}), nullptr);  // its sight is 0
  asMutable(hero->getInfo().data()).sight = 5;
  EXPECT_EQ(hero->findNearestEnemy({}), wolf);
  EXPECT_EQ(hero->findNearestEnemy({RaceType("Crusader")}), nullptr);
  hero->setCurHp(0);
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
  EXPECT_EQ(hero->getCurHp(), hp - 45);
  EXPECT_EQ(hero->getDots().size(), 1);
  EXPECT_EQ(hero->mainTarget(), wolf);
  EXPECT_EQ(hero->getActionDelay(), 3);
  EXPECT_EQ(hero->getMoveDelay(), 2);

  hero->setCurHp(hp);
  hero->executeOperationResult(hero, result, true);  // a unit that hits itself only takes selfDmg
  EXPECT_EQ(hero->getCurHp(), hp - 15);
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
  hero->addDot(&other, make<Dot>());
  EXPECT_EQ(hero->mainTarget(), &other);
  apply(SpecialEffectType::Taunt);
  EXPECT_EQ(hero->mainTarget(), wolf);
  apply(SpecialEffectType::RemoveAllDotDmg);
  EXPECT_TRUE(hero->getDots().isEmpty());

  hero->states.addLegacyState({.uid = 1, .shield = make<MonsterShield>(ShieldType::All, 5)});
  apply(SpecialEffectType::RemoveShield);
  EXPECT_TRUE(hero->states.getAllState().isEmpty());
  apply(SpecialEffectType::ConvertHpToMp, 0.5f);
  EXPECT_EQ(hero->getCurHp(), hero->getMaxHp() - hero->getMaxHp() * 0.5f);
}

}  // namespace
}  // namespace KelvoBattleLib
