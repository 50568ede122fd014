#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/TableData.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace KelvoBattleLib {

// The rules of mines. They are only read from JSON; the binary table set doesn't contain them.
struct ProductionTable : KeyValueTable {
  struct Setting : Record {
    RewardType type = RewardType::Exp;  // what the mine produces
    Text map = "Map_001";
    Text icon;
    int bigModelAmount = 1000, middleModelAmount = 500;  // minimum stock for showing the big and the middle model
    Text model1, model2, model3;                         // small, middle, big
    int frequency = 100;
    FIELDS(type, map, icon, bigModelAmount, middleModelAmount, model1, model2, model3, frequency)

    TexturePath icon2;
    RaceType modelType1, modelType2, modelType3;
    RaceType getModelType(int point) const;
  };

  List<Ref<const Setting>> settings;
  List<float> plunderShieldDurationInMin;  // by rank
  Text defaultTower;
  FIELDS()
  MEMBERS(settings, plunderShieldDurationInMin, defaultTower)

  RaceType defaultTowerType;
  void OnPostLoadData(bool fromRawFiles) override;

  Ref<const Setting> find(RewardType type) const;
  float calcPlunderShieldDuration(int rank) const;  // in seconds
  static constexpr int calcProductionMax() { return 1000; }
  static float calcProductionSpeed(const auto& workers) { return float(workers.size()); }
  static constexpr int getMaxTowerLevel() { return 10; }
  static constexpr int getMaxTowerNum() { return 2; }
  static constexpr int getMaxSlot() { return 3; }  // worker slots
};

}  // namespace KelvoBattleLib
