#include "KelvoBattleLib/tables/items/ItemTypes.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {
namespace {

constexpr std::string_view catalogueFile = "ItemType.csv";

struct ItemTypeName : CSVTableData {
  Text id;
  int number = 0;
  FIELDS(id, number)
};
RECORDS(ItemTypeName)

}  // namespace

void readItemTypes(std::string_view csv) {
  std::vector<EnumNames::Entry> names;
  for (auto& row : readRows<ItemTypeName>(csv, catalogueFile, detail::logRowFailure))
    names.push_back({row->id.str(), row->number});
  enumCatalogue<ItemType>().add(std::move(names));
}

void loadItemTypes() {
  try {
    readItemTypes(Data::providers().text(tableBundle, catalogueFile));
  } catch (...) {
    Logger::error(messageOf(std::current_exception()));
  }
}

}  // namespace KelvoBattleLib
