/*
 * Answers where units can stand and move on a rotated grid, and builds paths across it. World
 * positions become cells, the tests run on cells, and results come back as cell centres or as the
 * caller's exact target. A cell is free if both the static grid and the registered colliders allow
 * it; the line walks and the path smoothing rest on that test. buildPath3() gets nodes from the
 * path finder, lets buildOptimalPath() try shorter variants and then has beautifyNodes() drop
 * needless nodes. Once a grid is set, it fails unless setPathFinder() has supplied a finder.
 */
#include "KelvoBattleLib/battle/path/WorldGrid.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "KelvoBattleLib/battle/path/Collider.h"
#include "KelvoBattleLib/battle/path/CollisionData.h"
#include "KelvoBattleLib/battle/path/GridLine.h"
#include "KelvoBattleLib/battle/path/PathFinder.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/Number.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {
namespace {

constexpr int closedWithin = 5;  // cells; a place is enclosed if no path leads that far

// Same result as MathHelper::RotateVector.
Vector3 turned(const Vector3& v, float sin, float cos) { return {cos * v.x + sin * v.z, v.y, cos * v.z - sin * v.x}; }

// Measures from s through the nodes to e, so the legs before the first node and after the last one
// count as well.
float calcPathDist(GridPos s, GridPos e, const List<GridPos>& nodes) {
  if (nodes.isEmpty()) return MathHelper::CalcGridDist2D(s, e);
  float dist = MathHelper::CalcGridDist2D(s, nodes.first());
  for (int i = 1; i < nodes.size(); ++i) dist += MathHelper::CalcGridDist2D(nodes[i], nodes[i - 1]);
  return dist + MathHelper::CalcGridDist2D(nodes.last(), e);
}

// Returns true if no part of the path leads backwards.
bool checkPathDirection(GridPos s, GridPos e, const List<GridPos>& nodes) {
  // Only legs between nodes are compared, axis by axis. If the whole way runs along X alone, its Y
  // is 0 and a detour along Y passes, but a leg against X doesn't.
  GridPos whole = GridPos::GetNormalizedDir(s, e);
  for (int i = 1; i < nodes.size(); ++i) {
    GridPos part = GridPos::GetNormalizedDir(nodes[i - 1], nodes[i]);
    if (whole.X * part.X < 0 || whole.Y * part.Y < 0) return false;
  }
  return true;
}

}  // namespace

WorldGrid::WorldGrid(Text fieldId, const PosRot& center, int width, int height)
    : fieldId_(std::move(fieldId)),
      worldCenter_(center.pos),
      sin_(MathHelper::Sin(center.rot * MathHelper::Deg2Rad)),
      cos_(MathHelper::Cos(center.rot * MathHelper::Deg2Rad)),
      gridWidth_(width),
      gridHeight_(height) {}

// Defined here because the header only declares CollisionData and PathFinder, while both are
// complete types in this file.
WorldGrid::~WorldGrid() = default;

// --- positions and cells

// Clamps far positions. A server may place a unit anywhere, and lines from there are walked cell by cell.
GridPos WorldGrid::convertToGridPos(const Vector3& pos) const {
  static constexpr float farthest = 1e6f;
  // Undoes the field's offset and rotation, after which the centre of the field is at 0. Adding
  // half the size makes the cell indexes start at 0.
  Vector3 v = turned(pos - worldCenter_, sin_, cos_);
  // Rounds down rather than towards zero, or the two cells around the centre would merge. With a
  // size of 10, -0.3 gives cell 4 and 0.3 gives cell 5.
  auto cellOf = [](float at, int size) { return toInt(std::floor(std::clamp(at, -farthest, farthest))) + size / 2; };
  return {cellOf(v.x, gridWidth_), cellOf(v.z, gridHeight_)};
}

GridPos WorldGrid::convertToGridSize(float x, float y) const { return {toInt(std::floor(x)), toInt(std::floor(y))}; }

// Reverses convertToGridPos() with the opposite rotation, but yields the centre of the cell at
// ground height. So a round trip loses the place within the cell and the original height.
Vector3 WorldGrid::convertToScreenPos(GridPos cell) const {
  Vector3 v{float(cell.X - gridWidth_ / 2) + 0.5f, 0, float(cell.Y - gridHeight_ / 2) + 0.5f};
  return turned(v, -sin_, cos_) + worldCenter_;
}

bool WorldGrid::isValidGridPos(GridPos cell) const {
  return cell.X >= 0 && cell.X < gridWidth_ && cell.Y >= 0 && cell.Y < gridHeight_;
}

bool WorldGrid::isValidPosInWorld(const Vector3& pos) const { return isValidGridPos(convertToGridPos(pos)); }

// The result is a cell centre even if the position was inside the grid already.
void WorldGrid::clipPosInWorld(Vector3& pos) const {
  GridPos cell = convertToGridPos(pos);
  pos =
      convertToScreenPos({MathHelper::Clamp(cell.X, 0, gridWidth_ - 1), MathHelper::Clamp(cell.Y, 0, gridHeight_ - 1)});
}

// Mirrors the raw x without regard to the centre or rotation: with a width of 10, x = 3 becomes 7.
void WorldGrid::flipPos(Vector3& pos) const { pos.x = float(gridWidth_) - pos.x; }

// Adds rings of cells that are i steps away, counted along the axes. Radius 3 gives 1 + 4 + 8 = 13
// cells without duplicates; a radius of 1 or less gives just the centre. Cells outside the grid
// are not filtered out.
void WorldGrid::getGridPosList(List<GridPos>& result, GridPos center, float radius) const {
  auto [x, y] = center;
  result = {center};
  for (int i = 1; i < toInt(radius); ++i) {
    for (GridPos cell : {GridPos{x + i, y}, {x - i, y}, {x, y + i}, {x, y - i}}) result.add(cell);
    // a + b stays equal to i, and both stay above 0, so the four cells on the axes aren't added
    // again.
    for (int a = 1, b = i - 1; a < i; ++a, --b)
      for (GridPos cell : {GridPos{x + a, y + b}, {x - a, y + b}, {x + a, y - b}, {x - a, y - b}}) result.add(cell);
  }
}

// --- obstacles

void WorldGrid::setStaticCollisionData(Ref<CollisionData> grid) { grid_ = std::move(grid); }
void WorldGrid::setPathFinder(Ref<PathFinder> finder) { pathFinder_ = std::move(finder); }

uint8_t WorldGrid::getStaticCollision(int gx, int gy) const {
  return grid_ ? grid_->getData(gx, gy) : CollisionData::Movable;
}

// Needs a path finder; unlike getStaticCollision(), it has no fallback for a world without one.
const JumpDistancesAndGoalBounds& WorldGrid::getStaticDistances(int gx, int gy) const {
  return pathFinder_->getDistances(gx, gy);
}

// Changes the grid cell alone; jump distances computed before stay as they are. Without a grid,
// nothing happens.
void WorldGrid::addStaticCollider(GridPos cell) {
  if (grid_) grid_->setData(cell.X, cell.Y, CollisionData::Blocked);
}

// Keeps a pointer to the entity, not a copy, so the entity must outlive its entry here. Call
// removeDynamicCollider() before it is destroyed.
void WorldGrid::addDynamicCollider(uint64_t uid, const IDynamicCollider& entity) {
  if (std::ranges::find(dynamicColliders_, uid, &Blocked::uid) != dynamicColliders_.end())
    throw Error(format("Entity {0} blocks cells already", uid));
  dynamicColliders_.push_back({uid, &entity});
}

void WorldGrid::removeDynamicCollider(uint64_t uid) {
  std::erase_if(dynamicColliders_, [&](const Blocked& blocked) { return blocked.uid == uid; });
}

bool WorldGrid::isStaticMovable(int gx, int gy) const { return getStaticCollision(gx, gy) == CollisionData::Movable; }

bool WorldGrid::isDynamicMovable(int gx, int gy) const {
  return std::ranges::all_of(dynamicColliders_, [&](const Blocked& blocked) { return blocked.by->isMovable(gx, gy); });
}

// The colliders are asked one after another, so the single grid lookup goes first and spares that
// work for walls.
bool WorldGrid::isMovable(int gx, int gy) const { return isStaticMovable(gx, gy) && isDynamicMovable(gx, gy); }

// Although const, this writes to the shared visited_ buffer, so calls on the same world must not
// overlap.
bool WorldGrid::Unclosed(int gx, int gy) const {
  visited_.clear();
  return !grid_ || grid_->Unclosed(gx, gy, visited_, closedWithin);
}

bool WorldGrid::Unclosed(const Vector3& pos) const {
  GridPos cell = convertToGridPos(pos);
  return Unclosed(cell.X, cell.Y);
}

// --- straight lines

bool WorldGrid::getEndOfMovablePos(GridPos from, GridPos to, GridPos& last,
                                   FunctionRef<void(int gx, int gy)> visit) const {
  auto notify = [&](GridPos cell) {
    if (visit) visit(cell.X, cell.Y);
  };
  // Set before any return, so that the caller gets a usable cell even if the first one is blocked.
  last = from;
  if (alwaysVisibleFalse) return false;
  GridLine line(from, to);
  // Includes both ends, so a blocked start cell ends the walk at once with "last" still at "from".
  for (int i = 0; i <= line.length(); ++i, line.step()) {
    // Reported before the test, so the visitor also sees the cell that stops the line.
    notify(line.at);
    if (!isMovable(line.at)) return false;
    last = line.at;
    // Also checked after the last cell, as on the server.
    if (!line.isDiagonalStep()) continue;
    notify(line.sideX());
    notify(line.sideY());
    // Both cells beside a diagonal step must be free, otherwise the line would slip between two
    // corners. "last" stays at the cell before that step.
    if (!isMovable(line.sideX()) || !isMovable(line.sideY())) return false;
  }
  last = to;
  return true;
}

bool WorldGrid::getEndOfMovablePos(GridPos from, GridPos to) const {
  GridPos last;
  return getEndOfMovablePos(from, to, last);
}

// Returns a cell centre even if the line is clear. getCollidingPos() returns the exact target in
// that case.
Vector3 WorldGrid::getEndOfMovablePos(const Vector3& from, const Vector3& to) const {
  GridPos last;
  getEndOfMovablePos(convertToGridPos(from), convertToGridPos(to), last);
  return convertToScreenPos(last);
}

Vector3 WorldGrid::getCollidingPos(const Vector3& from, const Vector3& target) const {
  GridPos last;
  bool clear = getEndOfMovablePos(convertToGridPos(from), convertToGridPos(target), last);
  return clear ? target : convertToScreenPos(last);
}

bool WorldGrid::getNearestMovablePosFromImmovable(GridPos from, GridPos to, GridPos& found, CellTest movable) const {
  found = from;
  if (alwaysVisibleFalse) return false;
  GridLine line(from, to);
  for (int i = 0; i <= line.length(); ++i, line.step()) {
    // Assigned before the test, so "found" holds the walkable cell on return. If the whole line is
    // blocked, it ends up as "to".
    found = line.at;
    if (movable ? movable(found.X, found.Y) : isMovable(found)) return false;
  }
  found = to;
  return true;
}

bool WorldGrid::getNearestMovablePosFromImmovable(GridPos from, GridPos& found) const {
  found = from;
  // False here means that there is nothing to correct: "found" is the start cell, which is free,
  // or no grid exists.
  if (!grid_ || isMovable(from)) return false;
  // The result is negated because the line search returns true on failure. The extra test skips
  // free cells in enclosed pockets, where a unit would be stuck.
  return !getNearestMovablePosFromImmovable(from, grid_->GetCenter(), found,
                                            [&](int gx, int gy) { return isMovable(gx, gy) && Unclosed(gx, gy); });
}

// Ignores the result: if no cell on the line is free, "found" is the hero's cell and its centre is
// returned.
Vector3 WorldGrid::getNearestMovablePosFromImmovable(const Vector3& pos, const Vector3& heroPos) const {
  GridPos found;
  getNearestMovablePosFromImmovable(convertToGridPos(pos), convertToGridPos(heroPos), found);
  return convertToScreenPos(found);
}

Vector3 WorldGrid::getNearestMovablePosFromImmovable(const Vector3& pos) const {
  GridPos found;
  return getNearestMovablePosFromImmovable(convertToGridPos(pos), found) ? convertToScreenPos(found) : pos;
}

Vector3 WorldGrid::getSlidedPos(const Vector3& pos, const Vector3& newPos) const {
  // "across" isn't normalized, which throws a unit back that moves to a diagonal neighbour. The server does the same.
  Vector3 across = convertToScreenPos(convertToGridPos(newPos)) - convertToScreenPos(convertToGridPos(pos));
  // Takes out the part of the move that crosses the cell border. Without rotation, a move of
  // 0.6,0,0.2 into the next cell along x has "across" 1,0,0 and a product of 0.6, which leaves
  // 0,0,0.2. Within one cell, "across" is zero and the result is newPos.
  Vector3 move = newPos - pos;
  return pos + (move - across * Vector3::Dot(across, move));
}

Vector3 WorldGrid::getSlidedStop(const Vector3& pos) const {
  static constexpr GridPos neighbors[] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}, {-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
  GridPos cell = convertToGridPos(pos);
  Vector3 result = pos;
  float best = std::numeric_limits<float>::max();
  for (GridPos way : neighbors) {
    GridPos neighbor{cell.X + way.X, cell.Y + way.Y};
    if (!isMovable(neighbor)) continue;
    Vector3 center = convertToScreenPos(neighbor);
    float dist = (center - pos).sqrMagnitude();
    // On a tie the earlier neighbour wins, so the order of the list matters. If no neighbour is
    // free, the position is returned unchanged.
    if (dist >= best) continue;
    best = dist;
    result = center;
  }
  return result;
}

// --- paths around obstacles

bool WorldGrid::buildPath3(const Vector3& from, const Vector3& to, List<Vector3>& result, bool beautified,
                           PathDebug debug, bool failedLog) const {
  // Nothing can be in the way without a grid, so the path is the target alone.
  if (!grid_) {
    result = {to};
    return true;
  }
  GridPos s = convertToGridPos(from), g = convertToGridPos(to);
  List<GridPos> nodes;
  auto search = [&] {
    if (!pathFinder_) return false;
    if (pathFinder_->GetPath(s, g, nodes, true)) return true;
    // If no path leads from the start cell, its four direct neighbours are tried as starts. A
    // neighbour that is the goal is skipped.
    for (GridPos start : {GridPos{s.X + 1, s.Y}, {s.X - 1, s.Y}, {s.X, s.Y + 1}, {s.X, s.Y - 1}})
      if (start != g && pathFinder_->GetPath(start, g, nodes, true)) return true;
    return false;
  };
  if (!search()) {
    if (failedLog) Logger::log(format("findPath failed {0}:{1}-{2}", fieldId_, toText(s), toText(g)));
    // "result" hasn't been touched yet, so the caller keeps its previous content on failure.
    return false;
  }
  if (debug) debug(nodes, DebugPathType::Normal);
  nodes = buildOptimalPath(s, g, std::move(nodes), debug);

  result.clear();
  if (beautified) {
    beautifyNodes(to, std::move(nodes), result);
  } else {
    for (GridPos node : nodes) result.add(convertToScreenPos(node));
    // Ends at the exact target instead of the centre of its cell.
    result.add(to);
  }
  if (debug)
    debug(result.convertAll([&](const Vector3& pos) { return convertToGridPos(pos); }), DebugPathType::Beautified);
  return true;
}

// Tries whether the path gets shorter by first going straight along one axis.
List<GridPos> WorldGrid::buildOptimalPath(GridPos from, GridPos to, List<GridPos> nodes, PathDebug debug) const {
  float best = calcPathDist(from, to, nodes);
  int width = std::abs(to.X - from.X), height = std::abs(to.Y - from.Y);
  // width + height is the length of a walk along the two axes. From 0,0 to 4,3 that is 7: a path
  // of at most 7 without backward legs is kept, which saves up to two more searches.
  if (best <= float(width + height) && checkPathDirection(from, to, nodes)) return nodes;

  GridPos way = GridPos::GetNormalizedDir(from, to);
  struct Side {
    GridPos step;
    int length;
  };
  List<GridPos> candidate;
  for (auto [step, length] : {Side{{way.X, 0}, width}, Side{{0, way.Y}, height}}) {
    if (length == 0) continue;
    GridPos corner = from;
    // Stops one cell short of the full length, or earlier in front of an obstacle. With a width of
    // 4, the corner is at most 3 cells away.
    for (int i = 1; i < length; ++i) {
      GridPos next{corner.X + step.X, corner.Y + step.Y};
      if (!isMovable(next)) break;
      corner = next;
    }
    if (!pathFinder_->GetPath(corner, to, candidate, true)) continue;
    if (debug) debug(candidate, DebugPathType::MakingOptimal);
    // Measured from the real start, not from the corner, so that it compares fairly with "best".
    float dist = calcPathDist(from, to, candidate);
    // An equal length keeps the earlier path. The second axis has to beat the result of the first.
    if (best <= dist) continue;
    best = dist;
    nodes = {from};
    for (GridPos node : candidate) nodes.add(node);
  }
  return nodes;
}

// Removes the nodes that a straight line can skip.
void WorldGrid::beautifyNodes(const Vector3& target, List<GridPos> nodes, List<Vector3>& result) const {
  if (!nodes.isEmpty()) {
    // The target's cell joins the list so that the last leg is tested for obstacles too.
    nodes.add(convertToGridPos(target));
    GridPos anchor = nodes.first(), previous = anchor;
    for (int i = 1; i < nodes.size(); ++i) {
      // For nodes A, B, C, D where A reaches B but not C, B is added and becomes the anchor. If B
      // reaches D, C is dropped and the result is B and the target. With alwaysVisibleFalse set,
      // every original node stays.
      if (!getEndOfMovablePos(anchor, nodes[i])) {
        result.add(convertToScreenPos(previous));
        anchor = previous;
      }
      previous = nodes[i];
    }
  }
  result.add(target);
}

}  // namespace KelvoBattleLib
