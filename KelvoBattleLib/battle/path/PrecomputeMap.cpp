#include "KelvoBattleLib/battle/path/PrecomputeMap.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {
namespace {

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

PrecomputeMap::PrecomputeMap(Ref<const CollisionData> grid)
    : grid_(std::move(grid)), map_(size_t(grid_->w()) * grid_->h()) {}

PrecomputeMap::PrecomputeMap(std::span<const std::string_view> rows) : PrecomputeMap(gridOf(rows)) {}

bool PrecomputeMap::IsJumpPoint(int r, int c, int rowDir, int colDir) const {
  auto opens = [&](int rowSide, int colSide) {
    return IsEmpty(r + rowSide, c + colSide) && IsWall(r + rowSide - rowDir, c + colSide - colDir);
  };
  return IsEmpty(r - rowDir, c - colDir) && (opens(colDir, rowDir) || opens(-colDir, -rowDir));
}

// Walks from the border against the direction, and so meets first what lies ahead.
void PrecomputeMap::scanStraight(Dir::Value dir, int r, int c) {
  int rowStep = Dir::rowStep[dir], colStep = Dir::colStep[dir];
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
    if (IsJumpPoint(r, c, rowStep, colStep)) {
      count = 0;
      seen = true;
    }
  }
}

int PrecomputeMap::diagonalDistance(Dir::Value dir, int r, int c) const {
  int nextRow = r + Dir::rowStep[dir], nextCol = c + Dir::colStep[dir];
  if (IsWall(r, c) || IsWall(nextRow, c) || IsWall(r, nextCol) || IsWall(nextRow, nextCol)) return 0;
  auto& next = at(nextRow, nextCol);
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
        file.push_back(uint8_t(distance));
        file.push_back(uint8_t(distance >> 8));
      }
    }
  }
  return file;
}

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
        int steps = std::abs(distance);
        // searches go there without another look
        if (IsWall(r + steps * Dir::rowStep[dir], c + steps * Dir::colStep[dir]))
          throw Error(format("The jump map leads from cell {0},{1} into a wall", c, r));
      }
      cell(r, c) = read;
    }
  }
}

void PrecomputeMap::LoadOrCalculateMap(ByteView file, std::string_view fieldId) {
  try {
    LoadMap(file);
  } catch (const Error&) {
    Logger::exception(format("The jump map of field {0} is computed anew", fieldId));
    CalculateMap();
  }
}

void PrecomputeMap::PrintCompare(const JumpDistancesAndGoalBounds& a, const JumpDistancesAndGoalBounds& b) {
  auto row = [&](std::string_view pattern, auto... dirs) {
    return format(pattern, a.GetDistance(dirs)...) + format(pattern, b.GetDistance(dirs)...) + "\n";
  };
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

// Turns relative to the direction of travel, in eighths of a circle: 2 is the left hand, -2 the right one. Which ones
// are open is written as in the rows below: the left, half left, ahead, half right and the right.
struct Order {
  std::string_view open;
  std::initializer_list<int8_t> turns;
};
const Order straightOrders[] = {
    {"..2..", {0}},        {"0....", {2}},           {"....4", {-2}},           {"0.2..", {0, 2}},
    {"..2.4", {-2, 0}},    {"0...4", {2, -2}},       {"012..", {0, 1, 2}},      {"..234", {-2, -1, 0}},
    {"0.2.4", {-2, 0, 2}}, {"012.4", {2, 1, 0, -2}}, {"0.234", {2, 0, -1, -2}}, {"01234", {2, 1, 0, -1, -2}},
    {".....", {}},
};
const Order diagonalOrders[] = {{"0..", {1}}, {"..2", {-1}}, {"0.2", {-1, 1}}, {"012", {-1, 0, 1}}, {"...", {}}};

Case makeCase(int blocked, int travelled) {
  auto isOpen = [&](int turn) { return !(blocked >> Dir::turned(travelled, turn) & 1); };
  std::string open;
  std::span<const Order> orders;
  if (Dir::isDiagonal(travelled)) {
    bool left = isOpen(1), right = isOpen(-1);
    open = {left ? '0' : '.', left && right && isOpen(0) ? '1' : '.', right ? '2' : '.'};
    orders = diagonalOrders;
  } else {
    // A side is worth a look only when a wall behind it kept the search from going there earlier.
    bool ahead = isOpen(0), left = isOpen(2) && !isOpen(3), right = isOpen(-2) && !isOpen(-3);
    open = {left ? '0' : '.', ahead && left && isOpen(1) ? '1' : '.', ahead ? '2' : '.',
            ahead && right && isOpen(-1) ? '3' : '.', right ? '4' : '.'};
    orders = straightOrders;
  }
  Case result;
  for (int turn : std::ranges::find(orders, open, &Order::open)->turns)
    result.dirs[result.count++] = Dir::turned(travelled, turn);
  // With nothing but the two sides, it's right before left and down before up, whichever way one came.
  if (open == "0...4" && result.dirs[0] > result.dirs[1]) std::swap(result.dirs[0], result.dirs[1]);
  return result;
}

const std::vector<Case> cases = [] {
  std::vector<Case> all;
  for (int blocked = 0; blocked < 256; ++blocked)
    for (int travelled = 0; travelled < Dir::All; ++travelled) all.push_back(makeCase(blocked, travelled));
  return all;
}();

}  // namespace

std::span<const Dir::Value> directionsToExplore(uint8_t blockedDirections, Dir::Value travelled) {
  auto& found = cases[blockedDirections * Dir::All + travelled];
  return {found.dirs.data(), size_t(found.count)};
}

}  // namespace KelvoBattleLib
