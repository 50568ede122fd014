#include "KelvoBattleLib/battle/BattleChecks.h"

// The example in ARCHITECTURE.md.
namespace KelvoBattleLib {

class Healing : public WithBattle {};

TEST_F(Healing, StopsAtMaxHp) {
  auto& hero = add("Crusader");  // add("Wolf", 1, {3, 0, 0}) would add an enemy
  hero.setCurHp(hero.getMaxHp() - 5);
  hero.Heal(20);
  step(0.5f, 3);  // 3 frames of 0.5 seconds
  EXPECT_EQ(hero.getCurHp(), hero.getMaxHp());
}

}  // namespace KelvoBattleLib
