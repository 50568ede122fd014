#pragma once
#include <exception>
#include <functional>

#include "KelvoBattleLib/tables/TableData.h"

namespace KelvoBattleLib {

// Describes an error in a row.
struct TableException {
  std::string_view tableName;  // name of the row type
  std::string path;
  std::string position;  // "SkillData 4,C": number of the record, counting the header, and its column
  std::string value;     // text of that cell
  std::exception_ptr e;
  int line = 0;        // in the text, from 1
  std::string column;  // "E (category)": letter of the column, and its name if there is a header
};
std::string toText(const TableException& failure);
// Returns a description for authors: "StoreTable.csv:5: column E (category) is 'Toy': ..."
std::string describe(const TableException& failure);

struct CSVOptions {
  bool headers = true;  // the first line is a header
  bool braces = false;  // see CsvParser
  // Reports all errors of a table: continues after a bad row, and rejects invalid flags, dates, vectors and names that
  // are otherwise ignored.
  bool strict = false;
};

namespace detail {
struct RowType {
  std::string_view name;
  bool multiLine;
  Ref<CSVTableData> (*make)();
  bool keyFirst;  // skips a line as soon as its first column has the key of a default-constructed row
  bool (*isValid)(const CSVTableData&);
};
using OnTableException = std::function<void(const TableException&)>;
void readRows(std::string_view csv, std::string_view path, const RowType& type, const CSVOptions& options,
              const OnTableException& onException, const std::function<void(CSVTableData*)>& add);

template <class T>
constexpr bool hasOwnRule = requires(const T& row) { row.isValid(); };

template <class T>
bool isValid(const CSVTableData& data) {
  auto& row = static_cast<const T&>(data);
  if constexpr (hasOwnRule<T>) {
    return row.isValid();
  } else {
    static const auto none = keyOf(T());
    return !(keyOf(row) == none);
  }
}
}  // namespace detail

// Calls `add` for each row of a CSV text. Stops at the first bad row and passes the error to `onException`. If the bad
// row has several lines, the part before the error is still added. An exception from `add` is reported as an error of
// the row's key.
template <class T, class Add>
void eachRow(std::string_view csv, std::string_view path, const detail::OnTableException& onException,
             const CSVOptions& options, Add add) {
  static constexpr detail::RowType type{typeName<T>(), std::is_base_of_v<CSVTableDataMultiLine, T>,
                                        []() -> Ref<CSVTableData> { return make<T>(); }, !detail::hasOwnRule<T>,
                                        detail::isValid<T>};
  detail::readRows(csv, path, type, options, onException,
                   [&](CSVTableData* row) { add(Ref<T>(static_cast<T*>(row))); });
}

template <class T>
List<Ref<T>> readRows(std::string_view csv, std::string_view path, const detail::OnTableException& onException,
                      const CSVOptions& options = {}) {
  List<Ref<T>> rows = empty;
  eachRow<T>(csv, path, onException, options, [&](auto row) { rows.add(row); });
  return rows;
}

}  // namespace KelvoBattleLib
