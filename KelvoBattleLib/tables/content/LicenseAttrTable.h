#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/ListedTable.h"

namespace KelvoBattleLib {

// An interest that players can select in their dating profile.
struct LicenseAttrData : CSVTableData {
  int id = 0;
  TexturePath icon;
  FIELDS(id, icon)
};
struct LicenseAttrTable : ListedTable<LicenseAttrData> {};

}  // namespace KelvoBattleLib
