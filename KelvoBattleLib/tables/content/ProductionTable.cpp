/*
 * Turns the texts of the mine rules into textures and race types after loading, and answers
 * lookups by product, stock and rank.
 */
#include "KelvoBattleLib/tables/content/ProductionTable.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(ProductionTable, ProductionTable::Setting)

RaceType ProductionTable::Setting::getModelType(int point) const {
  // The bigger limit goes first, since a stock of 1000 passes both default limits.
  if (point >= bigModelAmount) return modelType3;
  return point >= middleModelAmount ? modelType2 : modelType1;
}

// getModelType returns fields that are filled here, so this has to run first. The rows are const
// references, hence asMutable.
void ProductionTable::OnPostLoadData(bool) {
  for (auto& row : settings) {
    auto& setting = asMutable(row);
    setting.icon2 = TexturePath(setting.icon);
    setting.modelType1 = RaceType(setting.model1);
    setting.modelType2 = RaceType(setting.model2);
    setting.modelType3 = RaceType(setting.model3);
  }
  defaultTowerType = RaceType(defaultTower);
}

Ref<const ProductionTable::Setting> ProductionTable::find(RewardType type) const {
  return settings.getIf([&](auto& setting) { return setting->type == type; });
}

float ProductionTable::calcPlunderShieldDuration(int rank) const {
  return plunderShieldDurationInMin.getClamped(rank) * 60;
}

}  // namespace KelvoBattleLib
