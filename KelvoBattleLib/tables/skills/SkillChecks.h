#pragma once
#include <map>

#include "KelvoBattleLib/tables/TableChecks.h"

// Long lines of skill tables for tests, from the few cells that count.
namespace KelvoBattleLib {

using CellMap = std::map<int, std::string>;  // by number, from 1 on

inline std::string line(const CellMap& cells) {
  std::string text;
  int at = 1;
  for (auto& [number, cell] : cells) {
    text += std::string(number - at, ',') + cell;
    at = number;
  }
  return text + '\n';
}

// The cells of a row's lines as it is written.
template <class Row>
std::vector<std::vector<std::string>> cellsOf(const Ref<Row>& row) {
  std::vector<std::vector<std::string>> lines;
  auto text = writeRows(List<Ref<Row>>{row}, "").substr(1);
  CsvParser parser(text);
  for (std::vector<std::string> cells; parser.parseLine(cells);) lines.push_back(cells);
  return lines;
}

}  // namespace KelvoBattleLib
