/*
 * Checks the parser by comparing a compact rendering of the records with the expected text, and
 * checks that parsing undoes quotedCell(). The line count test drives a parser directly, since
 * parsed() shows only cells.
 */
#include "KelvoBattleLib/tables/CsvParser.h"

#include <gtest/gtest.h>

namespace KelvoBattleLib {
namespace {

// Returns the records as text, each followed by '/', with their cells in brackets.
std::string parsed(std::string_view text, bool braces = false) {
  CsvParser parser(text, braces);
  std::vector<std::string> record;
  std::string result;
  while (parser.parseLine(record)) {
    for (auto& cell : record) result += '[' + cell + ']';
    // Added even for a record without cells, which tells a blank line, "/", from the end of the
    // text, "".
    result += '/';
  }
  return result;
}

TEST(CsvParser, SplitsRecordsAndCells) {
  struct {
    std::string_view text, records;
  } cases[] = {
      {"", ""},
      {"a,b", "[a][b]/"},
      {"a,\n", "[a][]/"},
      {",\n", "[][]/"},
      {"\n", "/"},
      {"   \n", "/"},
      {"\"\"\n", "/"},
      {"\"\",x\n", "[][x]/"},
      {"  a , b\n", "[a ][b]/"},
      {"\u3000a,\u00a0\u2003b\n", "[a][b]/"},
      {"\"a,b\",c\n", "[a,b][c]/"},
      {"\"say \"\"hi\"\"\"\n", "[say \"hi\"]/"},
      {"\"ab\"cd,e\n", "[abcd][e]/"},
      {"ab\"c,d\n", "[ab\"c][d]/"},
      {"\"line1\r\nline2\",x\n", "[line1\r\nline2][x]/"},
      {"\"open,x", "[open,x]/"},
      {"a\rb\n", "[a\rb]/"},
      {"x\r\n\r\ny", "[x]//[y]/"},
      {"{a,b}\n", "[{a][b}]/"},
  };
  for (auto& [text, records] : cases) EXPECT_EQ(parsed(text), records) << text;
}

TEST(CsvParser, CountsLinesWithinCells) {
  CsvParser parser("a\n\"b\nc\"\nd\n");
  std::vector<std::string> record;
  for (int line : {1, 2, 4}) {
    parser.parseLine(record);
    EXPECT_EQ(parser.line(), line);
  }
}

TEST(CsvParser, BracesAndQuotesShareOneState) {
  EXPECT_EQ(parsed("{a,b\nc},d\n", true), "[{a,b\nc}][d]/");
  // The } ends the quoted state, so the later quote is plain text and stays in the cell.
  EXPECT_EQ(parsed("\"a}b\",c\n", true), "[a}b\"][c]/");
  // Here the quote ends the state that { opened, and is dropped.
  EXPECT_EQ(parsed("{a\"b},c\n", true), "[{ab}][c]/");
}

TEST(CsvParser, RoundTripsQuotedCells) {
  // The appended ",x" would be swallowed if a quote were left open.
  for (std::string text :
       {"plain text", "a,b", "\"", "say \"hi\"", "two\nlines", "\r", " led by a space", "\u3000wide"})
    EXPECT_EQ(parsed(quotedCell(text) + ",x"), '[' + text + "][x]/");
  EXPECT_EQ(quotedCell("plain \"text\""), "\"plain \"\"text\"\"\"");
  EXPECT_EQ(quotedCell("plain text "), "plain text ");
}

}  // namespace
}  // namespace KelvoBattleLib
