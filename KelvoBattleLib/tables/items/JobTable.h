#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/ListedTable.h"

namespace KelvoBattleLib {

// A gathering or crafting job.
struct JobData : CSVTableData {
  JobType type{};
  TexturePath icon;
  Text reqPointType;  // which list of SettingsTable has the cost of its levels: "job" or "jobassist"
  JobType GetId() const { return type; }
  FIELDS(type, icon, reqPointType)
};
struct JobTable : ListedTable<JobData> {};

}  // namespace KelvoBattleLib
