#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Categories of the exchange, and items that can be traded there despite their flags.
namespace KelvoBattleLib {

struct ItemData;

// The property of an item that a filter checks.
ENUM(ExchangeCategoryFilterType, None, All, KindType, SlotType);

struct ExchangeCategoryFilter : Record {
  int filterId = 0;  // id under which items are listed; 0 if the filter is only used for searches
  Text name;
  ExchangeCategoryFilterType type{};
  List<int> values = empty;  // values of ItemKindType or ItemSlotType
  bool isNull() const { return type == ExchangeCategoryFilterType::None; }
  FIELDS(filterId, name, type, values)

  bool Filter(const ItemData& item) const;
};

struct ExchangeCategoryData : CSVTableDataMultiLine {
  Text name;
  List<Ref<const ExchangeCategoryFilter>> filters = empty;
  Text GetId() const { return name; }
  FIELDS(name, filters)
  COLUMNS(name, lines(filters))
};
struct ExchangeCategoryTable : DataTable<ExchangeCategoryData> {
  int GetFilterId(const ItemData& item) const;  // id of the first filter that matches, or 0
};

// Item types that players may trade despite the NoTrade flag of an item.
struct ExchangeForcedTradableData : CSVTableData {
  ItemType id{};
  FIELDS(named("name", id))
};
struct ExchangeForcedTradableTable : DataTable<ExchangeForcedTradableData> {
  bool IsForcedTradable(ItemType type) const { return ContainsKey(type); }
};

}  // namespace KelvoBattleLib
