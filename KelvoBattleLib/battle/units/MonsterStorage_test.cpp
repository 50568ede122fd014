/*
 * Tests that a unit read from a snapshot behaves like the original, that a snapshot loaded into an
 * existing unit replaces its data, and that truncated bytes leave the unit as it was. fight()
 * first gives the hero a vehicle, delays, damage over time, a shield, a collider and a command, so
 * that many parts differ from a fresh unit. Snapshots are compared as a whole, which covers each
 * value they contain.
 */
#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"

namespace KelvoBattleLib {
namespace {

class UnitSnapshots : public WithBattle {
 protected:
  UnitSnapshots() {
    put<LevelDifferReduceTable>("0,1,1,1,1\n");
    put<VehicleTable>("Horse\n");
    hero = &add("Crusader", 0, {1, 0, 2});
    wolf = &add("Wolf", 1, {2, 0, 0});
  }
  // Puts the hero in the middle of a fight.
  void fight() {
    hero->rideOn("Horse");
    hero->setCurHp(37.5f);
    hero->setCurMp(3);
    hero->setActionDelay(0.5f);
    hero->setCooltime(4, 2, 5);
    hero->addDot(wolf, make<Dot>(wolf->Id(), 1, AttributeType::Fire, 2.0f, 1.0f, 3));
    hero->states.addLegacyState({.uid = 9,
                                 .type = MonsterStateType::Berserker,
                                 .keepTime = 9,
                                 .shield = make<MonsterShield>(ShieldType::All, 5)});
    hero->SetCollision({3, 3}, {1, 1});
    auto cmd = make<ResetPosCmd>();
    // Far longer than the 2.5 seconds played below, so the command stays in the queue and in both
    // snapshots.
    cmd->remainTick = GameTime::SecondToTicks(60);
    hero->addCmd(cmd);
  }
  Monster *hero = nullptr, *wolf = nullptr;
};

TEST_F(UnitSnapshots, RestoredUnitContinuesTheFightIdentically) {
  fight();
  auto snapshot = Entity::Write(*hero);
  auto entity = Entity::Read(snapshot, *world);
  ASSERT_TRUE(entity);
  auto& copy = static_cast<Monster&>(*entity);
  EXPECT_EQ(Entity::Write(copy), snapshot);
  EXPECT_EQ(copy.getCurHp(), 37.5f);
  EXPECT_EQ(copy.mainTarget(), wolf);
  EXPECT_EQ(copy.getMoveSpeed(), hero->getMoveSpeed());
  for (auto* unit : {hero, &copy}) {
    DamageInfo blow(AttributeType::None, 12, false, false);
    unit->calcTakingDamage(wolf, 1, blow);
    unit->takeDamage(wolf, blow, {.byServer = true});
  }
  // The copy needs the shield too: 37.5 - 27.5 = 10 HP are lost, which with the 5 absorbed makes a
  // blow of 15.
  EXPECT_EQ(copy.getCurHp(), 27.5f);  // 12 by 1.3, of which the shield absorbs 5
  // 25 frames of 0.1 seconds exceed the interval of 1 second, so the damage over time has to tick.
  for (int frame = 0; frame < 25; ++frame)
    for (auto* unit : {hero, &copy}) unit->update(0.1f, 0);
  EXPECT_LT(copy.getCurHp(), 27.5f);  // the damage over time continues
  EXPECT_EQ(Entity::Write(copy), Entity::Write(*hero));
}

TEST_F(UnitSnapshots, ReplaceAllDataExceptCommandsAndTheCollider) {
  auto& other = add("Wolf", 1);
  hero->SetMainTarget(&other);
  auto before = Entity::Write(*hero);
  hero->SetMainTarget(wolf);
  EXPECT_EQ(hero->mainTarget(), wolf);
  fight();
  int rides = 0;
  // Counts only the events without a vehicle, that is, dismounting.
  auto subscription =
      world->events.onMonsterRide.listen([&](Monster&, const Text& vehicle) { rides += vehicle.isAbsent(); });
  EXPECT_TRUE(Entity::Sync(*hero, before));
  EXPECT_EQ(rides, 1);
  EXPECT_EQ(hero->mainTarget(), &other);
  EXPECT_FALSE(hero->isRiding());
  EXPECT_EQ(hero->getCurHp(), hero->getMaxHp());
  EXPECT_EQ(hero->getActionDelay(), 0);
  EXPECT_EQ(hero->getCooldown(4).remainTime, 0);
  EXPECT_FALSE(hero->hasShield());
  // The snapshot was written before fight() queued the command, so it must have survived the
  // loading.
  EXPECT_TRUE(hero->HasCmd());
  EXPECT_TRUE(hero->collider());
}

TEST_F(UnitSnapshots, TruncatedOnesChangeNothing) {
  LogLines log;
  auto healthy = Entity::Write(*hero);
  // Makes the hero differ from the healthy snapshot, so that data applied from a truncated one
  // would show in the comparison.
  fight();
  auto before = Entity::Write(*hero);
  for (int size = 0; size < healthy.size(); size += 3) {
    ASSERT_FALSE(Entity::Sync(*hero, Bytes(healthy.begin(), healthy.begin() + size))) << size;
    ASSERT_EQ(Entity::Write(*hero), before) << size;
  }
}

}  // namespace
}  // namespace KelvoBattleLib
