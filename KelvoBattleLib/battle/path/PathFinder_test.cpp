/*
 * Checks the precomputed jump maps first and then the searches that run on them. Most tests share
 * the grid oneWall, small enough to work out its distances and paths by hand. Expected paths are
 * fixed cell by cell, because the results must match the server's; a random test covers grids that
 * nobody has worked out.
 */
#include "KelvoBattleLib/battle/path/PathFinder.h"

#include <gmock/gmock.h>

#include <random>
#include <thread>

#include "TovakCoreLib/log/LogLines.h"

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using Rows = std::vector<std::string_view>;
using Distances = std::array<int16_t, 8>;

// In these rows 1 is a wall and 0 is free, whereas in a CollisionData a cell set to 0 is the wall.
const Rows oneWall = {"00000", "01000", "00000"};

Ref<PrecomputeMap> computed(const Rows& rows) {
  auto map = make<PrecomputeMap>(rows);
  map->CalculateMap();
  return map;
}

std::string cells(const List<GridPos>& path) {
  std::string text;
  for (GridPos cell : path) text += (text.empty() ? "" : " ") + toText(cell);
  return text;
}

std::string path(const Rows& rows, GridPos s, GridPos g, bool jumpPointOnly) {
  // The leftover cell shows that GetPath() empties the list, even when it fails.
  List<GridPos> found{{7, 7}};
  bool success = PathFinder("field", computed(rows)).GetPath(s, g, found, jumpPointOnly);
  return success ? cells(found) : "none" + cells(found);
}

TEST(PrecomputeMap, ComputesJumpDistances) {
  // Index and bit 0 stand for down, followed by down-right, right, up-right, up, up-left, left and
  // down-left. A positive distance leads to a jump point, a negative one to the last free cell.
  // From row 0, column 2 of oneWall, the 2 for down reaches the jump point in row 2, and the -2
  // for right ends at the edge. Blocked is 184 there, which leaves bits 0, 1, 2 and 6 open.
  struct {
    Rows rows;
    int r, c, blocked;
    Distances distances;
  } table[] = {
      {{"0"}, 0, 0, 255, {}},
      {{"00000"}, 0, 2, 187, {0, 0, -2, 0, 0, 0, -2, 0}},
      {oneWall, 0, 0, 250, {2, 0, 2}},
      {oneWall, 0, 2, 184, {2, -2, -2, 0, 0, 0, 2, 0}},
      {oneWall, 1, 3, 0, {-1, -1, -1, -1, -1, 1, -1, 1}},
      {oneWall, 2, 2, 163, {0, 0, -2, -2, 2, 0, 2, 0}},
      {oneWall, 1, 1, 255, {}},
  };
  for (auto& [rows, r, c, blocked, distances] : table) {
    auto map = computed(rows);
    EXPECT_EQ(map->at(r, c).jumpDistance, distances) << r << "," << c;
    EXPECT_EQ(map->at(r, c).blockedDirectionBitfield, blocked) << r << "," << c;
  }
}

TEST(PrecomputeMap, PrintsCellsSideBySide) {
  auto map = computed(oneWall);
  testing::internal::CaptureStdout();
  // The first line shows the open directions, so the blocked 184 (B8) becomes 47. Below, each cell
  // has a 3 x 3 block with up-left in its first corner and a gap in the middle.
  PrecomputeMap::PrintCompare(map->at(0, 2), map->at(1, 3));
  EXPECT_EQ(testing::internal::GetCapturedStdout(),
            "47  FF\n0\t0\t0\t1\t-1\t-1\t\n2\t\t-2\t-1\t\t-1\t\n0\t2\t-2\t1\t-1\t-1\t\n");
}

TEST(PrecomputeMap, IsStoredWithoutWallsAndBlockedDirections) {
  EXPECT_THAT(computed({"0"})->SaveMap(), ElementsAre(0xFF));
  auto row = computed({"00100"})->SaveMap();
  // Each free cell has its blocked bits, then two bytes per open direction. 251 leaves only right
  // open and 191 only left, each with distance -1 (FF FF). The wall in the middle takes no bytes.
  EXPECT_THAT(row, ElementsAre(251, 0xFF, 0xFF, 191, 0xFF, 0xFF, 251, 0xFF, 0xFF, 191, 0xFF, 0xFF));

  auto map = computed(oneWall);
  PrecomputeMap loaded(oneWall);
  loaded.LoadMap(map->SaveMap());
  for (int r = 0; r < 3; ++r)
    for (int c = 0; c < 5; ++c)
      if (map->IsEmpty(r, c)) EXPECT_EQ(loaded.at(r, c), map->at(r, c)) << r << "," << c;
}

TEST(PrecomputeMap, IsComputedWhenTheFileDoesNotFit) {
  auto good = computed(oneWall)->SaveMap();
  auto cut = good;
  cut.pop_back();
  // An empty file, one that lacks its last byte, and the map of a grid without the wall.
  for (auto& file : {std::vector<uint8_t>(), cut, computed({"00000", "00000", "00000"})->SaveMap()}) {
    LogLines log;
    PrecomputeMap map(oneWall);
    EXPECT_THROW(map.LoadMap(file), Error);
    // Uses the map on which LoadMap() has just failed, so nothing half read may survive the
    // computation.
    map.LoadOrCalculateMap(file, "forest");
    EXPECT_EQ(map.SaveMap(), good);
    EXPECT_THAT(log.take(), ElementsAre(testing::HasSubstr("forest")));
  }
}

// The order matters as much as the set: the search takes the cell pushed last from its stack
// first, and of two equally cheap ways to a cell it keeps the earlier one. Another order could
// give other paths than the server's.
TEST(PrecomputeMap, OrdersTheDirectionsToExplore) {
  using enum Dir::Value;
  auto open = [](std::initializer_list<int> dirs) {
    // Starts with all directions blocked and clears one bit for each open one: down and up (bits 0
    // and 4) give 238.
    int blocked = 255;
    for (int dir : dirs) blocked &= ~(1 << dir);
    return uint8_t(blocked);
  };
  struct {
    uint8_t blocked;
    Dir::Value travelled;
    std::vector<Dir::Value> expected;
  } table[] = {
      {0, Down, {Down}},
      {40, Down, {Right, DownRight, Down, DownLeft, Left}},
      {2, DownRight, {Down, Right}},
      {0, UpLeft, {Up, UpLeft, Left}},
      {255, Up, {}},
      {255, UpRight, {}},
      {open({Down, Up}), Right, {Down, Up}},
      {open({Down, Up}), Left, {Down, Up}},
      {open({Right, Left}), Down, {Right, Left}},
      {open({Right, Left}), Up, {Right, Left}},
      {open({Right, Up, Left}), Up, {Right, Up, Left}},
      {open({Right, UpRight, Up, Left}), Up, {Left, Up, UpRight, Right}},
      {open({Down, DownLeft, Left, Up}), Left, {Down, DownLeft, Left, Up}},
  };
  for (auto& [blocked, travelled, expected] : table) {
    auto found = directionsToExplore(blocked, travelled);
    EXPECT_EQ(std::vector(found.begin(), found.end()), expected) << int(blocked) << " " << int(travelled);
  }
}

TEST(PathFinder, FindsTheSamePathsAsTheServer) {
  const Rows open = {"00000", "00000", "00000"};
  const Rows closed = {"00000", "00010", "00101", "00010"};
  struct {
    Rows rows;
    GridPos s, g;
    std::string jumps, all;
  } table[] = {
      {open, {0, 0}, {4, 0}, "0,0", "0,0 1,0 2,0 3,0"},
      {oneWall, {0, 0}, {4, 0}, "0,0 0,2 2,2", "0,0 0,1 0,2 1,2 2,2 3,1"},
      {open, {0, 0}, {0, 0}, "", ""},
      {oneWall, {1, 1}, {1, 1}, "", ""},
      {open, {0, 0}, {5, 0}, "none", "none"},
      {open, {0, -1}, {1, 0}, "none", "none"},
      {open, {0, 0}, {65536, 0}, "none", "none"},
      {oneWall, {0, 0}, {1, 1}, "none", "none"},
      {oneWall, {1, 1}, {0, 0}, "none", "none"},
      {closed, {0, 0}, {3, 2}, "none", "none"},
  };
  for (auto& [rows, s, g, jumps, all] : table) {
    EXPECT_EQ(path(rows, s, g, true), jumps);
    EXPECT_EQ(path(rows, s, g, false), all);
  }
}

// Compares with a flood fill: a path is found exactly if there is one, stays on walkable cells and cuts no corners.
TEST(PathFinder, FindsAPathWheneverThereIsOne) {
  constexpr int size = 12;
  std::mt19937 random(5);
  int found = 0, closed = 0;
  for (int round = 0; round < 300; ++round) {
    auto grid = make<CollisionData>();
    grid->init(size, size);
    for (int i = 0; i < size * size; ++i)
      if (random() % 100 < 35) grid->setData(i % size, i / size, 0);
    auto map = make<PrecomputeMap>(grid);
    map->CalculateMap();
    auto canStep = [&](GridPos a, GridPos b) {
      // A diagonal step needs both cells beside it to be free. For a straight step these are the
      // two ends themselves. The flood fill also asks about cells beyond the edge, which must not
      // count as empty.
      return std::abs(a.X - b.X) <= 1 && std::abs(a.Y - b.Y) <= 1 && map->IsEmpty(b.Y, b.X) && map->IsEmpty(a.Y, b.X) &&
             map->IsEmpty(b.Y, a.X);
    };
    GridPos s{int(random() % size), int(random() % size)}, g{int(random() % size), int(random() % size)};
    if (map->IsWall(s.Y, s.X) || s == g) continue;
    std::vector<GridPos> reached{s};
    // The list grows during the loop and serves as the queue, hence the index instead of
    // iterators.
    for (size_t i = 0; i < reached.size(); ++i)
      for (int dir = 0; dir < Dir::All; ++dir) {
        GridPos next{reached[i].X + Dir::colStep[dir], reached[i].Y + Dir::rowStep[dir]};
        if (canStep(reached[i], next) && std::ranges::find(reached, next) == reached.end()) reached.push_back(next);
      }
    bool reachable = std::ranges::find(reached, g) != reached.end();

    List<GridPos> way;
    ASSERT_EQ(PathFinder("field", map).GetPath(s, g, way, false), reachable) << round;
    ++(reachable ? found : closed);
    if (!reachable) continue;
    ASSERT_EQ(way.first(), s);
    // GetPath() leaves out the goal, so it is added to check the last step too.
    way.add(g);
    for (int i = 1; i < way.size(); ++i) ASSERT_TRUE(canStep(way[i - 1], way[i])) << round << ": " << cells(way);
  }
  // Makes sure that both outcomes came up often enough for the test to mean something.
  EXPECT_GT(found, 50);
  EXPECT_GT(closed, 50);
}

TEST(PathFinder, VisitsNoCellIfTheGoalIsOutside) {
  PathFinder finder("field", computed(oneWall));
  List<GridPos> way;
  finder.GetPath({0, 0}, {4, 0}, way, true);
  // A real search counts at least its start and goal. Seeing more first proves that the 0 below
  // was set by the rejected call.
  EXPECT_GT(PathFinder::nodeCount(), 2);
  finder.GetPath({0, 0}, {5, 0}, way, true);
  EXPECT_EQ(PathFinder::nodeCount(), 0);
}

TEST(PathFinder, SearchesOnSeveralThreadsAtOnce) {
  const PathFinder finder("field", computed(oneWall));
  auto walk = [&](GridPos s, GridPos g, std::string expected) {
    List<GridPos> way;
    for (int i = 0; i < 2000; ++i) {
      ASSERT_TRUE(finder.GetPath(s, g, way, true));
      ASSERT_EQ(cells(way), expected);
    }
  };
  // Both threads share the finder but ask for different paths, so mixed-up search state would show
  // in the cells.
  std::thread other(walk, GridPos{4, 0}, GridPos{3, 0}, "4,0");
  walk({0, 0}, {4, 0}, "0,0 0,2 2,2");
  other.join();
}

TEST(PathFinder, ReportsUnusuallyLargeSearches) {
  // Each isolated wall makes four jump points.
  constexpr int size = 181;
  auto grid = make<CollisionData>();
  grid->init(size, size);
  for (int y = 1; y < size; y += 3)
    for (int x = 1; x < size; x += 3) grid->setData(x, y, 0);
  auto map = make<PrecomputeMap>(grid);
  map->CalculateMap();

  std::vector<std::string> reports;
  PathFinder::ErrorHandler handler = [&](const Text& error, const Text& args) {
    reports.push_back(std::string(error) + ": " + std::string(args));
  };
  PathFinder::addErrorHandler(handler);
  int nodes = 0;
  // The limit for reports is kept per thread, so a new thread starts with the default.
  std::thread([&] {
    PathFinder finder("maze", map);
    List<GridPos> way;
    // The goal is a wall, so the search visits all it can reach. The second one adds no report,
    // since the first has raised the limit far enough.
    for (int i = 0; i < 2; ++i) EXPECT_FALSE(finder.GetPath({0, 0}, {1, 1}, way, true));
    nodes = PathFinder::nodeCount();
  }).join();
  // The handlers are shared by all threads and outlive this test, but this one refers to its local
  // variables.
  PathFinder::removeErrorHandler(handler);
  ASSERT_GT(nodes, 7000);
  // One report for each 1000 nodes begun above 6000: 7500 nodes give 2499 / 1000 = 2, raised at
  // nodes 6001 and 7001.
  EXPECT_EQ(int(reports.size()), (nodes - 6000 + 999) / 1000);
  EXPECT_EQ(reports[0], "Reallocating PathfindinNode: 6000 maze 0,0 1,1");
  EXPECT_EQ(reports[1], "Reallocating PathfindinNode: 7000 maze 0,0 1,1");
}

}  // namespace
}  // namespace KelvoBattleLib
