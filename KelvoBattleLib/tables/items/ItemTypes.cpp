/*
 * Fills the catalogue of item names from CSV text. Rows are checked one by one and collected, and
 * the catalogue receives them together after the last row. Strict mode also compares each row with
 * the known names and with the rows before it.
 */
#include "KelvoBattleLib/tables/items/ItemTypes.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {
namespace {

struct ItemTypeName : CSVTableData {
  Text id;
  int number = 0;
  FIELDS(id, number)
  void afterColumns() override {
    // The number 0 is reserved for None, so a row whose number is still the default is refused.
    if (number == 0 && id != "None") throw Error("the item has no number");
  }
};
RECORDS(ItemTypeName)

}  // namespace

std::string_view declarationOf(ItemType) { return itemNames; }

void readItemTypes(std::string_view csv, bool strict) {
  std::vector<EnumNames::Entry> names;
  auto add = [&](const Ref<ItemTypeName>& row) {
    int32_t known = row->number;
    // find() replaces known with the number of a name that already exists. A name known as 5 but
    // listed as 7 is refused.
    if (strict && enumNames<ItemType>().find(row->id, true, known) && known != row->number)
      throw Error(format("the item already has the number {0}", known));
    if (strict && std::ranges::find(names, row->id, &EnumNames::Entry::name) != names.end())
      throw Error("the item is repeated");
    if (auto other = std::ranges::find(names, row->number, &EnumNames::Entry::value); strict && other != names.end())
      throw Error(format("{0} already has the number {1}", other->name, row->number));
    names.push_back({row->id.str(), row->number});
  };
  auto onFailure = [&](const TableException& failure) { detail::logRowFailure(failure, strict); };
  eachRow<ItemTypeName>(csv, itemTypeFile, onFailure, {.strict = strict}, add);
  enumCatalogue<ItemType>().add(std::move(names));
}

void loadItemTypes(bool strict) {
  // Failures end in the log, so the caller isn't told that names are missing.
  try {
    readItemTypes(Data::providers().text(tableBundle, itemTypeFile), strict);
  } catch (...) {
    Logger::error(messageOf(std::current_exception()));
  }
}

}  // namespace KelvoBattleLib
