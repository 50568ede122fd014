#pragma once
#include <array>
#include <span>
#include <vector>

#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/battle/path/CollisionData.h"

namespace KelvoBattleLib {

// The ways out of a cell, in a circle: rows grow downwards, columns to the right.
struct Dir {
  enum Value : int8_t { Null = -1, Down, DownRight, Right, UpRight, Up, UpLeft, Left, DownLeft, All };
  static constexpr int rowStep[All] = {1, 1, 0, -1, -1, -1, 0, 1};
  static constexpr int colStep[All] = {0, 1, 1, 1, 0, -1, -1, -1};
  static constexpr bool isDiagonal(int dir) { return dir & 1; }
  static constexpr Value turned(int dir, int eighths) { return Value((dir + eighths) & 7); }
  static constexpr Value of(int rowStep, int colStep) {
    constexpr Value ways[] = {UpLeft, Up, UpRight, Left, Null, Right, DownLeft, Down, DownRight};
    return ways[(rowStep + 1) * 3 + colStep + 1];
  }
};

struct JumpDistancesAndGoalBounds {
  uint8_t blockedDirectionBitfield = 0;  // by direction: there is no way out
  // By direction: how far the next jump point is, or with a minus how far one can go when there is none. 0 for a wall.
  std::array<int16_t, Dir::All> jumpDistance{};

  int GetDistance(int dir) const { return jumpDistance[dir]; }
  friend bool operator==(const JumpDistancesAndGoalBounds&, const JumpDistancesAndGoalBounds&) = default;
};

// Jumps of a path search: how far it can go from each cell of a field without looking at those between. Made from the
// field's grid, and stored beside it, since the computation takes a while. Walls that are set in the grid later don't
// count.
class PrecomputeMap : public Object {
 public:
  explicit PrecomputeMap(Ref<const CollisionData> grid);
  explicit PrecomputeMap(std::span<const std::string_view> rows);  // '0' is walkable

  void CalculateMap();
  // For each walkable cell, row by row: the blocked directions, then the distances in the others.
  std::vector<uint8_t> SaveMap() const;
  void LoadMap(ByteView file);  // throws when the file was made for another grid
  // A field whose map is missing or damaged gets a computed one.
  void LoadOrCalculateMap(ByteView file, std::string_view fieldId);

  // Two cells side by side on the console, each as the circle of its distances.
  static void PrintCompare(const JumpDistancesAndGoalBounds& a, const JumpDistancesAndGoalBounds& b);

  int width() const { return grid_->w(); }
  int height() const { return grid_->h(); }
  bool IsEmpty(int r, int c) const { return grid_->getData(c, r) == CollisionData::Movable; }
  bool IsWall(int r, int c) const { return !IsEmpty(r, c); }
  // Whether who travels this way could turn here to where there was a wall beside the cell before.
  bool IsJumpPoint(int r, int c, int rowDir, int colDir) const;
  const JumpDistancesAndGoalBounds& at(int r, int c) const { return map_[size_t(r) * width() + c]; }

 private:
  JumpDistancesAndGoalBounds& cell(int r, int c) { return map_[size_t(r) * width() + c]; }
  void scanStraight(Dir::Value dir, int r, int c);
  int diagonalDistance(Dir::Value dir, int r, int c) const;

  const Ref<const CollisionData> grid_;
  std::vector<JumpDistancesAndGoalBounds> map_;  // row by row
};

// Where a search goes on from a cell that it reached travelling in some direction, in this order.
std::span<const Dir::Value> directionsToExplore(uint8_t blockedDirections, Dir::Value travelled);

}  // namespace KelvoBattleLib
