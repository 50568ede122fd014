#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace KelvoBattleLib {

// Cuts a text into records and these into cells, parted by commas. A cell in double quotes may hold commas and line
// breaks, and quotes that are doubled. White space in front of a cell is dropped. Any text is accepted.
class CsvParser {
 public:
  // `braces` lets a cell also stand in { }, which stay part of it. They share one mark with the quotes: whichever
  // closing sign comes first ends both.
  explicit CsvParser(std::string_view text, bool braces = false) : rest_(text), braces_(braces) {}

  // False at the end of the text. A blank line is a record without cells.
  bool parseLine(std::vector<std::string>& record);

 private:
  std::string_view rest_;  // the caller keeps the text
  bool braces_;
};

// A cell's text as the parser gives it back whole.
std::string quotedCell(std::string_view text);

}  // namespace KelvoBattleLib
