#pragma once
#include "KelvoBattleLib/tables/Columns.h"

namespace KelvoBattleLib {

// A row of a design table, filled from one line of a CSV text and stored in the binary table set:
//
//   struct SlotAddProbData : CSVTableData {
//     int id = 0;
//     List<float> probs;
//     int costGold = 0;
//     FIELDS(id, probs, costGold)
//     COLUMNS(id, exactly<5>(probs), costGold)  // only where the columns aren't the fields
//   };
//
// Its key is the member `id`, or what its GetId() answers, and stands in the first column. A line whose key is that of
// a new row adds no row. Rows with another rule have a `bool isValid() const`, asked after all cells are read.
struct CSVTableData : Record {
  virtual void afterColumns() {}                    // the line was read: for members that follow from its cells
  virtual bool checkError() const { return true; }  // false when the values don't go together
};

// A row that goes on in the lines below: those whose first cell is empty or 0. Blank lines and lines that begin with #
// don't count. See the words lines, numberedLines and withFirst, or Cells::nextLine.
struct CSVTableDataMultiLine : CSVTableData {};

template <class T>
auto keyOf(const T& row) {
  if constexpr (requires { row.GetId(); })
    return row.GetId();
  else
    return row.id;
}

// A record of a design table, for the steps that read and finish it. To all others it is constant.
template <class P>
auto& edit(const P& record) {
  return const_cast<std::remove_cvref_t<decltype(*record)>&>(*record);
}

// Whether a key stands for no row, so that nobody needs to look it up. An empty text is a key, and so is 0.
template <class K>
bool isKeyNull(const K& key) {
  if constexpr (requires { key.isNone(); })
    return key.isNone();
  else
    return false;
}

// Base of all design tables, those of rows and those of single values.
struct ITableBase : Record {
  std::string_view name;  // of a stored one
  bool broken = false;    // a part of its raw files couldn't be read; such a table is never stored

  virtual void OnPostLoadData(bool /*fromRawFiles*/) {}
  virtual bool CheckTableError() { return true; }
};

// A table that is one record instead of rows: settings and rules, read from a JSON text by name.
struct KeyValueTable : ITableBase {};

}  // namespace KelvoBattleLib
