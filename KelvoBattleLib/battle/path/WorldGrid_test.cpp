/*
 * Checks how a grid converts positions, lists and blocks cells, searches straight lines, slides
 * along walls and builds paths, and how a NavPath is then walked. Tests that need walls build a
 * Field from rows of text, in which any character but '0' is a wall; the others use a bare
 * WorldGrid without collision data. The z of a position corresponds to the y of a cell.
 */
#include "KelvoBattleLib/battle/path/WorldGrid.h"

#include <gmock/gmock.h>

#include "KelvoBattleLib/battle/path/Collider.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/battle/path/PathFinder.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The centre of cell 0,0 is at 0.5,0.5: the field isn't rotated, and its centre is the middle of the grid.
struct Field : WorldGrid {
  // Both halves are integer divisions: 5 columns give a centre at x = 2, and cell 0,0 still covers
  // 0 to 1. There must be at least one row, and none may be shorter than the first.
  explicit Field(const std::vector<std::string_view>& rows, float height = 0)
      : WorldGrid("field", {{float(rows[0].size() / 2), height, float(rows.size() / 2)}, 0}, int(rows[0].size()),
                  int(rows.size())) {
    grid->init(getGridWidth(), getGridHeight());
    for (int y = 0; y < grid->h(); ++y)
      for (int x = 0; x < grid->w(); ++x)
        if (rows[y][x] != '0') grid->setData(x, y, 0);
    // The map is calculated from the walls present at this moment, so they have to be set before.
    auto map = make<PrecomputeMap>(grid);
    map->CalculateMap();
    setStaticCollisionData(grid);
    setPathFinder(make<PathFinder>("field", map));
  }
  Ref<CollisionData> grid = make<CollisionData>();
};

std::string points(const List<Vector3>& path) {
  std::string text;
  for (auto& point : path) text += toText(point);
  return text;
}

TEST(WorldGrid, ConvertsBetweenPositionsAndCells) {
  WorldGrid world("field", {}, 12, 20);
  // With 12 by 20 cells around 0,0, x is 0.2 + 6 = 6.2 and z is -0.7 + 10 = 9.3, hence cell 6,9.
  EXPECT_EQ(world.convertToGridPos({0.2f, 0, -0.7f}), (GridPos{6, 9}));
  EXPECT_TRUE(world.convertToScreenPos({6, 9}).Equals({0.5f, 0, -0.5f}));
  Vector3 outside{100, 3, -0.7f};
  EXPECT_FALSE(world.isValidPosInWorld(outside));
  world.clipPosInWorld(outside);
  EXPECT_TRUE(outside.Equals({5.5f, 0, -0.5f}));

  const PosRot center{{30, 4, -7}, 37};
  WorldGrid turned("field", center, 12, 20);
  Vector3 pos = turned.convertToScreenPos({2, 13});
  // Unrotated, the cell lies at 2.5 - 6 = -3.5 and 13.5 - 10 = 3.5 from the centre; the turn comes
  // before the shift.
  EXPECT_TRUE(pos.Equals(MathHelper::RotateVector({-3.5f, 0, 3.5f}, -37) + center.pos));
  EXPECT_EQ(turned.convertToGridPos(pos), (GridPos{2, 13}));
}

TEST(WorldGrid, ListsCellsRingByRing) {
  WorldGrid world("field", {}, 9, 9);
  List<GridPos> cells;
  // A range of 3.9 gives the cells with |x| + |y| up to 2, nearest first. Cells outside the grid,
  // such as -1,0, are listed too, so users have to check them.
  world.getGridPosList(cells, {0, 0}, 3.9f);
  EXPECT_THAT(cells, ElementsAre(GridPos{0, 0}, GridPos{1, 0}, GridPos{-1, 0}, GridPos{0, 1}, GridPos{0, -1},
                                 GridPos{2, 0}, GridPos{-2, 0}, GridPos{0, 2}, GridPos{0, -2}, GridPos{1, 1},
                                 GridPos{-1, 1}, GridPos{1, -1}, GridPos{-1, -1}));
  world.getGridPosList(cells, {4, 4}, 1.9f);
  EXPECT_THAT(cells, ElementsAre(GridPos{4, 4}));
}

TEST(WorldGrid, IsBlockedByWallsAndEntities) {
  Field world({"00000", "00000", "00001"});
  RectBoundCollider ring({1, 1}, {1, 1}, false), block({1, 1}, {1, 1}, true);
  world.addDynamicCollider(7, ring);
  EXPECT_THROW(world.addDynamicCollider(7, block), Error);
  // The ring blocks the cells around 1,1 but leaves that cell itself open, and the static data
  // knows nothing of it.
  EXPECT_TRUE(world.isMovable(1, 1));
  EXPECT_FALSE(world.isMovable(2, 1));
  EXPECT_TRUE(world.isStaticMovable(2, 1));
  EXPECT_TRUE(world.isMovable(3, 1));
  EXPECT_FALSE(world.isMovable(4, 2));
  EXPECT_FALSE(world.isMovable(5, 0));
  world.removeDynamicCollider(7);
  world.addDynamicCollider(7, block);
  EXPECT_FALSE(world.isMovable(1, 1));
  EXPECT_TRUE(world.isMovable(3, 1));
  world.removeDynamicCollider(7);
  GridCollider gate({1, 1}, 45, {3, 1});
  world.addDynamicCollider(7, gate);
  EXPECT_FALSE(world.isMovable(2, 0));
  EXPECT_TRUE(world.isMovable(2, 2));
  world.removeDynamicCollider(7);
  EXPECT_TRUE(world.isMovable(1, 1));
  world.addStaticCollider({1, 1});
  EXPECT_EQ(world.getStaticCollision(1, 1), CollisionData::Blocked);
  EXPECT_EQ(world.getStaticDistances(1, 1).GetDistance(Dir::Left), -1);  // unchanged, as the jump map ignores new walls
  EXPECT_THROW(world.getStaticDistances(5, 0), Error);
}

TEST(WorldGrid, FindsObstaclesOnStraightLines) {
  Field world({"000000", "001000", "000000", "100000", "000000"});
  struct {
    GridPos from, to;
    bool clear;
    // The last cell reached, which is filled in even if the line isn't clear. It is the start if
    // the first step fails.
    GridPos last;
  } table[] = {
      {{0, 0}, {5, 0}, true, {5, 0}},  {{0, 1}, {5, 1}, false, {1, 1}},
      {{1, 1}, {2, 2}, false, {1, 1}},  // would cut a corner
      {{2, 1}, {5, 1}, false, {2, 1}}, {{3, 2}, {4, 3}, true, {4, 3}},
      {{3, 2}, {5, 4}, false, {5, 4}},  // reaches its end at the border, but the diagonal step after it is blocked
  };
  for (auto& [from, to, clear, last] : table) {
    GridPos reached;
    EXPECT_EQ(world.getEndOfMovablePos(from, to, reached), clear) << toText(from);
    EXPECT_EQ(reached, last) << toText(from);
  }
  // A clear line returns the wanted position with its own height, a blocked one the centre of the
  // last free cell, here 1,1.
  EXPECT_TRUE(world.getCollidingPos({0.1f, 0, 0.1f}, {5.2f, 3, 0.3f}).Equals({5.2f, 3, 0.3f}));
  EXPECT_TRUE(world.getCollidingPos({0.1f, 0, 1.1f}, {5.2f, 3, 1.3f}).Equals({1.5f, 0, 1.5f}));
}

TEST(WorldGrid, FindsTheNearestWalkableCell) {
  Field world({"1100000000", "1100000000", "0000000000", "0000000000", "0000000000", "0000000000"});
  GridPos found;
  // Here false comes with a walkable cell that was found on the line, and true with a line that
  // has none, whose end is then the result.
  EXPECT_FALSE(world.getNearestMovablePosFromImmovable({0, 0}, {5, 0}, found));
  EXPECT_EQ(found, (GridPos{2, 0}));
  EXPECT_TRUE(world.getNearestMovablePosFromImmovable({0, 0}, {1, 0}, found));  // no cell of the line is walkable
  EXPECT_EQ(found, (GridPos{1, 0}));
  // Without a given end, true means that the cell had to be changed, and false, as for 7,1 below,
  // that it was walkable already.
  EXPECT_TRUE(world.getNearestMovablePosFromImmovable({0, 0}, found));  // towards the centre
  EXPECT_EQ(found, (GridPos{2, 1}));
  EXPECT_FALSE(world.getNearestMovablePosFromImmovable({7, 1}, found));
  EXPECT_EQ(found, (GridPos{7, 1}));
  EXPECT_TRUE(world.getNearestMovablePosFromImmovable(Vector3{0.1f, 0, 0.1f}).Equals({2.5f, 0, 1.5f}));
  EXPECT_TRUE(world.getNearestMovablePosFromImmovable(Vector3{7.1f, 5, 0.1f}).Equals({7.1f, 5, 0.1f}));
  // Doesn't take long, however far away the position is.
  EXPECT_TRUE(world.isMovable(world.getNearestMovablePosFromImmovable(Vector3{3e9f, 0, 0})));
}

TEST(WorldGrid, SlidesAlongWalls) {
  Field world({"000", "100", "000"});
  EXPECT_EQ(world.getSlidedPos({1.25f, 0, 1.25f}, {0.75f, 0, 1.5f}), (Vector3{1.25f, 0, 1.5f}));
  // Cell 1,1 is free but touches the wall. The stop is expected one row further, on the side to
  // which z leans: 1.75 goes to 2.5, and the exact middle goes to 0.5.
  EXPECT_TRUE(world.getSlidedStop({1.5f, 0, 1.5f}).Equals({1.5f, 0, 0.5f}));
  EXPECT_TRUE(world.getSlidedStop({1.5f, 0, 1.75f}).Equals({1.5f, 0, 2.5f}));
  Field closed({"1"});
  EXPECT_TRUE(closed.getSlidedStop({0.25f, 0, 0.5f}).Equals({0.25f, 0, 0.5f}));
}

TEST(WorldGrid, BuildsPathsAroundWalls) {
  Field world({"0000000", "0000000", "0011100", "0000000", "0000000"}, 2);
  List<Vector3> path;
  EXPECT_TRUE(world.buildPath3({3.5f, 0, 1.5f}, {3.25f, 9, 3.5f}, path));
  ASSERT_GE(path.size(), 2);
  EXPECT_TRUE(path.last().Equals({3.25f, 9, 3.5f}));
  Vector3 at{3.5f, 0, 1.5f};
  for (auto& point : path) {
    EXPECT_TRUE(world.getEndOfMovablePos(world.convertToGridPos(at), world.convertToGridPos(point))) << points(path);
    at = point;
  }
  EXPECT_EQ(path.first().y, 2);

  for (bool beautified : {false, true}) {
    // Start and target share cell 3,1, so the target is the only point. The longer path from
    // before is replaced.
    EXPECT_TRUE(world.buildPath3({3.5f, 0, 1.5f}, {3.25f, 0, 1.25f}, path, beautified));
    EXPECT_EQ(points(path), points({{3.25f, 0, 1.25f}}));
  }
  // From inside a wall, the path starts at a neighbouring cell.
  EXPECT_TRUE(world.buildPath3({4.5f, 0, 2.5f}, {6.5f, 0, 2.5f}, path));
  EXPECT_TRUE(path.last().Equals({6.5f, 0, 2.5f}));
}

TEST(WorldGrid, LeavesThePathUnchangedIfThereIsNone) {
  Field world({"00100", "00100", "00100"});
  LogLines log;
  List<Vector3> path{{1, 2, 3}};
  EXPECT_FALSE(world.buildPath3({0.5f, 0, 0.5f}, {4.5f, 0, 0.5f}, path, true, {}, false));
  EXPECT_THAT(log.take(), IsEmpty());
  EXPECT_FALSE(world.buildPath3({0.5f, 0, 0.5f}, {4.5f, 0, 0.5f}, path));
  EXPECT_THAT(log.take(), ElementsAre("findPath failed field:0,0-4,0"));
  world.setPathFinder(nullptr);
  EXPECT_FALSE(world.buildPath3({0.5f, 0, 0.5f}, {1.5f, 0, 0.5f}, path));
  EXPECT_EQ(points(path), points({{1, 2, 3}}));
}

TEST(NavPath, MovesFromPointToPoint) {
  WorldGrid open("field", {}, 100, 100);
  NavPath path;
  path.paths = {{0, 0, 0}, {0, 0, 0}, {10, 0, 0}};
  int next = 0;
  EXPECT_TRUE(path.move(0, {}, next, open).Equals({}));
  EXPECT_EQ(next, 0);
  // Points at zero distance are skipped within a single step, so next goes from 0 to 2.
  Vector3 pos = path.move(4, {}, next, open);
  EXPECT_EQ(pos, (Vector3{4, 0, 0}));
  EXPECT_EQ(next, 2);
  pos = path.move(10, pos, next, open);
  EXPECT_EQ(pos, (Vector3{10, 0, 0}));
  EXPECT_TRUE(path.isArrived(next));
  EXPECT_TRUE(path.move(1, pos, next, open).Equals(pos));
  next = -1;
  EXPECT_TRUE(path.move(1, {}, next, open).Equals({}));
}

TEST(NavPath, SlidesAlongObstacles) {
  Field world({"0000", "0010", "0000", "0000"});
  NavPath path;
  path.setCustomPath({3.5f, 0, 3.0f});
  int next = 0;
  // A step that would enter the wall moves only along z.
  Vector3 pos = path.move(0.5f, {1.9f, 0, 1.4f}, next, world);
  EXPECT_FLOAT_EQ(pos.x, 1.9f);
  // The target is 1.6 away in both directions, so a step of 0.5 is 0.354 in each. x would become
  // 2.254 and enter the wall 2,1; z still gets only its own share, not the whole 0.5.
  EXPECT_FLOAT_EQ(pos.z, 1.4f + 0.5f * MathHelper::Sqrt(0.5f));
}

TEST(NavPath, IsBuiltAtTheHeightOfItsStart) {
  WorldGrid open("field", {}, 100, 100);
  auto path = NavPath::buildPath(open, {0, 1, 0}, {5, 3, 5});
  EXPECT_TRUE(path->target().Equals({5, 1, 5}));
  NavPath copy;
  copy.SetFrom(path.get());
  copy.clear();
  // Clearing the copy leaves the original alone, so SetFrom copies the points instead of sharing
  // the list.
  EXPECT_EQ(path->paths.size(), 1);
  EXPECT_TRUE(copy.isArrived(0) && copy.isArrived(-1));
  EXPECT_THROW(copy.target(), Error);

  Vector3 pos;
  float moved = 0;
  EXPECT_FALSE(NavPath::doMove(2, pos, {3, 0, 0}, moved));
  EXPECT_TRUE(pos.Equals({2, 0, 0}));
  // Only 1 of the 2 is needed to arrive, and moved holds this last step, not the sum of both.
  EXPECT_TRUE(NavPath::doMove(2, pos, {3, 0, 0}, moved));
  EXPECT_EQ(moved, 1);
}

}  // namespace
}  // namespace KelvoBattleLib
