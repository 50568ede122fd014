/*
 * Checks how a grid is loaded, saved, drawn on and searched for enclosed cells. Each test builds
 * its own small grid, so the expected cells can be followed by hand.
 */
#include "KelvoBattleLib/battle/path/CollisionData.h"

#include <gmock/gmock.h>

namespace KelvoBattleLib {
namespace {

using testing::ElementsAre;
using Bytes = std::vector<uint8_t>;

TEST(CollisionData, IsStoredColumnByColumn) {
  const Bytes file = {2, 0, 0, 0, 3, 0, 0, 0, 10, 11, 12, 13, 14, 15};
  CollisionData grid;
  grid.Load(file);
  EXPECT_EQ(grid.w(), 2);
  EXPECT_EQ(grid.h(), 3);
  // The file holds 10, 11, 12 for column 0 and then 13, 14, 15 for column 1, while Datas() runs
  // row by row.
  EXPECT_THAT(grid.Datas(), ElementsAre(10, 13, 11, 14, 12, 15));
  EXPECT_EQ(grid.getData(1, 2), 15);
  for (GridPos outside : {GridPos{-1, 0}, {2, 0}, {0, 3}, {0, -1}}) {
    EXPECT_EQ(grid.getData(outside.X, outside.Y), 0);
    EXPECT_THROW(grid.setData(outside.X, outside.Y, 1), Error);
  }
  EXPECT_EQ(grid.Save(), file);

  // A width of 0 needs no cell bytes, so this loads, but the grid doesn't count as valid.
  grid.Load(Bytes{0, 0, 0, 0, 9, 0, 0, 0});
  EXPECT_EQ(grid.h(), 9);
  EXPECT_FALSE(grid.IsValid());
}

TEST(CollisionData, RejectsTruncatedFilesAndInvalidSizes) {
  CollisionData grid;
  grid.init(3, 2);
  // In order: no header, a header one byte short, one cell instead of two, width -1, height 32768
  // without any cells, and 32767 x 32767 with a single cell.
  for (Bytes file :
       {Bytes{}, Bytes{1, 0, 0, 0, 1, 0, 0}, Bytes{1, 0, 0, 0, 2, 0, 0, 0, 1}, Bytes{255, 255, 255, 255, 1, 0, 0, 0},
        Bytes{0, 0, 0, 0, 0, 128, 0, 0}, Bytes{255, 127, 0, 0, 255, 127, 0, 0, 1}}) {
    EXPECT_THROW(grid.Load(file), Error);
    // A failed load must leave the old 3 x 2 grid as it was.
    EXPECT_THAT(grid.Save(), ElementsAre(3, 0, 0, 0, 2, 0, 0, 0, 1, 1, 1, 1, 1, 1));
  }
}

TEST(CollisionData, DrawsLinesWithoutGaps) {
  struct {
    GridPos from, to;
    Bytes rows;
  } table[] = {
      {{0, 0}, {0, 3}, {9, 1, 1, 1, 9, 1, 1, 1, 9, 1, 1, 1, 9, 1, 1, 1}},
      {{0, 0}, {2, 1}, {9, 9, 1, 1, 9, 9, 9, 9, 1, 1, 9, 1, 1, 1, 1, 1}},
      {{2, 2}, {2, 2}, {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 9, 1, 1, 1, 1, 1}},
  };
  for (auto& [from, to, rows] : table) {
    CollisionData grid;
    grid.init(4, 4);
    grid.setDataInLine(from, to, 9);
    EXPECT_THAT(grid.Datas(), testing::ElementsAreArray(rows));
    EXPECT_TRUE(grid.IsValid());
  }
}

TEST(CollisionData, FindsOutWhetherWallsEncloseACell) {
  CollisionData grid;
  grid.init(20, 20);
  auto wall = [&](GridPos a, GridPos b) { grid.setDataInLine(a, b, CollisionData::Blocked); };
  wall({8, 8}, {12, 8});
  wall({8, 12}, {12, 12});
  wall({8, 8}, {8, 12});
  wall({12, 8}, {12, 12});
  auto isUnclosed = [&](int x, int y) {
    std::vector<Tuple2> history;
    return grid.Unclosed(x, y, history, 5);
  };
  EXPECT_FALSE(isUnclosed(10, 10));
  // False doesn't prove an enclosure: a wall cell and a cell outside the grid give it too.
  EXPECT_FALSE(isUnclosed(8, 8));
  EXPECT_FALSE(isUnclosed(-1, 3));
  EXPECT_TRUE(isUnclosed(7, 10));
  grid.setData(12, 10, CollisionData::Movable);
  EXPECT_TRUE(isUnclosed(10, 10));
}

}  // namespace
}  // namespace KelvoBattleLib
