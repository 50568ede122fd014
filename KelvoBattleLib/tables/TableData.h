#pragma once
#include "KelvoBattleLib/tables/Columns.h"

namespace KelvoBattleLib {

// A row of a design table, read from one line of a CSV text and stored in the binary table set:
//
//   struct SlotAddProbData : CSVTableData {
//     int id = 0;
//     List<float> probs;
//     int costGold = 0;
//     FIELDS(id, probs, costGold)
//     COLUMNS(id, exactly<5>(probs), costGold)  // only where the columns aren't the fields
//   };
//
// The key is the member `id` or the result of GetId(), and must be the first column. Lines with the key of a
// default-constructed row are skipped. Define `bool isValid() const` to use another rule; it is called after all cells
// are read.
struct CSVTableData : Record {
  virtual void afterColumns() {}                    // called after the cells are read, to compute other members
  virtual bool checkError() const { return true; }  // returns false if the values are inconsistent
};

// A row of several lines. Lines whose first cell is empty or 0 continue the row above. Blank lines and lines that begin
// with # are skipped. See lines(), numberedLines() and withFirst() in Columns.h, or Cells::nextLine().
struct CSVTableDataMultiLine : CSVTableData {};

template <class T>
auto keyOf(const T& row) {
  if constexpr (requires { row.GetId(); })
    return row.GetId();
  else
    return row.id;
}

// Makes a record of a design table mutable. Only for code that reads or completes the table; all other code treats
// records as constant.
template <class P>
auto& asMutable(const P& record) {
  return const_cast<std::remove_cvref_t<decltype(*record)>&>(*record);
}

// Returns whether the key is null, so that it can't have a row. An empty text and 0 are valid keys.
template <class K>
bool isKeyNull(const K& key) {
  if constexpr (requires { key.isAbsent(); })
    return key.isAbsent();
  else
    return false;
}

// Base of all design tables, whether they have rows or single values.
struct ITableBase : Record {
  std::string_view name;  // set when the table is loaded from its binary form
  bool broken = false;    // part of the raw files couldn't be read; such a table can't be stored

  virtual void OnPostLoadData(bool /*fromRawFiles*/) {}
  virtual bool CheckTableError() { return true; }
};

// A table with a single record of settings or rules instead of rows, read from a JSON file by member name.
struct KeyValueTable : ITableBase {};

}  // namespace KelvoBattleLib
