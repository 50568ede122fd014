#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/ListedTable.h"

namespace KelvoBattleLib {

// Something that a character can like, for its dating profile.
struct LicenseAttrData : CSVTableData {
  int id = 0;
  TexturePath icon;
  FIELDS(id, icon)
};
struct LicenseAttrTable : ListedTable<LicenseAttrData> {};

}  // namespace KelvoBattleLib
