#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace KelvoBattleLib {

// Splits a text into records, and these into cells separated by commas. A cell in double quotes may contain commas,
// line breaks and doubled quotes. White space before a cell is dropped. Accepts any text.
class CsvParser {
 public:
  // With `braces`, a cell may also be enclosed in { }, which stay part of it. Quotes and braces share one state, so the
  // first closing character of either kind ends both.
  explicit CsvParser(std::string_view text, bool braces = false) : rest_(text), braces_(braces) {}

  // Returns false at the end of the text. A blank line is a record without cells.
  bool parseLine(std::vector<std::string>& record);

 private:
  std::string_view rest_;  // not a copy; the caller must keep the text
  bool braces_;
};

// Quotes a cell's text if the parser would change it otherwise.
std::string quotedCell(std::string_view text);

}  // namespace KelvoBattleLib
