#pragma once
#include <vector>

#include "KelvoBattleLib/Base.h"
#include "TovakCoreLib/base/FunctionRef.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

class CollisionData;
class IDynamicCollider;
class PathFinder;
struct JumpDistancesAndGoalBounds;

using CellTest = FunctionRef<bool(int gx, int gy)>;

// Walkable ground of a world, with path finding. Cells are one unit long. The grid is centred on the field and rotated
// with it. Without collision data, all cells are walkable.
class WorldGrid {
 public:
  WorldGrid(Text fieldId, const PosRot& center, int width, int height);
  WorldGrid(const WorldGrid&) = delete;
  ~WorldGrid();

  GridPos convertToGridPos(const Vector3& pos) const;
  GridPos convertToGridSize(float x, float y) const;
  Vector3 convertToScreenPos(GridPos cell) const;
  int getGridWidth() const { return gridWidth_; }
  int getGridHeight() const { return gridHeight_; }
  const Vector3& getWorldCenter() const { return worldCenter_; }
  float getGroundHeight() const { return worldCenter_.y; }
  bool isValidGridPos(GridPos cell) const;
  bool isValidPosInWorld(const Vector3& pos) const;
  void clipPosInWorld(Vector3& pos) const;
  // Returns the position unchanged, since units can stand anywhere in a cell.
  Vector3 alignToGridPos(const Vector3& pos) const { return pos; }
  void flipPos(Vector3& pos) const;
  void getGridPosList(List<GridPos>& result, GridPos center, float radius) const;

  void setStaticCollisionData(Ref<CollisionData> grid);
  void setPathFinder(Ref<PathFinder> finder);
  uint8_t getStaticCollision(int gx, int gy) const;
  const JumpDistancesAndGoalBounds& getStaticDistances(int gx, int gy) const;  // throws outside the grid
  void addStaticCollider(GridPos cell);  // permanent, and for all worlds that share the grid
  // Adds an entity whose collider is asked for blocked cells at each check.
  void addDynamicCollider(uint64_t uid, const IDynamicCollider& entity);
  void removeDynamicCollider(uint64_t uid);
  bool isStaticMovable(int gx, int gy) const;
  bool isDynamicMovable(int gx, int gy) const;
  bool isMovable(int gx, int gy) const;
  bool isMovable(GridPos cell) const { return isMovable(cell.X, cell.Y); }
  bool isMovable(const Vector3& pos) const { return isMovable(convertToGridPos(pos)); }
  bool Unclosed(int gx, int gy) const;  // false if walls enclose the cell
  bool Unclosed(const Vector3& pos) const;

  // --- movement and paths

  bool alwaysVisibleFalse = false;  // for tests of paths: all straight lines count as blocked

  bool getEndOfMovablePos(GridPos from, GridPos to, GridPos& last, FunctionRef<void(int gx, int gy)> visit = {}) const;
  bool getEndOfMovablePos(GridPos from, GridPos to) const;
  Vector3 getEndOfMovablePos(const Vector3& from, const Vector3& to) const;
  Vector3 getCollidingPos(const Vector3& from, const Vector3& target) const;
  // Finds the first walkable cell on the line. Returns true if there is none.
  bool getNearestMovablePosFromImmovable(GridPos from, GridPos to, GridPos& found, CellTest movable = {}) const;
  // Searches towards the centre of the grid. Returns true if it has found a cell.
  bool getNearestMovablePosFromImmovable(GridPos from, GridPos& found) const;
  Vector3 getNearestMovablePosFromImmovable(const Vector3& pos, const Vector3& heroPos) const;
  Vector3 getNearestMovablePosFromImmovable(const Vector3& pos) const;
  Vector3 getSlidedPos(const Vector3& pos, const Vector3& newPos) const;
  Vector3 getSlidedStop(const Vector3& pos) const;

  ENUM(DebugPathType, Normal, MakingOptimal, Beautified);
  using PathDebug = FunctionRef<void(const List<GridPos>& cells, DebugPathType stage)>;
  bool buildPath3(const Vector3& from, const Vector3& to, List<Vector3>& result, bool beautified = true,
                  PathDebug debug = {}, bool failedLog = true) const;

 private:
  List<GridPos> buildOptimalPath(GridPos from, GridPos to, List<GridPos> nodes, PathDebug debug) const;
  void beautifyNodes(const Vector3& target, List<GridPos> nodes, List<Vector3>& result) const;

  const Text fieldId_;
  const Vector3 worldCenter_;
  const float sin_, cos_;  // of the rotation
  const int gridWidth_, gridHeight_;
  Ref<CollisionData> grid_;
  Ref<PathFinder> pathFinder_;
  struct Blocked {
    uint64_t uid;
    const IDynamicCollider* by;
  };
  std::vector<Blocked> dynamicColliders_;
  mutable std::vector<Tuple2> visited_;  // reused by Unclosed()
};

}  // namespace KelvoBattleLib
