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

// Walkable ground of a world, and how to get from place to place. A cell is one unit long; the grid lies about the
// field's centre and is turned with it. Without a grid everything is open.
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
  Vector3 alignToGridPos(const Vector3& pos) const { return pos; }  // one may stand anywhere in a cell
  void flipPos(Vector3& pos) const;
  void getGridPosList(List<GridPos>& result, GridPos center, float radius) const;

  void setStaticCollisionData(Ref<CollisionData> grid);
  void setPathFinder(Ref<PathFinder> finder);
  uint8_t getStaticCollision(int gx, int gy) const;
  const JumpDistancesAndGoalBounds& getStaticDistances(int gx, int gy) const;  // throws outside
  void addStaticCollider(GridPos cell);  // for good, and for all who share the grid
  // An entity, which answers for the cells that it blocks at that time.
  void addDynamicCollider(uint64_t uid, const IDynamicCollider& entity);
  void removeDynamicCollider(uint64_t uid);
  bool isStaticMovable(int gx, int gy) const;
  bool isDynamicMovable(int gx, int gy) const;
  bool isMovable(int gx, int gy) const;
  bool isMovable(GridPos cell) const { return isMovable(cell.X, cell.Y); }
  bool isMovable(const Vector3& pos) const { return isMovable(convertToGridPos(pos)); }
  bool Unclosed(int gx, int gy) const;  // not shut in by walls
  bool Unclosed(const Vector3& pos) const;

  // --- where one gets to, and how

  bool alwaysVisibleFalse = false;  // for tests of paths: nobody gets anywhere straight on

  bool getEndOfMovablePos(GridPos from, GridPos to, GridPos& last, FunctionRef<void(int gx, int gy)> visit = {}) const;
  bool getEndOfMovablePos(GridPos from, GridPos to) const;
  Vector3 getEndOfMovablePos(const Vector3& from, const Vector3& to) const;
  Vector3 getCollidingPos(const Vector3& from, const Vector3& target) const;
  // True when no cell of the line was accepted.
  bool getNearestMovablePosFromImmovable(GridPos from, GridPos to, GridPos& found, CellTest movable = {}) const;
  // Towards the centre of the grid; true when a cell was found.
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
  const float sin_, cos_;  // of the angle
  const int gridWidth_, gridHeight_;
  Ref<CollisionData> grid_;
  Ref<PathFinder> pathFinder_;
  struct Blocked {
    uint64_t uid;
    const IDynamicCollider* by;
  };
  std::vector<Blocked> dynamicColliders_;
  mutable std::vector<Tuple2> visited_;  // by Unclosed
};

}  // namespace KelvoBattleLib
