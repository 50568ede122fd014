#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"

namespace KelvoBattleLib {

// The icon of a content in the list of opening times.
struct BattleStatusTimeData : CSVTableData {
  Text desc;  // for the authors
  Text id;    // the name of its ContentType
  TexturePath icon;
  bool isValid() const { return !id.isNone(); }  // the key isn't in the first column
  FIELDS(desc, id, icon)
};
struct BattleStatusTimeTable : DataTable<BattleStatusTimeData> {};

}  // namespace KelvoBattleLib
