#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"

namespace KelvoBattleLib {

// The icon of a game content in the list of opening times.
struct BattleStatusTimeData : CSVTableData {
  Text desc;  // note for authors, never shown
  Text id;    // name of a ContentType
  TexturePath icon;
  bool isValid() const { return !id.isAbsent(); }  // needed since the key isn't in the first column
  FIELDS(desc, id, icon)
};
struct BattleStatusTimeTable : DataTable<BattleStatusTimeData> {};

}  // namespace KelvoBattleLib
