#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/ListedTable.h"

namespace KelvoBattleLib {

// A job of gathering or crafting.
struct JobData : CSVTableData {
  JobType type{};
  TexturePath icon;
  Text reqPointType;  // which of the settings' lists tells what its levels cost
  JobType GetId() const { return type; }
  FIELDS(type, icon, reqPointType)
};
struct JobTable : ListedTable<JobData> {};

}  // namespace KelvoBattleLib
