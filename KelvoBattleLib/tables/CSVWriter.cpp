#include "KelvoBattleLib/tables/CSVWriter.h"

#include <algorithm>

#include "TovakCoreLib/util/JsonForms.h"

namespace KelvoBattleLib {

void CSVWriter::row(const CSVTableData& row) {
  const_cast<CSVTableData&>(row).sync(*this);  // writing leaves a row as it is
  endLine();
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
