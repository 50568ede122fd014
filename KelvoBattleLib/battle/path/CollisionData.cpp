/*
 * Stores the walkable cells of a field and converts them to and from their file. Memory is ordered
 * row by row, the file column by column, so Save() and Load() have to swap the order cell by cell.
 * Sizes pass checkSize() before any memory is reserved.
 */
#include "KelvoBattleLib/battle/path/CollisionData.h"

#include <algorithm>
#include <cstring>

#include "KelvoBattleLib/battle/path/GridLine.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
namespace {

constexpr size_t headSize = 2 * sizeof(int32_t);

void checkSize(int w, int h) {
  if (w < 0 || h < 0 || w > CollisionData::MaxLength || h > CollisionData::MaxLength)
    throw Error(format("No grid can have {0} x {1} cells", w, h));
}

}  // namespace

void CollisionData::init(int w, int h) {
  checkSize(w, h);
  datas_.assign(size_t(w) * h, Movable);
  w_ = w;
  h_ = h;
}

void CollisionData::setData(int x, int y, uint8_t val) {
  if (x < 0 || x >= w_) throwOutOfRange(x, w_);
  if (y < 0 || y >= h_) throwOutOfRange(y, h_);
  datas_[size_t(y) * w_ + x] = val;
}

void CollisionData::setDataInLine(GridPos s, GridPos e, uint8_t val) {
  GridLine line(s, e);
  // Includes both ends. A cell outside the grid throws, and the cells set before it stay changed.
  for (int i = 0; i <= line.length(); ++i, line.step()) {
    setData(line.at.X, line.at.Y, val);
    if (!line.isDiagonalStep()) continue;
    for (GridPos side : {line.sideX(), line.sideY()}) setData(side.X, side.Y, val);
  }
}

std::vector<uint8_t> CollisionData::Save() const {
  std::vector<uint8_t> file(headSize + datas_.size());
  int32_t head[] = {w_, h_};
  std::memcpy(file.data(), head, headSize);
  auto* next = file.data() + headSize;
  // In a grid of 2 x 3, cell (1, 0) is byte 3 of the file's cells but byte 1 in memory.
  for (int x = 0; x < w_; ++x)
    for (int y = 0; y < h_; ++y) *next++ = getData(x, y);
  return file;
}

void CollisionData::Load(ByteView file) {
  if (file.size() < headSize) throw Error("The grid ends before its size");
  int32_t head[2];
  std::memcpy(head, file.data(), headSize);
  auto [w, h] = head;
  checkSize(w, h);
  auto cells = file.subspan(headSize);
  // Must come before init(), which discards the old grid. Extra bytes after the cells are ignored.
  if (cells.size() < size_t(w) * h) throw Error(format("The grid ends before its {0} x {1} cells", w, h));
  init(w, h);
  auto* next = cells.data();
  for (int x = 0; x < w; ++x)
    for (int y = 0; y < h; ++y) datas_[size_t(y) * w + x] = *next++;
}

bool CollisionData::IsValid() const {
  // An empty grid gives false too.
  return std::ranges::any_of(datas_, [](uint8_t cell) { return cell != Movable; });
}

bool CollisionData::Unclosed(int x, int y, std::vector<Tuple2>& history, int depth) const {
  // The branches share the history, so no cell is searched twice and the recursion ends.
  if (std::ranges::find(history, Tuple2(x, y)) != history.end()) return false;
  history.emplace_back(x, y);
  // Cells outside the grid read as 0, so the edge of the grid closes an area like an obstacle.
  if (getData(x, y) != Movable) return false;
  Tuple2 start = history.front();
  // The longer axis counts: from (5, 5), cell (8, 6) is 3 away. The start is the first entry of
  // the history, which is why it must be empty at the first call.
  if (std::max(std::abs(x - start.x), std::abs(y - start.y)) >= depth) return true;
  return Unclosed(x, y - 1, history, depth) || Unclosed(x, y + 1, history, depth) ||
         Unclosed(x - 1, y, history, depth) || Unclosed(x + 1, y, history, depth);
}

}  // namespace KelvoBattleLib
