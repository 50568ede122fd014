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
  int line() const { return line_; }             // line of the text where the last record begins, from 1
  bool isUnclosed() const { return unclosed_; }  // whether the last record ends inside a quoted cell
  bool isTrimmed() const { return trimmed_; }    // whether white space before a cell without quotes was dropped

 private:
  std::string_view rest_;  // not a copy; the caller must keep the text
  bool braces_;
  int line_ = 0, linesRead_ = 0;
  bool unclosed_ = false, trimmed_ = false;
};

// Quotes a cell's text if the parser would change it otherwise.
std::string quotedCell(std::string_view text);

}  // namespace KelvoBattleLib
