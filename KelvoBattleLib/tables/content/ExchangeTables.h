#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// Item types that players may trade in spite of an item's NoTrade flag.
struct ExchangeForcedTradableData : CSVTableData {
  ItemType id{};
  FIELDS(named("name", id))
};
struct ExchangeForcedTradableTable : DataTable<ExchangeForcedTradableData> {
  bool IsForcedTradable(ItemType type) const { return ContainsKey(type); }
};

}  // namespace KelvoBattleLib
