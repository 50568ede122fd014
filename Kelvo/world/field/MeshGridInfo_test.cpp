/*
 * Checks that grass survives the way from the old format through runs to the new format and back,
 * and that damaged files are either refused or read without leaving the bounds of a block. Both
 * tests start from the same small meadow. Damage is applied in three ways: chosen values at known
 * places, every possible truncation, and random bytes.
 */
#include "Kelvo/world/field/MeshGridInfo.h"

#include <gmock/gmock.h>

#include <cstring>
#include <random>

#include "TovakCoreLib/log/LogLines.h"

namespace Kelvo {
namespace {

using testing::ElementsAre;
using Cells = std::vector<MeshGridInfo::VertInfo>;

// `same` is within 0.01 of `low` and must share its height. `high` is 0.015 or more away from
// both, and needs its own.
constexpr MeshGridInfo::VertInfo none, low{true, 0.5f}, same{true, 0.505f}, high{true, 0.52f};

// Returns two blocks of 4 x 3 cells with two heights.
MeshGridInfo meadow() {
  MeshGridInfo grid;
  grid.startPos = {10, 0, -5};
  for (int i = 0; i < 2; ++i)
    grid.blocks.push_back({.startPos = {4.f * float(i), 0, 0},
                           .width = 4,
                           .height = 3,
                           .cellSize = {1, 0.5f},
                           .vertInfoList = {none, low, low, same, low, high, none, none, none, none, none, low}});
  return grid;
}

// Draws a block as text, row by row: '.' for no grass, 'v' for a low blade and '^' for a high one.
// The limit of 0.51 lies between the two heights in the table.
std::string cellsOf(const MeshGridInfo& grid, const MeshGridInfo::MeshInfo& block) {
  std::string cells(size_t(block.width * block.height), '.');
  block.eachCell([&](int column, int row, uint16_t height) {
    cells[size_t(row * block.width + column)] =
        MeshGridInfo::GetHeightValue(grid.heightTable, height) > 0.51f ? '^' : 'v';
  });
  return cells;
}

TEST(MeshGridInfo, ConvertsOldCellsToRuns) {
  auto grid = meadow();
  auto old = MeshGridInfo::readLegacy(grid.writeLegacy());
  EXPECT_EQ(old.blocks[1].vertInfoList, grid.blocks[1].vertInfoList);
  EXPECT_EQ(old.blocks[1].startPos, Vector3(4, 0, 0));

  old.convertLegacy();
  EXPECT_THAT(old.heightTable, ElementsAre(0.5f, 0.52f)) << "all blocks must share one table";
  // Pairs of index and length. The lengths 1 + 4 + 1 + 5 + 1 add up to the 12 cells.
  EXPECT_THAT(old.blocks[1].grassBuffer, ElementsAre(0, 1, 1, 4, 2, 1, 0, 5, 1, 1));
  auto file = old.write();
  ASSERT_TRUE(MeshGridInfo::isCurrent(file));
  auto now = MeshGridInfo::read(file);
  EXPECT_EQ(now.startPos, grid.startPos);
  ASSERT_EQ(now.blocks.size(), 2);
  for (auto& block : now.blocks) {
    EXPECT_EQ(cellsOf(now, block), ".vvvv^.....v");
    EXPECT_EQ(block.cellSize, Vector2(1, 0.5f));
  }
  // After 5 empty cells, the run of 300 is cut to the 7 that are left. Index 9 isn't in the table,
  // but belongs to no cell, so the file is still accepted.
  now.blocks[0].grassBuffer = {0, 5, 1, 300, 9, 9};  // runs beyond the last cell are ignored
  EXPECT_EQ(cellsOf(now, MeshGridInfo::read(now.write()).blocks[0]), ".....vvvvvvv");
}

TEST(MeshGridInfo, RefusesDamagedFiles) {
  auto grid = meadow();
  grid.convertLegacy();
  auto file = grid.write();
  auto with = [&](size_t place, int32_t value) {
    auto bad = file;
    std::memcpy(bad.data() + place, &value, sizeof value);
    return bad;
  };
  LogLines log;
  auto other = file;
  other[3] = 2;  // a newer version
  EXPECT_EQ(MeshGridInfo::read(other).blocks.size(), 2);
  EXPECT_EQ(log.take().size(), 1);

  // Offset of the first block: signature and version, number of heights, two heights, start
  // position, and number of blocks, which is 32 bytes. In the block, the width is at 12, the
  // number of run values at 28, and the first run at 32.
  size_t block = 4 + 4 + 2 * 4 + 12 + 4;
  for (auto& [place, value] : {std::pair<size_t, int32_t>(4, 1 << 30),  // number of heights
                               {4, -1},
                               {block - 4, 1 << 30},
                               {block + 12, 1 << 30},  // number of cells
                               {block + 12, -4},
                               {block + 28, 1 << 30},  // number of runs
                               {block + 28, 9},
                               {block + 32, 0x00010007}})  // an unknown height
    EXPECT_THROW(MeshGridInfo::read(with(place, value)), Error) << place << " " << value;
  // The counts in the file promise all its bytes up to the last one, so a file that is shorter by
  // even one byte must be refused.
  for (size_t size = 0; size < file.size(); ++size)
    EXPECT_THROW(MeshGridInfo::read(ByteView(file).first(size)), Error) << size;

  std::mt19937 random(7);
  for (int i = 0; i < 20'000; ++i) {
    auto bad = file;
    // Changes one to three bytes, but spares the signature, without which `read` would give up at
    // once. The fixed seed makes a failure repeatable.
    for (int changes = 1 + i % 3; changes > 0; --changes) bad[3 + random() % (bad.size() - 3)] = uint8_t(random());
    for (bool isOld : {false, true}) try {
        auto found = isOld ? MeshGridInfo::readLegacy(bad) : MeshGridInfo::read(bad);
        found.convertLegacy();
        for (auto& one : found.blocks)
          one.eachCell([&](int column, int row, uint16_t) { ASSERT_TRUE(column < one.width && row < one.height); });
      } catch (const Error&) {
      }
  }
}

}  // namespace
}  // namespace Kelvo
