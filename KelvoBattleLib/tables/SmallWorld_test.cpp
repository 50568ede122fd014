#include <gtest/gtest.h>

#include <filesystem>

#include "KelvoBattleLib/battle/units/AbilityCalcParameter.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"

// The world in data/ has to stay pleasant to play.
namespace KelvoBattleLib {
namespace {

TEST(SmallWorld, HeroesWalkAndFightEachOtherForAWhile) {
  FileSystemDataProvider::addAssetBundleFolder(tableBundle, std::filesystem::absolute("data/table").string());
  Data::init();
  using enum MonsterAbilityType;
  auto formulas = Data::table<AbilityCalcParameter>();
  auto& heroes = Data::table<ChrTable>()->heroDatas;
  ASSERT_EQ(heroes.size(), 10);
  for (auto race : heroes)
    for (int level : {1, 10, 30}) {
      SCOPED_TRACE(format("{0} of level {1}", race.rtype(), level));
      auto info = make<MonsterInfo>();
      info->raceType = race;
      info->level = level;
      MonsterAbilityContext hero(info);
      EXPECT_GT(hero.getAbility(MoveSpeed), 3);
      DamageInfo::CorrectionInfo between;
      between.type = DamageInfo::CorrectionType::P2P;
      between.val = 1;
      float physical = formulas->calcDamage(between, hero.getAbility(PhysicalAttack), hero.getAbility(PhysicalDefense));
      float magical = formulas->calcDamage(between, hero.getAbility(MagicalAttack), hero.getAbility(MagicalDefense));
      float hits = hero.getMaxHp() / std::max(physical, magical);
      EXPECT_GT(hits, 8);
      EXPECT_LT(hits, 40);  // of those who strike fast
    }
  Data::use(nullptr);
}

}  // namespace
}  // namespace KelvoBattleLib
