/*
 * Tests the model viewer through what it leaves in the scene: the stages, the nodes below
 * modelPos, the camera settings and the ambient light. The fixture puts viewers on a canvas, and
 * the tests load characters, pets and vehicles into them. Loading can take some frames, so most
 * tests call frame() before they look at the result.
 */
#include "Kelvo/world/models/ModelViewer.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/view/Camera.h"
#include "engine/view/Light.h"
#include "Kelvo/assets/AssetLoader.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/ui/UiTest.h"
#include "Kelvo/world/models/ModelChecks.h"
#include "Kelvo/world/models/ModelViewerHelper.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/tables/units/PetTable.h"

namespace Kelvo {
namespace {

struct ModelViewerTest : UiTest {
  ModelViewerTest() { module<AssetLoader>(); }
  ModelViewer& addViewer() {
    auto& viewer = addPlainCopy<ModelViewer>(canvas.node());
    viewer.node().rect()->setSize({400, 300});
    return viewer;
  }
  // Makes a new object on each call, so a viewer that keeps its model for two equal wolves must
  // compare what they look like, not their addresses.
  static Ref<MonsterInfo> wolf(std::initializer_list<Ref<ItemSchema>> items = {}) {
    auto info = make<MonsterInfo>();
    info->raceType = RaceType("Wolf");
    for (auto& item : items) info->items.add(item);
    return info;
  }
  static std::vector<Live<ModelViewerHelper>> stages() { return findAll<ModelViewerHelper>(); }
  ModelRows rows;
};

TEST_F(ModelViewerTest, RestoresTheAmbientLightWithTheLastViewer) {
  environment.ambient = {1, 0, 0, 1};
  auto &one = addViewer(), &two = addViewer();
  EXPECT_EQ(environment.ambient, one.ambientColor);
  // Two viewers have two stages, and the second stands 5 units along x from the first.
  EXPECT_EQ(stages().at(1)->node().pos() - stages().at(0)->node().pos(), Vector3(5, 0, 0));
  one.Hide();
  EXPECT_EQ(environment.ambient, two.ambientColor);
  EXPECT_EQ(stages().size(), 1u);
  // Unlike Hide, which removes the stage at once, destroying the viewer needs a frame before its
  // stage is gone.
  destroy(two.node());
  frame();
  EXPECT_EQ(environment.ambient, Colour(1, 0, 0, 1));
  EXPECT_TRUE(stages().empty());
}

TEST_F(ModelViewerTest, RebuildsTheModelOnlyForAnotherLook) {
  auto& viewer = addViewer();
  // Identifies the node below modelPos. The same id after another load means that the model was
  // kept, and a new id means that it was rebuilt.
  auto shown = [&] { return stages().at(0)->modelPos->child(0).instanceId(); };
  viewer.LoadCharacter(wolf(), "idle");
  frame();
  int first = shown();
  viewer.LoadCharacter(wolf(), "run");
  frame();
  EXPECT_EQ(shown(), first);
  EXPECT_TRUE(viewer.HasSequence("run"));
  viewer.LoadCharacter(wolf({ItemSchema::createTmp(ItemType(1))}), "idle");
  frame();
  EXPECT_NE(shown(), first);
  first = shown();
  // Both wolves wear one item, so a comparison by the number of items would miss the change from
  // type 1 to type 2.
  auto other = ItemSchema::createTmp(ItemType(2));
  other->Id = 5;
  viewer.LoadCharacter(wolf({other}), "idle");
  frame();
  EXPECT_NE(shown(), first) << "another character with as many items";
  viewer.LoadNull();
  EXPECT_FALSE(viewer.HasSequence("run"));

  auto pony = make<VehicleSchema>(1, 1, "pony");
  viewer.LoadVehicle(pony);
  for (int i = 0; i < 3; ++i) frame();
  first = shown();
  EXPECT_EQ(stages().at(0)->modelPos->child(0).scale().x, 3);
  // The second load passes the same vehicle, so the node from the first load has to stay.
  viewer.LoadVehicle(pony);
  frame();
  EXPECT_EQ(shown(), first);
}

TEST_F(ModelViewerTest, UsesPositionAndScaleOfThePetTable) {
  rows.put<PetTable>("Wolf,Wolf\n");
  auto& row = asMutable(Data::row<PetTable>("Wolf"));
  row.windowPos = {0, 1, 0};
  row.windowScale = {2, 2, 2};
  auto& viewer = addViewer();
  viewer.LoadPet(make<PetSchema>(1, 1, "Wolf"));
  // Read without a frame in between: the pet has to be there, placed and scaled, as soon as
  // LoadPet returns.
  auto& pet = stages().at(0)->modelPos->child(0);
  EXPECT_EQ(pet.pos(), row.windowPos);
  EXPECT_EQ(pet.scale(), row.windowScale);
  EXPECT_EQ(pet.layer, stages().at(0)->node().layer);
}

TEST_F(ModelViewerTest, CanDrawTheModelDirectlyOnTheScreen) {
  auto &background = create("background", &canvas.node()), &behind = create("behind");
  auto& viewer = addViewer();
  viewer.m_modelRenderType = ModelViewer::ModelRenderType::Render3D;
  viewer.m_modelViewportRectWH = {0.5f, 1};
  viewer.m_isMovableBackground = true;
  viewer.m_movableSource = background;
  viewer.m_movableDestinationPath = "behind";
  // Loads twice, since the background must be moved and renamed just once: its name is to end in a
  // single "_temp".
  for (int i = 0; i < 2; ++i) viewer.LoadNull();
  frame();
  auto camera = stages().at(0)->viewerCamera;
  EXPECT_EQ(camera->clear, Clear::Depth);
  EXPECT_EQ(camera->viewport.width, 0.5f);
  EXPECT_FALSE(camera->target);
  EXPECT_EQ(background.parent(), Live(behind));
  EXPECT_EQ(background.name, "background_temp");
  // The background is now below another node than the viewer, so Hide has to deactivate it
  // separately.
  viewer.Hide();
  EXPECT_FALSE(background.active());
}

TEST_F(ModelViewerTest, FailureKeepsThePoolEnabled) {
  auto& viewer = addViewer();
  // The null item makes the load throw. usePool is static, so a value left at false would also
  // affect later loads.
  EXPECT_THROW(viewer.LoadCharacter(wolf({nullptr}), "idle"), Error);
  EXPECT_TRUE(BattleResourcePool::usePool);
}

TEST_F(ModelViewerTest, DraggingRotatesTheModelAndStopsItsPoses) {
  auto& viewer = addViewer();
  viewer.LoadCharacter(wolf(), "idle");
  viewer.StartLobbyAni("LobbyAni_stand", Text("LobbyAni_{0}"));
  frame();
  auto yaw = [] { return stages().at(0)->modelPos->rot().eulerAngles().y; };
  EXPECT_NEAR(yaw(), 0, 1e-3f);
  auto from = screenPlace(viewer.node());
  drag(from, from + Vector2(150, 0));
  // Angles run from 0 to 360, so a turn to the left from 0 shows up just below 360. A yaw between
  // 180 and 350 is a left turn of 10 to 180 degrees.
  EXPECT_GT(yaw(), 180);  // rotated to the left, seen from above
  EXPECT_LT(yaw(), 350);
  float turned = yaw();
  // Gives the lobby poses time to go on. The exact comparison fails if one of them still turns the
  // model.
  for (int i = 0; i < 100; ++i) frame();
  EXPECT_EQ(yaw(), turned);
}

}  // namespace
}  // namespace Kelvo
