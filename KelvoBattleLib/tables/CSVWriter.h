#pragma once
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/CsvParser.h"

namespace KelvoBattleLib {

// Builds the text of a table, cell after cell. Cells that wouldn't read back whole are quoted.
class CSVWriter final : public Cells {
 public:
  // With all its lines. Throws for one that couldn't be read again, since its key stands for another kind of line.
  void row(const CSVTableData& row);
  void raw(std::string_view cell);  // as it stands, for header lines
  void json(const Record& record);  // its texts in single quotes
  void endLine();
  const std::string& text() const { return text_; }

  bool reading() const override { return false; }
  bool nextLine() override;
  bool atLineEnd() const override { return true; }
  bool nextIsEmpty() const override { return true; }
  std::string position() const override { return {}; }

 private:
  std::string_view take() override { return {}; }
  void put(std::string_view text) override;

  std::string text_;
  bool lineBegins_ = true;
  bool keyComes_ = false;  // of a row of several lines
};

// The rows as a table that readRows takes again, behind a header line.
template <class Rows>
std::string writeRows(const Rows& rows, std::string_view header) {
  CSVWriter writer;
  writer.raw(header);
  writer.endLine();
  for (auto& row : rows) writer.row(*row);
  return writer.text();
}

}  // namespace KelvoBattleLib
