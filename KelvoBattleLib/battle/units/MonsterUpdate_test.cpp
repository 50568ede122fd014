/*
 * Tests what frames do to units: slowed clocks, interrupted moves, damage over time, potions,
 * deaths declared by the server, revival and moves resumed from a snapshot. The fixture starts as
 * a server with a hero and a wolf. restart() sets both up again for a chosen side, so that one
 * test can run several cases, and step() then advances the battle by one or more frames.
 */
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace KelvoBattleLib {
namespace {

class UnitFrames : public WithBattle {
 protected:
  UnitFrames() {
    put<LevelDifferReduceTable>("0,1,1,1,1\n");
    put<MonsterStateTable>("Stun,,true,true,true,true\nSlow,,true\n");
    restart(Authority::Server);
  }
  void restart(Authority side) {
    start(side);
    hero = &add("Crusader");
    wolf = &add("Wolf", 1, {0.5f, 0, 0.5f});
  }
  // This overload would hide the put() for tables of the base class, hence the using-declaration
  // below.
  static void put(Monster& unit, MonsterStateType type, float seconds) {
    unit.states.addLegacyState({.uid = 1, .type = type, .keepTime = seconds});
  }
  using WithBattle::put;

  Monster *hero = nullptr, *wolf = nullptr;
};

TEST_F(UnitFrames, SlowStateAffectsActionsButNotCooldowns) {
  parameters->slowStateRate = 0.5f;
  put(*hero, MonsterStateType::Slow, 0.5f);
  hero->setActionDelay(1);
  hero->setCooltime(1, 1, 1);
  auto dot = make<Dot>(0, 1, AttributeType::Fire, 1.0f, 1.0f, 9);
  hero->addDot(nullptr, dot);
  step(0.2f);
  // At a rate of 0.5, the frame of 0.2 seconds is only 0.1 on the hero's own clock. The damage
  // over time and the action delay follow that clock, while the cooldown loses the full 0.2.
  EXPECT_FLOAT_EQ(dot->elapsed, 0.1f);
  EXPECT_FLOAT_EQ(hero->getActionDelay(), 0.9f);
  EXPECT_FLOAT_EQ(hero->getCooldown(1).remainTime, 0.8f);
  step(0.4f);
  // States use the time of the frame: 0.2 + 0.4 exceeds the 0.5 seconds of the state, though only
  // 0.3 have passed on the slowed clock.
  EXPECT_FALSE(hero->checkState(MonsterStateType::Slow));
  step(0.5f);
  EXPECT_EQ(hero->getCooldown(1).remainTime, 0);
}

TEST_F(UnitFrames, StunnedRiderStopsAndLaterContinuesItsPath) {
  // The row of blocks lies between the wolf and its target, so the path has to lead round it.
  block({{-0.5f, 0, 1.5f}, {0.5f, 0, 1.5f}, {1.5f, 0, 1.5f}});
  const Vector3 target{0.5f, 0, 4.5f};
  auto path = NavPath::buildPath(*world, wolf->getPos(), target);
  wolf->selectMoveToTarget(SkillTarget(target), 0, path.get());
  step(0.1f, 5);
  put<VehicleTable>("horse,,,,3\n");
  wolf->rideOn("horse");
  step(0.1f, 5);
  put(*wolf, MonsterStateType::Stun, 1);
  auto held = wolf->getPos();
  // After 9 frames of 0.1 seconds, the stun of 1 second still holds. The move is only paused, and
  // the 20 frames that follow outlast the stun and finish the path.
  step(0.1f, 9);
  EXPECT_EQ(wolf->getPos(), held);
  EXPECT_TRUE(wolf->isMovingToTarget());
  step(0.1f, 20);
  EXPECT_EQ(wolf->getPos(), target);
  EXPECT_TRUE(wolf->isRiding());
}

TEST_F(UnitFrames, ApplyDamageOverTime) {
  int ticks = 0, changes = 0;
  auto ticked = world->events.onDotDamage.listen([&](Monster&, uint64_t attacker, int level, const DamageInfo& damage) {
    ++ticks;
    EXPECT_EQ(attacker, wolf->getUid());
    EXPECT_EQ(level, 4);
    EXPECT_TRUE(damage.isDot);
  });
  auto dotOf = [&](float dmg, int count) {
    return make<Dot>(wolf->getUid(), 4, AttributeType::Fire, dmg, 1.0f, count);
  };
  auto dot = dotOf(5, 2);
  // The frame of 0.1 seconds brings this to 1.05, which ticks and leaves 0.05; the repeated check
  // then adds 0.1 and gives 0.15.
  dot->elapsed = 0.95f;
  hero->addDot(wolf, dot);
  // Listening starts after addDot(), so only changes made by the frames are counted.
  auto changed = world->events.onDotChanged.listen([&](Monster&) { ++changes; });
  float hp = hero->getCurHp();
  step();
  EXPECT_EQ(ticks, 1);
  EXPECT_LT(hero->getCurHp(), hp);
  EXPECT_FLOAT_EQ(dot->elapsed, 0.15f);  // after a tick, the frame counts a second time
  EXPECT_EQ(changes, 0);
  // 0.15 + 0.9 passes the interval again. This tick is the last of two, so the entry goes and the
  // change is reported once.
  step(0.9f);
  EXPECT_EQ(ticks, 2);
  EXPECT_EQ(changes, 1);
  EXPECT_TRUE(hero->getDots().isEmpty());

  // Lasts beyond the only tick at 1 second, and runs out in the second step, before the deadly
  // entries are added.
  put(*hero, MonsterStateType::Immune, 1.5f);
  hero->addDot(wolf, dotOf(5, 1));
  hp = hero->getCurHp();
  step(1);
  EXPECT_EQ(hero->getCurHp(), hp);
  step(1);

  // The middle entry kills the hero while the list is still being walked, and death empties that
  // list. The frame has to cope with this.
  for (float dmg : {1.0f, 1e6f, 1.0f}) hero->addDot(wolf, dotOf(dmg, 3));
  step(1);
  EXPECT_TRUE(hero->didDead());
  EXPECT_TRUE(hero->getDots().isEmpty());
}

// Otherwise a client would hang.
TEST_F(UnitFrames, EndEvenWithExtremeValuesFromAServer) {
  restart(Authority::Client);
  // With an interval of 0 each check ticks, so only the limit of ticks per frame ends the loop.
  // The huge count keeps the entry in the list afterwards.
  hero->addDot(wolf, make<Dot>(wolf->getUid(), 1, AttributeType::Fire, 1.0f, 0.0f, std::numeric_limits<int>::max()));
  auto info = infoOf("Crusader");
  info->Id = 100;
  info->addStaticBufs(make<SkillBuffUnit>(MonsterAbilityType::MoveSpeed, Amount::Point(1e20f)));
  auto& racer = add(info, 0);
  racer.setMoveDir(0);
  step();
  EXPECT_EQ(hero->getDots().size(), 1);
  EXPECT_GT(racer.getPos().z, 10);
}

TEST_F(UnitFrames, RestoreHpOrManaWhileAPotionLasts) {
  put<ItemSkillTable>("7,10,,,,10,,HpHeal,50\n8,11,,,,10,,MpHeal,50\n9,10,,,,10,,HpHeal,1%\n");
  const struct {
    int potion;
    float hp, mp;  // restored in 10 seconds
  } cases[] = {{0, 0, 0}, {7, 50, 0}, {8, 0, 50}, {9, hero->getMaxHp() * 0.01f, 0}};
  for (auto& c : cases) {
    restart(Authority::Server);
    if (c.potion) hero->states.addItemSkillState(8, *Data::row<ItemSkillTable>(c.potion), 10);
    hero->setCurHp(5);
    hero->setCurMp(5);
    step(0.5f);
    // Half a second is a twentieth of the 10 seconds, so potion 7 adds 50 / 20 = 2.5 HP and lifts
    // 5 to 7.5. Without a potion nothing is restored.
    EXPECT_NEAR(hero->getCurHp(), 5 + c.hp / 20, 0.01f) << c.potion;
    EXPECT_NEAR(hero->getCurMp(), 5 + c.mp / 20, 0.01f) << c.potion;
    // A potion that is still active must not bring a dead unit back.
    hero->setCurHp(0);
    step(0.1f);
    EXPECT_TRUE(hero->IsDead()) << c.potion;
  }
}

TEST_F(UnitFrames, KillUnitsThatTheServerHasDeclaredDead) {
  struct Deaths : IWorldEventCallback {
    int count = 0;
    void onMonsterDie(Monster&, const DamageInfo& damage, Monster* killer) override {
      // Counts only deaths without a last hit, which have the flag set and no killer.
      count += damage.targetIsDead && !killer;
    }
  };
  for (bool withSnapshot : {false, true}) {
    restart(Authority::Client);
    Deaths deaths;
    auto listening = world->events.addEventCallback(deaths);
    hero->setServerDead();
    // 0.4 seconds are still below the wait of 0.5. The next frame reaches 0.6 and kills the hero,
    // and the two after it must not report the death again.
    step(0.2f, 2);
    EXPECT_FALSE(hero->IsDead());
    if (withSnapshot) hero->setCurHp(0);
    step(0.2f, 3);
    EXPECT_TRUE(hero->didDead());
    EXPECT_EQ(deaths.count, 1);
  }
}

TEST_F(UnitFrames, ReviveAfterADelayOrWhenTheServerSaysSo) {
  for (auto side : {Authority::Server, Authority::Client}) {
    restart(side);
    hero->dead({}, nullptr);
    hero->reviveStart(0.5f, 0.2f, {2, 0, 2}, 90);
    // The hero wants to walk all the time, yet must stand exactly on the revival point at the end.
    hero->setMoveDir(0);
    step(0.5f, 2);
    EXPECT_TRUE(hero->isReviving());
    EXPECT_TRUE(hero->IsDead());
    step(0.5f);
    // After 1.5 seconds the server has finished by itself, while a client goes on waiting for
    // reviveEndOnClient().
    EXPECT_EQ(hero->isReviving(), side == Authority::Client);
    if (side == Authority::Client) hero->reviveEndOnClient();
    EXPECT_FLOAT_EQ(hero->getCurHp(), 0.5f * hero->getMaxHp());
    EXPECT_FLOAT_EQ(hero->getCurMp(), 0.2f * hero->getMaxMp());
    EXPECT_EQ(hero->getPos(), (Vector3{2, 0, 2}));
  }
}

TEST_F(UnitFrames, ContinueAMoveFromASnapshot) {
  NavPath path;
  path.paths = {{3, 0, 0.5f}, {3, 0, 3}};
  wolf->selectMoveToTarget(SkillTarget(path.target()), 0.5f, &path);
  step();
  auto snapshot = Entity::Write(*wolf);
  auto before = wolf->getPos();
  step(0.1f, 20);
  auto after = wolf->getPos();
  EXPECT_NE(after, before);
  // Ends the move and puts the wolf elsewhere, so both the position and the rest of the path must
  // come from the snapshot.
  wolf->stopMove({});
  ASSERT_TRUE(Entity::Sync(*wolf, snapshot));
  EXPECT_EQ(wolf->getPos(), before);
  step(0.1f, 20);
  EXPECT_EQ(wolf->getPos(), after);
}

}  // namespace
}  // namespace KelvoBattleLib
