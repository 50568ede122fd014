/*
 * Computes for each cell and direction how far a path search can jump, and holds a table of the
 * directions to try after each jump. Straight distances come first, from scans along rows and
 * columns; the diagonal ones build on them, and the mask of blocked directions is derived last
 * from the zero distances. A saved map leaves out walls and blocked directions, so reading it back
 * needs a grid with the same walls. If loading throws, computing overwrites every cell, including
 * those that the failed load had already filled.
 */
#include "KelvoBattleLib/battle/path/PrecomputeMap.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {
namespace {

// The first row sets the width: a shorter row throws, and the surplus of a longer one is ignored.
// Without rows, init() is not called, since there is no rows[0] to measure.
Ref<const CollisionData> gridOf(std::span<const std::string_view> rows) {
  auto grid = make<CollisionData>();
  if (rows.empty()) return grid;
  int width = int(rows[0].size());
  grid->init(width, int(rows.size()));
  for (int y = 0; y < grid->h(); ++y) {
    if (int(rows[y].size()) < width) throwOutOfRange(long(rows[y].size()), width);
    for (int x = 0; x < width; ++x)
      if (rows[y][x] != '0') grid->setData(x, y, CollisionData::Blocked);
  }
  return grid;
}

}  // namespace

// map_ is sized through the member grid_, because the parameter has been moved from by then. So
// grid_ must stay declared before map_. All distances are 0 until CalculateMap() or LoadMap()
// fills them.
PrecomputeMap::PrecomputeMap(Ref<const CollisionData> grid)
    : grid_(std::move(grid)), map_(size_t(grid_->w()) * grid_->h()) {}

PrecomputeMap::PrecomputeMap(std::span<const std::string_view> rows) : PrecomputeMap(gridOf(rows)) {}

// Meant for straight directions, where swapping the two steps gives the perpendicular. Moving
// right into row 5, column 5, the sides are rows 6 and 4. The cell is a jump point if 6,5 is free
// while 6,4 is a wall, or the same holds in row 4, provided that 5,4 is free.
bool PrecomputeMap::IsJumpPoint(int r, int c, int rowDir, int colDir) const {
  auto opens = [&](int rowSide, int colSide) {
    return IsEmpty(r + rowSide, c + colSide) && IsWall(r + rowSide - rowDir, c + colSide - colDir);
  };
  return IsEmpty(r - rowDir, c - colDir) && (opens(colDir, rowDir) || opens(-colDir, -rowDir));
}

// Walks from the border against the direction, so that all cells ahead of a cell are scanned before it.
void PrecomputeMap::scanStraight(Dir::Value dir, int r, int c) {
  int rowStep = Dir::rowStep[dir], colStep = Dir::colStep[dir];
  // Starts at -1 so that the first free cell at the border or behind a wall gets 0, which means
  // blocked. Four free cells without a jump point get 0, -1, -2, -3 in scan order.
  int count = -1;
  bool seen = false;
  for (; r >= 0 && c >= 0 && r < height() && c < width(); r -= rowStep, c -= colStep) {
    auto& distance = cell(r, c).jumpDistance[dir];
    if (IsWall(r, c)) {
      distance = 0;
      count = -1;
      seen = false;
      continue;
    }
    ++count;
    distance = int16_t(seen ? count : -count);
    // Tested after the distance is stored, so a jump point itself holds the distance to whatever
    // lies beyond it. The next cells scanned then get 1, 2 and so on.
    if (IsJumpPoint(r, c, rowStep, colStep)) {
      count = 0;
      seen = true;
    }
  }
}

// Extends the result of the diagonal neighbour by one step, so that neighbour must be computed
// already. A neighbour with 3 gives 4, one with -2 gives -3, and a blocked one with 0 gives -1.
int PrecomputeMap::diagonalDistance(Dir::Value dir, int r, int c) const {
  int nextRow = r + Dir::rowStep[dir], nextCol = c + Dir::colStep[dir];
  // A diagonal step needs both cells beside it free, so paths don't cut corners. This must also
  // reject cells outside the grid, because at() doesn't check its range.
  if (IsWall(r, c) || IsWall(nextRow, c) || IsWall(r, nextCol) || IsWall(nextRow, nextCol)) return 0;
  auto& next = at(nextRow, nextCol);
  // A positive straight distance means that a jump point lies on that row or column, so the search
  // has to stop at the neighbour and branch off there.
  if (next.GetDistance(Dir::turned(dir, -1)) > 0 || next.GetDistance(Dir::turned(dir, 1)) > 0) return 1;
  int further = next.GetDistance(dir);
  return further > 0 ? further + 1 : further - 1;
}

void PrecomputeMap::CalculateMap() {
  int lastRow = height() - 1, lastCol = width() - 1;
  for (int r = 0; r <= lastRow; ++r) {
    scanStraight(Dir::Left, r, 0);
    scanStraight(Dir::Right, r, lastCol);
  }
  for (int c = 0; c <= lastCol; ++c) {
    scanStraight(Dir::Up, 0, c);
    scanStraight(Dir::Down, lastRow, c);
  }
  auto setDiagonals = [&](int r, std::initializer_list<Dir::Value> dirs) {
    for (int c = 0; c <= lastCol; ++c)
      for (auto dir : dirs) cell(r, c).jumpDistance[dir] = int16_t(diagonalDistance(dir, r, c));
  };
  // Upward diagonals read the row above and downward ones the row below, hence the opposite row
  // orders. Both also read straight distances, which must be complete by now.
  for (int r = 0; r <= lastRow; ++r) setDiagonals(r, {Dir::UpLeft, Dir::UpRight});
  for (int r = lastRow; r >= 0; --r) setDiagonals(r, {Dir::DownLeft, Dir::DownRight});

  for (auto& cell : map_) {
    cell.blockedDirectionBitfield = 0;
    for (int dir = 0; dir < Dir::All; ++dir)
      if (cell.GetDistance(dir) == 0) cell.blockedDirectionBitfield |= 1 << dir;
  }
}

std::vector<uint8_t> PrecomputeMap::SaveMap() const {
  std::vector<uint8_t> file;
  for (int r = 0; r < height(); ++r) {
    for (int c = 0; c < width(); ++c) {
      if (IsWall(r, c)) continue;
      auto& cell = at(r, c);
      file.push_back(cell.blockedDirectionBitfield);
      for (int dir = 0; dir < Dir::All; ++dir) {
        if (cell.blockedDirectionBitfield >> dir & 1) continue;
        auto distance = uint16_t(cell.GetDistance(dir));
        // Low byte first, as LoadMap() copies it on a little-endian machine. A cell with two open
        // directions takes 1 + 2 * 2 = 5 bytes.
        file.push_back(uint8_t(distance));
        file.push_back(uint8_t(distance >> 8));
      }
    }
  }
  return file;
}

// Cells are stored one by one, so an exception leaves the map partly filled.
void PrecomputeMap::LoadMap(ByteView file) {
  auto take = [&](auto value) {
    if (file.size() < sizeof value) throw Error("The jump map ends too early");
    std::memcpy(&value, file.data(), sizeof value);
    file = file.subspan(sizeof value);
    return value;
  };
  for (int r = 0; r < height(); ++r) {
    for (int c = 0; c < width(); ++c) {
      if (IsWall(r, c)) continue;
      JumpDistancesAndGoalBounds read{take(uint8_t())};
      for (int dir = 0; dir < Dir::All; ++dir) {
        if (read.blockedDirectionBitfield >> dir & 1) continue;
        int distance = read.jumpDistance[dir] = take(int16_t());
        // A negative distance is checked too: -3 leads to the last free cell, three steps away.
        int steps = std::abs(distance);
        // Searches jump to this cell without checking it.
        if (IsWall(r + steps * Dir::rowStep[dir], c + steps * Dir::colStep[dir]))
          throw Error(format("The jump map leads from cell {0},{1} into a wall", c, r));
      }
      cell(r, c) = read;
    }
  }
}

// An empty file throws at the first walkable cell and so ends in the computation.
void PrecomputeMap::LoadOrCalculateMap(ByteView file, std::string_view fieldId) {
  try {
    LoadMap(file);
  } catch (const Error&) {
    Logger::exception(format("Recomputing the jump map of field {0}", fieldId));
    CalculateMap();
  }
}

void PrecomputeMap::PrintCompare(const JumpDistancesAndGoalBounds& a, const JumpDistancesAndGoalBounds& b) {
  auto row = [&](std::string_view pattern, auto... dirs) {
    return format(pattern, a.GetDistance(dirs)...) + format(pattern, b.GetDistance(dirs)...) + "\n";
  };
  // Inverted, so that a set bit in the output stands for an open direction.
  std::printf("%02X  %02X\n", uint8_t(~a.blockedDirectionBitfield), uint8_t(~b.blockedDirectionBitfield));
  std::string circles = row("{0}\t{1}\t{2}\t", Dir::UpLeft, Dir::Up, Dir::UpRight) +
                        row("{0}\t\t{1}\t", Dir::Left, Dir::Right) +
                        row("{0}\t{1}\t{2}\t", Dir::DownLeft, Dir::Down, Dir::DownRight);
  std::fputs(circles.c_str(), stdout);
}

namespace {

struct Case {
  int8_t count = 0;
  std::array<Dir::Value, 5> dirs{};
};

// Open directions relative to the direction of travel, and the turns that the search tries then, in eighths of a
// circle: 2 is left, -2 is right.
enum Open { left = 1, halfLeft = 2, ahead = 4, halfRight = 8, right = 16 };
struct Order {
  int open;
  int8_t count;
  std::array<int8_t, 5> turns;
};
// makeCase() searches this table without an end check, so each combination of bits that it can
// build needs an entry. The half turns occur only together with "ahead" and the side next to them.
constexpr Order straightOrders[] = {
    {0, 0, {}},
    {ahead, 1, {0}},
    {left, 1, {2}},
    {right, 1, {-2}},
    {left | ahead, 2, {0, 2}},
    {ahead | right, 2, {-2, 0}},
    {left | right, 2, {2, -2}},
    {left | halfLeft | ahead, 3, {0, 1, 2}},
    {ahead | halfRight | right, 3, {-2, -1, 0}},
    {left | ahead | right, 3, {-2, 0, 2}},
    {left | halfLeft | ahead | right, 4, {2, 1, 0, -2}},
    {left | ahead | halfRight | right, 4, {2, 0, -1, -2}},
    {left | halfLeft | ahead | halfRight | right, 5, {2, 1, 0, -1, -2}},
};
// For diagonal travel, left and right are one eighth of a circle away.
constexpr Order diagonalOrders[] = {
    {0, 0, {}}, {left, 1, {1}}, {right, 1, {-1}}, {left | right, 2, {-1, 1}}, {left | ahead | right, 3, {-1, 0, 1}},
};

// Example: travelling Right with only UpLeft blocked, Up counts as left because the cell behind it
// was hidden, and UpRight as halfLeft. Down is left out, since DownLeft was open. The result is
// Right, UpRight, Up.
constexpr Case makeCase(int blocked, int travelled) {
  auto isOpen = [&](int turn) { return !(blocked >> Dir::turned(travelled, turn) & 1); };
  int open = 0;
  const Order* order = diagonalOrders;
  if (Dir::isDiagonal(travelled)) {
    open = (isOpen(1) ? left : 0) | (isOpen(-1) ? right : 0);
    if (open == (left | right) && isOpen(0)) open |= ahead;
  } else {
    // A side needs exploring only if a wall kept the search from going there from the cell before.
    open = (isOpen(0) ? ahead : 0) | (isOpen(2) && !isOpen(3) ? left : 0) | (isOpen(-2) && !isOpen(-3) ? right : 0);
    if (open & ahead && open & left && isOpen(1)) open |= halfLeft;
    if (open & ahead && open & right && isOpen(-1)) open |= halfRight;
    order = straightOrders;
  }
  while (order->open != open) ++order;
  Case result;
  for (int i = 0; i < order->count; ++i) result.dirs[result.count++] = Dir::turned(travelled, order->turns[i]);
  // If only the two sides are open, right comes before left and down before up, whatever the direction of travel.
  if (order->open == (left | right) && !Dir::isDiagonal(travelled) && result.dirs[0] > result.dirs[1])
    std::swap(result.dirs[0], result.dirs[1]);
  return result;
}

// Indexed by the blocked mask times 8 plus the direction: mask 32 and Right (2) give entry 258.
constexpr auto cases = [] {
  std::array<Case, 256 * Dir::All> all;
  for (int blocked = 0; blocked < 256; ++blocked)
    for (int travelled = 0; travelled < Dir::All; ++travelled)
      all[blocked * Dir::All + travelled] = makeCase(blocked, travelled);
  return all;
}();

}  // namespace

// "travelled" must be a real direction. Null is -1 and would select an entry of another mask, so a
// start cell needs its own handling by the caller.
std::span<const Dir::Value> directionsToExplore(uint8_t blockedDirections, Dir::Value travelled) {
  auto& found = cases[blockedDirections * Dir::All + travelled];
  // Cut to the count, because unused slots hold 0, which is the valid direction Down.
  return {found.dirs.data(), size_t(found.count)};
}

}  // namespace KelvoBattleLib
