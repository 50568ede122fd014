#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

// Categories of the exchange, and what may be traded there in spite of its flags.
namespace KelvoBattleLib {

struct ItemData;

// Property of an item by which a filter chooses.
ENUM(ExchangeCategoryFilterType, None, All, KindType, SlotType);

struct ExchangeCategoryFilter : Record {
  int filterId = 0;  // under which items are listed; 0 for one that only searches
  Text name;
  ExchangeCategoryFilterType type{};
  List<int> values = empty;  // item kinds or slots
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
  int GetFilterId(const ItemData& item) const;  // of the first filter that takes it, or 0
};

// Item types that players may trade in spite of an item's NoTrade flag.
struct ExchangeForcedTradableData : CSVTableData {
  ItemType id{};
  FIELDS(named("name", id))
};
struct ExchangeForcedTradableTable : DataTable<ExchangeForcedTradableData> {
  bool IsForcedTradable(ItemType type) const { return ContainsKey(type); }
};

}  // namespace KelvoBattleLib
