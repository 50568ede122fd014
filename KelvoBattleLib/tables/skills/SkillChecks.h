#pragma once
#include <map>

#include "KelvoBattleLib/tables/TableChecks.h"

// Creates the long lines of skill tables for tests, from only those cells that matter.
namespace KelvoBattleLib {

using CellMap = std::map<int, std::string>;  // by cell number, from 1

inline std::string line(const CellMap& cells) {
  std::string text;
  int at = 1;
  for (auto& [number, cell] : cells) {
    text += std::string(number - at, ',') + cell;
    at = number;
  }
  return text + '\n';
}

// Returns the cells of all lines that are written for the row.
template <class Row>
std::vector<std::vector<std::string>> cellsOf(const Ref<Row>& row) {
  std::vector<std::vector<std::string>> lines;
  auto text = writeRows(List<Ref<Row>>{row}, "").substr(1);
  CsvParser parser(text);
  for (std::vector<std::string> cells; parser.parseLine(cells);) lines.push_back(cells);
  return lines;
}

}  // namespace KelvoBattleLib
