#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/content/AchievementTypes.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// A resource on a field that players can gather.
struct ResourceData : CSVTableData {
  ENUM(ResourceType, none = -1, harvest, search, mine, fishing);

  Text id;
  ResourcePath model, activeEff;
  TexturePath icon;
  float regenDelayMin = 0, regenDelayMax = 0;
  Text reward = "";
  float harvestTime = 3;
  ResourceType type = ResourceType::harvest;
  JobType job{};
  int level = 1;
  int exp = 1;
  FIELDS(id, model, activeEff, icon, regenDelayMin, regenDelayMax, reward, harvestTime, type, job, level, exp)

  // The achievement tasks that count gathering this resource: one for any grade, and one for a certain grade.
  AchievementTaskType getAchievementTask() const;
  AchievementTaskType getAchievementTaskWithLevel() const;
};
struct ResourceTable : DataTable<ResourceData> {};

}  // namespace KelvoBattleLib
