#include "KelvoBattleLib/battle/BattleChecks.h"
#include "KelvoBattleLib/tables/items/ItemSkillTable.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"

namespace KelvoBattleLib {
namespace {

class UnitFrames : public WithBattle {
 protected:
  UnitFrames() {
    put<MonsterStateTable>("Stun,,true,true,true,true\nSlow,,true\n");
    restart(Authority::Server);
  }
  void restart(Authority side) {
    start(side);
    hero = &add("Crusader");
    wolf = &add("Wolf", 1, {0.5f, 0, 0.5f});
  }
  static void put(Monster& unit, MonsterStateType type, float seconds) {
    unit.states.addLegacyState({.uid = 1, .type = type, .keepTime = seconds});
  }
  using WithBattle::put;

  Monster *hero = nullptr, *wolf = nullptr;
};

TEST_F(UnitFrames, HoldAStunnedUnitOnItsPath) {
  block({{-0.5f, 0, 1.5f}, {0.5f, 0, 1.5f}, {1.5f, 0, 1.5f}});
  const Vector3 target{0.5f, 0, 4.5f};
  auto path = NavPath::buildPath(*world, wolf->getPos(), target);
  wolf->selectMoveToTarget(SkillTarget(target), 0, path.get());
  step(0.1f, 10);
  put(*wolf, MonsterStateType::Stun, 1);
  auto held = wolf->getPos();
  step(0.1f, 9);
  EXPECT_EQ(wolf->getPos(), held);
  EXPECT_TRUE(wolf->isMovingToTarget());
  step(0.1f, 100);
  EXPECT_EQ(wolf->getPos(), target);
}

TEST_F(UnitFrames, RestoreWhatPotionsGive) {
  put<ItemSkillTable>("8,11,,,,10,,MpHeal,50\n");  // in the place of mana potions
  hero->setCurHp(5);
  hero->setCurMp(1);
  step();
  EXPECT_EQ(hero->getCurMp(), 1);
  hero->states.addItemSkillState(8, *Data::row<ItemSkillTable>(8), 10);
  step();
  EXPECT_GT(hero->getCurMp(), 1);
  EXPECT_LE(hero->getCurMp(), hero->getMaxMp());
  EXPECT_EQ(hero->getCurHp(), 5);
}

}  // namespace
}  // namespace KelvoBattleLib
