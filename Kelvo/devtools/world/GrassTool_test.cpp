/*
 * Tests scanning, file conversion and masks on tiny scenes. The scan runs over a ground with a
 * known texture and writes each section as a string of 9 cells, with a dot where nothing grows.
 */
#include "Kelvo/devtools/world/GrassTool.h"

#include "engine/platform/Files.h"
#include "engine/view/Renderer.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/world/field/FieldSettings.h"

namespace Kelvo {
namespace {

struct GrassToolTest : KelvoTest {
  // Creates a square of 4 x 4 at a height. Its texture has two columns, and grass grows on the right one.
  static MeshRenderer& ground(const char* name, float height, int layer) {
    auto& node = create(name);
    node.setPos({0, height, 0});
    node.layer = layer;
    auto& renderer = node.add<MeshRenderer>();
    renderer.mesh = make<Mesh>();
    // In this order, both triangles face up; the scan would skip them the other way round.
    renderer.mesh->vertices = {{0, 0, 0}, {0, 0, 4}, {4, 0, 4}, {4, 0, 0}};
    renderer.mesh->uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    renderer.mesh->parts.add({.triangles = {0, 1, 2, 0, 2, 3}});
    auto material = make<Material>("Simple");
    material->setTexture(Material::mainPicture, make<Texture>(2, 1, Bytes{255, 0, 0, 255, 255, 255, 255, 255}));
    renderer.materials.add(material);
    return renderer;
  }
};

TEST_F(GrassToolTest, FindsWhiteGround) {
  if (!layerNames().contains("map")) layerNames().add("map");
  int map = layerNamed("map");
  auto& terrain = ground("AddGround", 1, map).node();
  // The roof is above the ground and below the limit of 10, so only its layer keeps it from hiding
  // the grass.
  ground("roof", 3, 0);
  GrassScan scan(terrain);
  scan.SubCellCountX = scan.SubCellCountY = 3;
  scan.CellCountX = scan.CellCountY = 6;
  auto cells = [&] {
    scan.CreateMeshInfo(10);
    std::string found(9, '.');
    // Each scan appends a block, even for a section scanned before, so the newest is at the end.
    auto& last = scan.grid.blocks.back();
    last.eachCell([&](int x, int z, uint16_t height) { found[size_t(z * 3 + x)] = char('0' + height); });
    return found;
  };
  // At x = 0, 1 and 2, the texture position is 0, 0.25 and 0.5. Times 2 columns and rounded, this
  // gives the texels 0, 1 and 1, so grass starts at x = 1.
  EXPECT_EQ(cells(), ".11.11.11");
  // The ground is as high as the terrain's node, so its relative height is 0.
  EXPECT_EQ(scan.grid.heightTable[0], 0);
  scan.MoveStep();
  EXPECT_EQ(cells(), "11.11.11.") << "no grass beyond the ground";
  ground("wall", 2, map);
  EXPECT_EQ(cells(), ".........") << "no grass on or below a wall";
  // There are 2 x 2 sections. The steps lead from section 1 to 2 and 3, and the last one changes
  // nothing.
  for (auto [columns, rows] : {std::pair(0, 1), {1, 1}, {1, 1}}) {
    scan.MoveStep();
    EXPECT_EQ(scan.GetStepOffset(), Vector3(3.f * float(columns), 0, 3.f * float(rows)));
  }
}

TEST_F(GrassToolTest, ConvertsLegacyFiles) {
  auto folder = blankDevice.folder + "/grass";
  MeshGridInfo grid;
  grid.blocks.push_back({.width = 2, .height = 1, .vertInfoList = {{}, {true, 0.5f}}});
  saveGrass(grid, folder, "Hill", true);
  files::write(folder + "/Bad.zip", std::string_view("no archive"));
  auto later = MeshGridInfo().write();
  // The fourth byte is the version, and migrateGrass stops at anything but 1.
  later[3] = 2;
  files::write(folder + "/Later.zip", later);
  EXPECT_EQ(migrateGrass(folder), 0);
  files::remove(folder + "/Later.zip");
  EXPECT_EQ(MeshGridInfo::read(files::read(folder + "/Hill.zip"), "Hill").blocks[0].vertInfoList.size(), 2);
  EXPECT_EQ(migrateGrass(folder), 1);
  auto now = MeshGridInfo::read(files::read(folder + "/Hill.zip"));
  EXPECT_EQ(now.blocks[0].grassBuffer, (std::vector<uint16_t>{0, 1, 1, 1}));
  EXPECT_EQ(files::readText(folder + "/Bad.zip"), "no archive");
}

TEST_F(GrassToolTest, MasksIncludeTheirEdges) {
  auto& mask = create("mask");
  for (auto& corner : {Vector3(0, 0, 0), {4, 0, 0}, {5, 0, 3}, {2, 0, 5}, {-1, 0, 3}}) {
    auto& node = create("corner", &mask);
    node.setPos(corner);
    node.add<SplineControllPoint>();
  }
  auto parts = MakeTraianglesFromMaskPoly();
  ASSERT_EQ(parts.size(), 3);
  EXPECT_TRUE(parts[0].contains({2, 0}));
  EXPECT_TRUE(parts[0].contains({4, 1}));
  // This point is inside the mask, but in its third triangle, not in the first one with the
  // corners (0, 0), (4, 0) and (5, 3).
  EXPECT_FALSE(parts[0].contains({0, 1}));
}

}  // namespace
}  // namespace Kelvo
