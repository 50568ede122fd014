/*
 * Checks that a link outlives its object and then gives null.
 */
#include "KelvoBattleLib/battle/Link.h"

#include <gtest/gtest.h>

// Together, these headers include all others of the battle.
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/path/Collider.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"

namespace KelvoBattleLib {
namespace {

TEST(Link, IsNullAfterItsObjectIsDestroyed) {
  Ref<Link<IEntityProxy>> link;
  {
    IMonsterProxy mirror;
    // The link is held outside the block, so it's still there after the proxy's destructor has run
    // at the end of the block.
    link = mirror.link();
    EXPECT_EQ(link->get(), &mirror);
  }
  EXPECT_EQ(link->get(), nullptr);
}

}  // namespace
}  // namespace KelvoBattleLib
