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

namespace Kelvo {
namespace {

struct ModelViewerTest : UiTest {
  ModelViewerTest() { module<AssetLoader>(); }
  ModelViewer& addViewer() {
    auto& viewer = addPlainCopy<ModelViewer>(canvas.node());
    viewer.node().rect()->setSize({400, 300});
    return viewer;
  }
  static Ref<MonsterInfo> wolf(std::initializer_list<Ref<ItemSchema>> items = {}) {
    auto info = make<MonsterInfo>();
    info->raceType = RaceType("Wolf");
    for (auto& item : items) info->items.add(item);
    return info;
  }
  static std::vector<Live<ModelViewerHelper>> stages() { return findAll<ModelViewerHelper>(); }
  ModelRows rows;
};

TEST_F(ModelViewerTest, TheSceneGetsItsLightBackWithTheLastViewer) {
  air.ambient = {1, 0, 0, 1};
  auto &one = addViewer(), &two = addViewer();
  EXPECT_EQ(air.ambient, one.ambientColor);
  EXPECT_EQ(stages().at(1)->node().pos() - stages().at(0)->node().pos(), Vector3(5, 0, 0));
  one.Hide();
  EXPECT_EQ(air.ambient, two.ambientColor);
  EXPECT_EQ(stages().size(), 1u);
  destroy(two.node());
  frame();
  EXPECT_EQ(air.ambient, Colour(1, 0, 0, 1));
  EXPECT_TRUE(stages().empty());
}

TEST_F(ModelViewerTest, OnlyAnotherLookIsBuiltAnew) {
  auto& viewer = addViewer();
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
  viewer.LoadNull();
  EXPECT_FALSE(viewer.HasSequence("run"));

  auto pony = make<VehicleSchema>(1, 1, "pony");
  viewer.LoadVehicle(pony);
  for (int i = 0; i < 3; ++i) frame();
  first = shown();
  EXPECT_EQ(stages().at(0)->modelPos->child(0).scale().x, 3);
  viewer.LoadVehicle(pony);
  frame();
  EXPECT_EQ(shown(), first);
}

TEST_F(ModelViewerTest, AFailureLeavesThePoolOn) {
  auto& viewer = addViewer();
  EXPECT_THROW(viewer.LoadCharacter(wolf({nullptr}), "idle"), Error);
  EXPECT_TRUE(BattleResourcePool::usePool);
}

TEST_F(ModelViewerTest, AFingerTurnsTheModelAndEndsItsPoses) {
  auto& viewer = addViewer();
  viewer.LoadCharacter(wolf(), "idle");
  viewer.StartLobbyAni("LobbyAni_stand", Text("LobbyAni_{0}"));
  frame();
  auto yaw = [] { return stages().at(0)->modelPos->rot().eulerAngles().y; };
  EXPECT_NEAR(yaw(), 0, 1e-3f);
  auto from = screenPlace(viewer.node());
  drag(from, from + Vector2(150, 0));
  EXPECT_GT(yaw(), 180);  // to the left, seen from above
  EXPECT_LT(yaw(), 350);
  float turned = yaw();
  for (int i = 0; i < 100; ++i) frame();
  EXPECT_EQ(yaw(), turned);
}

}  // namespace
}  // namespace Kelvo
