#pragma once
#include <gtest/gtest.h>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/CSVTable.h"
#include "KelvoBattleLib/tables/CSVWriter.h"
#include "KelvoBattleLib/tables/Data.h"

// Tables for tests, from lines of CSV instead of files.
namespace KelvoBattleLib {

template <class Row>
List<Ref<Row>> readLines(std::string_view csv) {
  return readRows<Row>(csv, "", [](auto& e) { ADD_FAILURE() << toText(e); }, {.headers = false});
}

// The table as it comes out of its stored form. On the way there its rows have to read as `written`, and that as
// itself.
template <class Table>
Ref<Table> loadTable(std::string_view csv, const std::string& written) {
  auto table = make<Table>();
  for (auto text : {csv, std::string_view(written)}) {
    auto rows = readLines<typename Table::RowType>(text);
    EXPECT_EQ(writeRows(rows, ""), '\n' + written);
    if (table->Count() == 0)
      for (auto& row : rows) table->Add(row);
  }
  table->OnPostLoadData(true);
  auto bytes = toBytes(*table);
  auto stored = make<Table>();
  fromBytes(bytes, *stored);
  stored->OnPostLoadData(false);
  EXPECT_EQ(toBytes(*stored), bytes);
  return stored;
}

// Design data that a test sets up for itself.
class WithTables : public testing::Test {
 protected:
  WithTables() { Data::use(set_); }
  ~WithTables() override { Data::use(nullptr); }

  // The one of its type; it begins empty.
  template <class Table>
  Ref<Table> table() {
    auto& place = set_->tables[DataSet::positionOf<Table>()];
    if (!place) place = make<Table>();
    return Ref<ITableBase>(place).as<Table>();
  }
  // As if it were loaded now.
  template <class Table>
  Ref<Table> put(Ref<Table> table) {
    set_->tables[DataSet::positionOf<Table>()] = table;
    Data::use(set_);
    table->OnPostLoadData(true);
    return table;
  }
  template <class Table>
  Ref<Table> put(std::string_view csv) {
    auto table = make<Table>();
    for (auto& row : readLines<typename Table::RowType>(csv)) table->Add(row);
    return put(table);
  }

 private:
  Ref<DataSet> set_ = make<DataSet>();
};

}  // namespace KelvoBattleLib
