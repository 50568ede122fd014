/*
 * Checks grass at three levels: the mesh built from a single block, the component that loads a
 * scene's grass file, and the random wind values. The fixture registers a scene with a camera and
 * the grass component, and points the asset folder at a directory of its own. `open` writes a file
 * there, loads the scene and runs frames, because the parts are created over several of them. The
 * tests then read the result through the component's static instance.
 */
#include "Kelvo/world/field/MakeTerrainMesh.h"

#include <algorithm>

#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/scene/Scene.h"
#include "engine/view/Camera.h"
#include "engine/view/Window.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/world/field/WeatherData.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"

namespace Kelvo {
namespace {

MeshGridInfo::MeshInfo block(const Vector3& pos, std::vector<uint16_t> runs, int size = 4) {
  return {.startPos = pos, .width = size, .height = size, .grassBuffer = std::move(runs)};
}

TEST(GrassMesh, PositionDeterminesTheShapeOfABlade) {
  // The runs cover 1 + 14 cells and then 5 more, but a 4 x 4 block has only one cell left. So
  // there are blades in cells 0 and 15, which gives two copies.
  auto field = block({}, {1, 1, 0, 14, 1, 5});
  for (bool wave : {false, true}) {
    auto mesh = GrassMeshCreateUtil::CreateMesh(field, {0.f}, wave);
    ASSERT_EQ(mesh->vertices.size(), 7) << "the mesh must contain a single blade, which is drawn for each cell";
    ASSERT_EQ(mesh->copies.size(), 2);
    EXPECT_EQ(mesh->parts[0].triangles.last(), 6);
    // Vertex 3 is on the right edge, a third of the way up, and vertex 6 is the tip in the middle.
    EXPECT_EQ(mesh->uvs[3], Vector2(1, 1 / 3.f));
    EXPECT_EQ(mesh->uvs[6], Vector2(0.5f, 1));
    auto &first = mesh->copies[0], &last = mesh->copies[1];
    if (wave) {
      // Cell 15 is in column 15 % 4 = 3 and row 15 / 4 = 3.
      EXPECT_EQ(last.pos, Vector3(3, 0, 3));
    } else {  // the first blade is at 0, so all its random values are 0
      EXPECT_EQ(first.pos, Vector3());
      EXPECT_NEAR(first.scale.x, 0, 1e-5f);
      // Multiplying the scale by the vertex gives the final size, so the test doesn't depend on
      // how the size is divided between the two.
      EXPECT_NEAR(first.scale.y * mesh->vertices[6].y, 0.2f, 1e-5f);
      EXPECT_NEAR(first.scale.z * (mesh->vertices[0] - mesh->vertices[1]).magnitude(), 0.06f, 1e-5f);
      EXPECT_NE(last.turn, 0);
    }
    EXPECT_GE(mesh->bounds.max().y, 0.2f);
    // A second mesh of the same block must have the same random sizes, or the grass would change
    // whenever it is loaded again.
    EXPECT_EQ(last.scale, GrassMeshCreateUtil::CreateMesh(field, {0.f}, wave)->copies[1].scale);
  }
  EXPECT_TRUE(GrassMeshCreateUtil::IsNullMesh(block({}, {0, 16})));
  EXPECT_FALSE(GrassMeshCreateUtil::IsNullMesh(field));

  // The 3 x 3 points enclose 2 x 2 squares of two triangles, hence 4 * 6 indices. The last point
  // is a corner of one square only, so removing it leaves 3 * 6.
  MeshGridInfo::MeshInfo old{.width = 3, .height = 3, .vertInfoList = {9, {true, 0.5f}}};
  EXPECT_EQ(GrassMeshCreateUtil::CreateSurface(old)->parts[0].triangles.size(), 4 * 6);
  old.vertInfoList[8] = {};
  EXPECT_EQ(GrassMeshCreateUtil::CreateSurface(old)->parts[0].triangles.size(), 3 * 6);
}

// A scene that shows grass without a hero.
struct GrassTest : KelvoTest {
  GrassTest() {
    FileSystemDataProvider::addAssetBundleFolder("customassetbundles/grass", folder);
    addScene("GrassTest", [] {
      create("Main Camera").add<Camera>();
      create("ground").add<MakeTerrainMesh>();
    });
    // The option is static, so it is set for each test rather than left as an earlier one had it.
    MakeTerrainMesh::showsGrass = true;
  }
  void open(ByteView file) {
    files::write(folder + "/GrassTest.zip", file);
    loadScene("GrassTest");
    for (int i = 0; i < 30; ++i) frame();  // enough frames for any machine, since a busy one adds fewer parts per frame
  }
  static int parts() { return MakeTerrainMesh::instance->subMeshs().size(); }
  const std::string folder = blankDevice.folder + "/grass";
};

TEST_F(GrassTest, DrawsEachVisiblePartInOneCall) {
  MeshGridInfo grid;
  grid.heightTable = {0};
  // The blocks form a square of 8 x 8, which is 32 units wide. Block 9 has height index 0 in all
  // its 16 cells, and so no grass.
  for (int i = 0; i < 64; ++i)
    grid.blocks.push_back(block({float(i % 8) * 4, 0, float(i / 8) * 4}, {uint16_t(i != 9), 16}));
  Window window(engine, {.headless = true});
  open(grid.write());
  ASSERT_EQ(parts(), 64);
  // Returns the number of visible parts. Meshes that were drawn are on the graphics card, and each has a single part.
  auto drawn = [&] {
    // The first frame lets the visibility follow the camera. Then the copies on the graphics card
    // are dropped, so that only meshes drawn in the second frame have one again.
    frame();
    std::vector<Ref<Mesh>> meshes;
    for (auto& part : MakeTerrainMesh::instance->subMeshs())
      if (auto renderer = part->node().get<MeshRenderer>()) {
        EXPECT_EQ(renderer->mesh->parts.size(), 1);
        meshes.push_back(renderer->mesh);
        meshes.back()->gpuCopy = nullptr;
      }
    frame();
    return std::ranges::count_if(meshes, [](auto& mesh) { return bool(mesh->gpuCopy); });
  };
  auto& eye = Camera::main()->node();
  // Looks straight down on the middle of the field, from high enough to see all of it.
  eye.setPos({16, 40, 16});
  eye.setRot(Quaternion::Euler(90, 0, 0));
  EXPECT_EQ(drawn(), 63) << "every block but the one without grass must be drawn";
  // Close to the ground, the view covers only the blocks near the first one.
  eye.setPos({2, 4, 2});
  EXPECT_GE(drawn(), 1);
  EXPECT_LT(drawn(), 12);
  eye.setPos({2, 40, 2});
  eye.setRot(Quaternion::Euler(-90, 0, 0));
  EXPECT_EQ(drawn(), 0);
}

TEST_F(GrassTest, LoadsGrassByOptionAndGraphicsLevel) {
  MeshGridInfo grid;
  grid.heightTable = {0};
  for (int i = 0; i < 30; ++i) grid.blocks.push_back(block({}, {1, 16}));
  auto file = grid.write();
  struct Case {
    int level, parts;
    const char* shader;
  };
  // Level 19 gives no grass at all, 25 gives grass without waves, and 35 gives grass that waves.
  for (auto& [level, count, shader] :
       {Case{19, 0, ""}, {25, 30, "Grass/VertexModelGrass"}, {35, 30, "Grass/VertexWaveGrass"}}) {
    device().graphics.shaderLevel = level;
    open(file);
    EXPECT_EQ(parts(), count) << level;
    if (count) EXPECT_EQ(MakeTerrainMesh::instance->GrassNewMaterial->shader, shader);
  }
  MakeTerrainMesh::OnChangeOption(false);
  EXPECT_EQ(parts(), 0);
  MakeTerrainMesh::OnChangeOption(true);
  frame();
  EXPECT_LT(parts(), 30) << "only a few parts must be created in each frame";
  for (int i = 0; i < 30; ++i) frame();  // at least one part per frame is added, even on a busy machine
  EXPECT_EQ(parts(), 30);

  // Drops earlier lines, so that only those about the damaged file are counted.
  log.take();
  // The file has 1108 bytes. Half of it leaves 526 after the 28 bytes before the blocks, which is
  // room for 16 block heads of 32 bytes, so the count of 30 is refused.
  file.resize(file.size() / 2);
  open(file);
  EXPECT_EQ(parts(), 0);
  int faults = 0;
  for (auto& line : log.take()) faults += line.find("GrassTest") != line.npos && line.find("grass") != line.npos;
  EXPECT_EQ(faults, 1);
  // The device outlives this test, so the level of the last case must not stay set.
  device().graphics.shaderLevel = 0;
}

TEST(WindProperties, ChangeOnlyWithOtherLimits) {
  WindProperties wind;
  wind.ResetProperties({1, 2}, {0, 5}, {1, 9});
  auto first = wind.randomVelocity;
  EXPECT_TRUE(wind.randomFrequency >= 1 && wind.randomFrequency <= 2 && first.y >= 5 && first.y <= 9);
  wind.ResetProperties({1, 2}, {0, 5}, {1, 9});
  EXPECT_EQ(wind.randomVelocity, first);
  // The old limits allowed an x of 0 to 1 only, so a value of 3 or more proves that a new one was
  // chosen.
  wind.ResetProperties({1, 2}, {3, 6}, {4, 7});
  EXPECT_GE(wind.randomVelocity.x, 3);
}

}  // namespace
}  // namespace Kelvo
