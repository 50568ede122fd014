#pragma once
#include <array>
#include <span>
#include <vector>

#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/battle/path/CollisionData.h"

namespace KelvoBattleLib {

// Directions from a cell, in a circle. Rows grow downwards, columns to the right.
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
  uint8_t blockedDirectionBitfield = 0;  // one bit per direction, set if it is blocked
  // By direction: the number of steps to the next jump point. If there is none, the number of free cells, negated. 0 if
  // blocked.
  std::array<int16_t, Dir::All> jumpDistance{};

  int GetDistance(int dir) const { return jumpDistance[dir]; }
  friend bool operator==(const JumpDistancesAndGoalBounds&, const JumpDistancesAndGoalBounds&) = default;
};

// Jump distances for the path finder: how far a search can skip from each cell without looking at the cells between.
// Computed from the grid of the field and stored beside it, since that takes a while. Walls that are added to the grid
// later have no effect.
class PrecomputeMap : public Object {
 public:
  explicit PrecomputeMap(Ref<const CollisionData> grid);
  explicit PrecomputeMap(std::span<const std::string_view> rows);  // '0' is walkable

  void CalculateMap();
  // For each walkable cell, row by row: the bits of the blocked directions, then the distances in the other directions.
  std::vector<uint8_t> SaveMap() const;
  void LoadMap(ByteView file);  // throws if the file doesn't fit the grid
  // Loads the file, or computes the map if the file is missing or damaged.
  void LoadOrCalculateMap(ByteView file, std::string_view fieldId);

  // Prints two cells side by side, each as a circle of its distances.
  static void PrintCompare(const JumpDistancesAndGoalBounds& a, const JumpDistancesAndGoalBounds& b);

  int width() const { return grid_->w(); }
  int height() const { return grid_->h(); }
  bool IsEmpty(int r, int c) const { return grid_->getData(c, r) == CollisionData::Movable; }
  bool IsWall(int r, int c) const { return !IsEmpty(r, c); }
  // Returns true if a search that moves in this direction can turn here towards a cell that a wall has hidden from the
  // cell before.
  bool IsJumpPoint(int r, int c, int rowDir, int colDir) const;
  const JumpDistancesAndGoalBounds& at(int r, int c) const { return map_[size_t(r) * width() + c]; }

 private:
  JumpDistancesAndGoalBounds& cell(int r, int c) { return map_[size_t(r) * width() + c]; }
  void scanStraight(Dir::Value dir, int r, int c);
  int diagonalDistance(Dir::Value dir, int r, int c) const;

  const Ref<const CollisionData> grid_;
  std::vector<JumpDistancesAndGoalBounds> map_;  // row by row
};

// Returns the directions in which a search continues from a cell that it has reached in the direction "travelled", in
// the order to try them.
std::span<const Dir::Value> directionsToExplore(uint8_t blockedDirections, Dir::Value travelled);

}  // namespace KelvoBattleLib
