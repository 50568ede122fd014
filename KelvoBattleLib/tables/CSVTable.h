#pragma once
#include <exception>
#include <functional>

#include "KelvoBattleLib/tables/TableData.h"

namespace KelvoBattleLib {

// A row that can't be read.
struct TableException {
  std::string_view tableName;  // of the row's type
  std::string path;
  std::string position;  // "SkillData 4,C": the record in the text, the header included, and its column
  std::string value;     // of that cell
  std::exception_ptr e;
};
std::string toText(const TableException& failure);

struct CSVOptions {
  bool headers = true;  // the first line is none of the rows
  bool braces = false;  // see CsvParser
  // To find every fault of a table: goes on after a bad row, and takes no word for a flag, date, vector or name that is
  // none.
  bool thorough = false;
};

namespace detail {
struct RowType {
  std::string_view name;
  bool multiLine;
  Ref<CSVTableData> (*make)();
  bool keyFirst;  // a new row's key in the first column makes the rest unwanted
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

// Hands over the rows of a table's text. Reading ends with the first bad row, which `onException` hears of; the rows
// before it count, and of a multi-line row also the part that was read. What `add` throws is a fault of the row's key.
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
