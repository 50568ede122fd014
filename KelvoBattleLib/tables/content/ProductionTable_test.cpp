/*
 * Builds the mine rules from JSON and checks the derived model, icon and tower fields, the lookup
 * by product and the shield duration.
 */
#include "KelvoBattleLib/tables/content/ProductionTable.h"

#include <gtest/gtest.h>

#include "KelvoBattleLib/protocol/JsonSerialize.h"

namespace KelvoBattleLib {
namespace {

TEST(ProductionTable, ModelOfAMineDependsOnItsStock) {
  auto table = JsonSerialize::deserializeFromJson<ProductionTable>(
      R"({"settings": [{"type": "Gold", "icon": "ui/mine/gold.png", "model1": "S", "model2": "M", "model3": "L"}],
          "plunderShieldDurationInMin": [30, 60, 120], "defaultTower": "Tower"})");
  // Fills the race types and icon2, which the checks below read.
  table->OnPostLoadData(true);
  EXPECT_EQ(table->defaultTowerType, RaceType("Tower"));
  auto mine = table->find(RewardType::Gold);
  EXPECT_EQ(mine->icon2.assetname(), "gold.png");
  // The JSON sets no amounts, so the default limits 500 and 1000 apply.
  const std::pair<int, const char*> models[] = {{499, "S"}, {500, "M"}, {999, "M"}, {1000, "L"}};
  for (auto [stock, model] : models) EXPECT_EQ(mine->getModelType(stock), RaceType(model)) << stock;
  EXPECT_FALSE(table->find(RewardType::Topaz));
  EXPECT_EQ(table->calcPlunderShieldDuration(0), 1800);
  // Rank 7 is past the three entries and gets the last: 120 * 60 = 7200.
  EXPECT_EQ(table->calcPlunderShieldDuration(7), 7200);
  EXPECT_EQ(table->calcProductionSpeed(List{1, 2}), 2);
}

}  // namespace
}  // namespace KelvoBattleLib
