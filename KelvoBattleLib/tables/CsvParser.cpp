/*
 * Splits CSV text into cells in one forward pass, and quotes cells for the way back. parseLine()
 * consumes rest_ from the front, and `quoted` decides whether a comma or line break ends something
 * or is content. `quoted` starts afresh with each call, while rest_ and linesRead_ carry over.
 * quotedCell() uses the parser's own whiteSpace(), so both agree on what would be dropped.
 */
#include "KelvoBattleLib/tables/CsvParser.h"

#include <algorithm>
#include <cstdint>

namespace KelvoBattleLib {
namespace {

// Returns the length of the white-space character at the start of the text, or 0 if there is none.
size_t whiteSpace(std::string_view text) {
  auto first = text.empty() ? 'x' : text[0];
  if (first == ' ' || (first >= '\t' && first <= '\r')) return 1;
  // The cast matters where char is signed: the bytes of multi-byte characters would be negative
  // and pass for ASCII.
  if (uint8_t(first) < 0x80) return 0;
  for (std::string_view space :
       {"\u0085", "\u00a0", "\u1680", "\u2000", "\u2001", "\u2002", "\u2003", "\u2004", "\u2005", "\u2006", "\u2007",
        "\u2008", "\u2009", "\u200a", "\u2028", "\u2029", "\u202f", "\u205f", "\u3000"})
    if (text.starts_with(space)) return space.size();
  return 0;
}

}  // namespace

bool CsvParser::parseLine(std::vector<std::string>& record) {
  record.clear();
  line_ = linesRead_ + 1;
  std::string cell;
  bool quoted = false, indented = false;
  trimmed_ = false;
  auto endCell = [&] {
    record.push_back(std::move(cell));
    cell.clear();
    indented = false;
  };
  auto endRecord = [&] {
    // A line without content adds no cell, but after a comma the empty last cell counts: "a,"
    // gives two.
    if (!record.empty() || !cell.empty()) endCell();
  };
  while (!rest_.empty()) {
    char c = rest_[0];
    size_t length = rest_.starts_with("\r\n") ? 2 : 1;
    if (c == '\n' || length == 2) {
      ++linesRead_;
      if (quoted) cell += rest_.substr(0, length);
      rest_.remove_prefix(length);
      if (quoted) continue;
      endRecord();
      return true;
    }
    if (cell.empty() && !quoted) {
      if (c == '"') {
        quoted = true;
      } else if (c == '{' && braces_) {
        quoted = true;
        cell += c;
      } else if (c == ',') {
        endCell();
      } else if (auto space = whiteSpace(rest_)) {
        length = space;
        indented = true;
      } else {
        cell += c;
        trimmed_ |= indented;
      }
    } else if (c == ',' && !quoted) {
      endCell();
    } else if (c == '"' && quoted) {
      if (rest_.starts_with("\"\"")) {
        cell += c;
        length = 2;
      } else {
        quoted = false;
      }
    } else {
      if (c == '}' && braces_) quoted = false;
      // Searching from 1 takes at least one character even if it is a stop character itself, like
      // the quote in ab"c; otherwise the loop would not advance.
      length = std::min(rest_.find_first_of(",\"}\r\n", 1), rest_.size());
      cell += rest_.substr(0, length);
    }
    rest_.remove_prefix(length);
  }
  endRecord();
  unclosed_ = quoted;
  return !record.empty();
}

std::string quotedCell(std::string_view text) {
  if (text.find_first_of(",\"\r\n") == text.npos && !whiteSpace(text)) return std::string(text);
  std::string quoted = "\"";
  for (char c : text) quoted.append(c == '"' ? 2 : 1, c);
  return quoted + '"';
}

}  // namespace KelvoBattleLib
