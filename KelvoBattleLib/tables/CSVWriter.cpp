#include "KelvoBattleLib/tables/CSVWriter.h"

#include <algorithm>

#include "TovakCoreLib/util/Json.h"

namespace KelvoBattleLib {

void CSVWriter::row(const CSVTableData& row) {
  auto length = text_.size();
  isKeyNext_ = dynamic_cast<const CSVTableDataMultiLine*>(&row);
  try {
    const_cast<CSVTableData&>(row).sync(*this);  // writing doesn't change the row
  } catch (...) {
    text_.resize(length);
    lineBegins_ = true;
    throw;
  }
  endLine();
}

void CSVWriter::put(std::string_view text) {
  if (std::exchange(isKeyNext_, false) && (text.empty() || text == "0" || text.starts_with('#')))
    throw Error("a multi-line row can't have the key '" + std::string(text) + "'");
  raw(quotedCell(text));
}

void CSVWriter::raw(std::string_view cell) {
  if (!lineBegins_) text_ += ',';
  lineBegins_ = false;
  text_ += cell;
}

void CSVWriter::json(const Record& record) {
  auto json = toJson(record, {.ignoreNull = true, .ignoreDefault = true});
  std::replace(json.begin(), json.end(), '"', '\'');
  raw('"' + json + '"');
}

void CSVWriter::endLine() {
  text_ += '\n';
  lineBegins_ = true;
}

bool CSVWriter::nextLine() {
  endLine();
  raw({});
  return true;
}

}  // namespace KelvoBattleLib
