#pragma once
#include <gtest/gtest.h>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/CSVTable.h"
#include "KelvoBattleLib/tables/CSVWriter.h"
#include "KelvoBattleLib/tables/Data.h"

// Reads rows for a test from lines of CSV instead of a file.
namespace KelvoBattleLib {

template <class Row>
List<Ref<Row>> readLines(std::string_view csv) {
  return readRows<Row>(csv, "", [](auto& e) { ADD_FAILURE() << toText(e); }, {.headers = false});
}

// Returns the table after a binary round trip. Checks that its rows are written back as `written`, and that `written`
// stays the same.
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

// A fixture with design data that consists of the tables added by the test. This fixture and those derived from it can
// also be members of another one: WithTables tables;
class WithTables : public testing::Test {
 public:
  WithTables() { Data::use(set_); }
  ~WithTables() override { Data::use(nullptr); }
  void TestBody() override {}

  // Returns the table of this type, which is empty at first.
  template <class Table>
  Ref<Table> table() {
    auto& place = set_->tables[DataSet::positionOf<Table>()];
    if (!place) place = make<Table>();
    return Ref<ITableBase>(place).as<Table>();
  }
  // Replaces a table, and completes it as if it had just been loaded.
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
