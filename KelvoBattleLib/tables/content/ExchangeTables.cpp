/*
 * Matches items against the filters of exchange categories and converts the filter values between
 * names and numbers. In columns, the type comes before the values because it decides which enum
 * their names belong to. GetFilterId then relies on the numbers to find the id for an item.
 */
#include "KelvoBattleLib/tables/content/ExchangeTables.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(ExchangeCategoryData, ExchangeForcedTradableData)
TABLES(ExchangeCategoryTable, ExchangeForcedTradableTable)

// Reads or writes the values as names, one per cell up to the end of the line.
template <class Name>
static void syncNames(ISynchronizer& s, List<int>& values) {
  // The names are made from the current values for writing; after reading, the changed names are
  // converted back to numbers.
  auto names = values.convertAll([](int value) { return Name(value); });
  auto cells = untilEmpty(names);
  s("values", cells);
  values = names.convertAll([](Name name) { return int(name); });
}

void ExchangeCategoryFilter::sync(ISynchronizer& s) {
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  s.all("filterId, name, type", filterId, name, type);
  if (type == ExchangeCategoryFilterType::SlotType) syncNames<ItemSlotType>(s, values);
  if (type == ExchangeCategoryFilterType::KindType) syncNames<ItemKindType>(s, values);
}

bool ExchangeCategoryFilter::Filter(const ItemData& item) const {
  switch (type) {
    case ExchangeCategoryFilterType::All:
      return true;
    case ExchangeCategoryFilterType::KindType:
      return values.contains(int(item.kindType));
    case ExchangeCategoryFilterType::SlotType:
      return values.contains(int(item.slot));
    default:
      return false;
  }
}

int ExchangeCategoryTable::GetFilterId(const ItemData& item) const {
  // Filters with id 0 are passed over even if they match, and the first remaining match ends the
  // search.
  for (auto [name, category] : GetAll())
    for (auto& filter : category->filters)
      if (filter->filterId != 0 && filter->Filter(item)) return filter->filterId;
  return 0;
}

}  // namespace KelvoBattleLib
