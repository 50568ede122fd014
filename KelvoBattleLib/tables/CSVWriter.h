#pragma once
#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/CsvParser.h"

namespace KelvoBattleLib {

// Writes a table as CSV text, cell by cell. Quotes the cells that wouldn't read back unchanged otherwise.
class CSVWriter final : public Cells {
 public:
  // Writes a row with all its lines. Throws if its key would be read as another kind of line, such as a comment.
  void row(const CSVTableData& row);
  void raw(std::string_view cell);  // writes the text without quoting it, for header lines
  void json(const Record& record);  // writes one cell with JSON, using single quotes for its texts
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
  bool isKeyNext_ = false;  // the next cell is the key of a multi-line row
};

// Returns the rows as a CSV text with a header line, as readRows() reads it.
template <class Rows>
std::string writeRows(const Rows& rows, std::string_view header) {
  CSVWriter writer;
  writer.raw(header);
  writer.endLine();
  for (auto& row : rows) writer.row(*row);
  return writer.text();
}

}  // namespace KelvoBattleLib
