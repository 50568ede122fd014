/*
 * Tests models from creation to destruction, through Character, Vehicle and direct calls to the
 * factory. The tables and the loader come from ModelChecks.h, so a test decides which art exists
 * by what it adds to the loader, and calls frame() to let loading over several frames go on. Most
 * checks read names from the node tree, where a copied template has "(Clone)" after its name. A
 * test that changes the default meshes does so before it creates its character.
 */
#include "Kelvo/world/models/Factory.h"

#include <gmock/gmock.h>

#include "engine/scene/Scene.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/KelvoTest.h"
#include "Kelvo/world/models/AddFaceToModel.h"
#include "Kelvo/world/models/Equipment.h"
#include "Kelvo/world/models/ModelChecks.h"
#include "Kelvo/world/models/Vehicle.h"

namespace Kelvo {
namespace {

using testing::ElementsAre;

// The path must be the full one with ".template", as the loader stores its templates under that
// name. Without bones, `attachto` stays empty.
EquipInfo part(PartType type, const char* path, List<Text> bones = {}) {
  EquipInfo made;
  made.partType = type;
  made.resrcPath = ResourcePath(path);
  made.attachto = std::move(bones);
  return made;
}

// The rows are declared before the loader, so the tables are in use before a factory is set up.
// Each test gets new tables and a new loader.
struct FactoryTest : KelvoTest {
  Ref<Character> add(const char* race, const Character::CreateOptions& options = {}) {
    return Character::create(1, RaceType(race), empty, options);
  }
  ModelRows rows;
  ModelLoader& loader = ModelLoader::install();
};

// The skeleton has one clip, "idle" with two seconds. "hit" has a row in the sequence table but no
// clip, so its length is 0.
TEST_F(FactoryTest, AssemblesAModel) {
  auto chr = add("Crusader");
  EXPECT_EQ(chr->model->name, "Crusader");
  EXPECT_FALSE(chr->isStandIn());
  auto mesh = chr->model->getBelow<SkinnedMeshRenderer>(false).at(0);
  EXPECT_EQ(mesh->rootBone->name, "hero/bones(Clone)");  // moves with the skeleton
  EXPECT_EQ(chr->getAniLength("idle"), 2);
  EXPECT_EQ(chr->getAniLength("hit"), 0);
  chr->destroy();
}

// The row keeps a reference to `meshes`, so the test can change the weapon later, and Refresh()
// reads the new path from the same object.
TEST_F(FactoryTest, ShowsChangedEquipment) {
  auto meshes = make<DefaultMeshes>();
  meshes->weapon = ResourcePath("sword.template");
  asMutable(Data::row<ChrModelTable>(RaceType("Crusader"))).defaultmeshes = meshes;
  loader.addMesh("sword");
  loader.addMesh("axe");
  auto chr = add("Crusader");
  // Collects the names of the visible meshes except for the skin of the body. A hidden weapon is
  // therefore missing from the text.
  auto seen = [&] {
    std::string names;
    for (auto& mesh : chr->model->getBelow<SkinnedMeshRenderer>(false))
      if (mesh->node().name != "hero/skin(Clone)") names += mesh->node().name + " ";
    return names;
  };
  EXPECT_EQ(seen(), "sword(Clone) ");
  meshes->weapon = ResourcePath("axe.template");
  chr->Refresh({}, empty);
  EXPECT_EQ(seen(), "axe(Clone) ");
  chr->StartSequence("idle", {.showWeapon = false});
  chr->update();
  EXPECT_EQ(seen(), "");
  // Refreshing equips the weapon again while the current sequence hides it. The next sequence
  // shows it, which proves that it was hidden and not lost.
  chr->Refresh({}, empty);
  EXPECT_EQ(seen(), "") << "a hidden weapon must stay hidden";
  chr->StartSequence("idle", {});
  chr->update();
  EXPECT_EQ(seen(), "axe(Clone) ");
  chr->destroy();
}

TEST_F(FactoryTest, HiddenWhileLoadingStaysHidden) {
  auto chr = add("Crusader", {.loadAsync = true});
  chr->setActive(false);
  for (int i = 0; i < 5; ++i) frame();
  EXPECT_FALSE(chr->isActive());
  chr->destroy();
}

TEST_F(FactoryTest, CreatesAStandInForMissingArt) {
  log.take();
  loader.asked = empty;
  auto chr = add("Wolf"), other = add("Wolf");
  EXPECT_TRUE(chr->isStandIn());
  EXPECT_EQ(chr->getAniLength("die"), 1);
  EXPECT_FALSE(Factory::Instance()->CreateEquipment(*chr, part(PartType::Harvest, "tools/pick")));
  EXPECT_THAT(loader.asked, ElementsAre("wolf/bones.template", "wolf/bones.template"));
  EXPECT_THAT(log.take(), ElementsAre("E Wolf wolf/bones.template is not exist"));
  chr->destroy();
  other->destroy();
}

TEST_F(FactoryTest, DestroyingAThousandModelsLeavesNoNodes) {
  loader.addMesh("hat");
  loader.addMesh("armour");
  // Counts the active roots and all renderers below them, including hidden ones, so that a part
  // which was hidden but not removed is noticed too.
  auto count = [] {
    size_t nodes = 0;
    for (auto* root : activeRoots()) nodes += root->getBelow<Renderer>(true).size() + 1;
    return nodes;
  };
  // The first round runs without a pool and the second with one. Half of the 1000 characters are
  // Crusaders. Without the pool each has a model of its own, which makes 500, and with it the same
  // model is used again every time, which makes 1.
  for (bool pooled : {false, true}) {
    if (pooled) module<BattleResourcePool>();
    size_t before = 0;
    Set<Live<Node>> models = empty;
    for (int i = 0; i < 1000; ++i) {
      auto chr = add(i % 2 ? "Wolf" : "Crusader");
      Factory::Instance()->CreateEquipment(*chr, part(PartType::HeadTop, "hat.template"));
      Factory::Instance()->CreateEquipment(*chr, part(PartType::Body, "armour.template"));
      chr->update();
      if (!chr->isStandIn()) models.add(chr->model);
      chr->destroy();
      if (i % 100 == 0) frame();
      // The reference count is taken after some characters and a frame, so nodes that are created
      // once and then kept don't count as a leak.
      if (i == 100) before = count();
    }
    frame();
    EXPECT_EQ(count(), before);
    EXPECT_EQ(models.size(), pooled ? 1 : 500);
  }
}

// The factory is replaced while two characters are still loading. The running tasks keep the old
// one until they end, so `chr` gets both of its parts. The destroyed character doesn't report
// completion, so `whole` is 1, and at the end `old` is null.
TEST_F(FactoryTest, FinishesLoadingWhenReleasedOnLowMemory) {
  auto meshes = make<DefaultMeshes>();
  meshes->body = ResourcePath("armour.template");
  meshes->hand = ResourcePath("gloves.template");
  asMutable(Data::row<ChrModelTable>(RaceType("Crusader"))).defaultmeshes = meshes;
  loader.addMesh("armour");
  loader.addMesh("gloves");
  int whole = 0;
  auto chr = add("Crusader", {.loadAsync = true, .onLoadingCompleted = [&] { ++whole; }});
  auto dropped = add("Crusader", {.loadAsync = true, .onLoadingCompleted = [&] { ++whole; }});
  EXPECT_TRUE(chr->GetAllEquipments().isEmpty());
  frame();
  frame();
  auto old = Factory::Instance();
  Factory::Release();
  Factory::Init(loader);
  dropped->destroy();
  EXPECT_NE(Factory::Instance(), old);
  for (int i = 0; i < 6; ++i) frame();
  EXPECT_EQ(whole, 1);
  EXPECT_EQ(chr->GetAllEquipments().size(), 2);
  EXPECT_EQ(chr->CurSequence(), "idle");
  EXPECT_FALSE(old);
  chr->destroy();
}

// A "!" before a bone mirrors the copy on it, which shows as a negative z scale. A bone can be
// given by name or by path. In the third case just the first bone is the hand, so the check of the
// parent shows that model() is the copy on the first bone.
TEST_F(FactoryTest, AttachesPartsToBonesAndMirrorsThem) {
  loader.add("fist");
  auto chr = add("Crusader");
  for (auto& [bones, signs] :
       {std::pair(List<Text>{"Hand", "!Hand"}, "+-"), {{"!Hand", "Bip01/Hand"}, "-+"}, {{"!Hand", "!Bip01"}, "--"}}) {
    auto fist = Factory::Instance()->CreateEquipment(*chr, part(PartType::Weapon, "fist.template", bones));
    std::string found;
    for (auto& copy : fist->meshSet->models) found += copy->scale().z > 0 ? '+' : '-';
    EXPECT_EQ(found, signs);
    EXPECT_EQ(fist->meshSet->model()->parent()->name, "Hand");
  }
  // The three fists have the same part type, so each one replaced the one before.
  EXPECT_EQ(chr->GetAllEquipments().size(), 1);
  chr->destroy();
}

// A template with one mesh is copied as a whole and has "(Clone)" in its name. With several
// meshes, each child becomes a model of its own and keeps its plain name.
TEST_F(FactoryTest, SplitsATemplateWithSeveralMeshes) {
  loader.addMesh("one");
  auto two = loader.add("two");
  create("left", two.get()).add<SkinnedMeshRenderer>();
  create("right", two.get()).add<SkinnedMeshRenderer>();
  auto chr = add("Crusader");
  auto names = [&](const char* path) {
    std::string text;
    auto equipment = Factory::Instance()->CreateEquipment(*chr, part(PartType::Body, path));
    for (auto& shown : equipment->meshSet->models) text += shown->name + " ";
    return text;
  };
  EXPECT_EQ(names("one.template"), "one(Clone) ");
  EXPECT_EQ(names("two.template"), "left right ");
  chr->destroy();
}

// The figure is built by hand, without a Character. The face template has the material "Simple",
// so the shader checked at the end can only come from the body.
TEST_F(FactoryTest, AddsAFaceToAModelOfTheScene) {
  loader.addMesh("hero/face");
  auto meshes = make<DefaultMeshes>();
  meshes->face = ResourcePath("hero/face.template");
  asMutable(Data::row<ChrModelTable>(RaceType("Crusader"))).defaultmeshes = meshes;
  auto& figure = create("Crusader");
  auto& body = create("body", &figure).add<SkinnedMeshRenderer>();
  body.materials.add(make<Material>("Model_Dissolve"));
  figure.add<AddFaceToModel>();
  frame();
  auto shown = figure.getBelow<SkinnedMeshRenderer>(false);
  ASSERT_EQ(shown.size(), 2u);
  EXPECT_EQ(shown[1]->node().name, "hero/face(Clone)");
  EXPECT_EQ(shown[1]->ownMaterial()->shader, "Model_Dissolve");  // dissolves together with the body
}

// A model from the pool has one hidden mesh, no matter how often it was used.
TEST_F(FactoryTest, PooledModelKeepsOneHiddenMesh) {
  loader.addMesh("armour");
  auto first = add("Crusader");
  auto model = first->model;
  auto meshes = [&](bool hidden) { return model->getBelow<SkinnedMeshRenderer>(hidden).size(); };
  // Each round puts a new character on the same model, as happens with a pooled one. With armour,
  // two meshes are visible. After clearing, one is visible and the other is still there but
  // hidden, and the next round must not add a third.
  for (int i = 0; i < 3; ++i) {
    auto next = make<Character>(2, RaceType("Crusader"), Character::CreateOptions());
    next->setModel(model);
    Factory::Instance()->CreateEquipment(*next, part(PartType::Body, "armour.template"));
    EXPECT_EQ(meshes(false), 2u);
    EXPECT_EQ(meshes(true), 2u);
    next->ClearEquipments();
    EXPECT_EQ(meshes(false), 1u);
    EXPECT_EQ(meshes(true), 2u);
  }
  first->destroy();
}

// The pony has a row but no template in the loader, so this also covers the replacement for a
// missing mount. "cow" has no row, and nothing is created for it. setMoving() is called before
// there is a model and must take effect after loading. The scale is 3 in a window and 2 in the
// world, as set in the rows.
TEST_F(FactoryTest, MountAppliesEarlierCallsOnceLoaded) {
  auto& parent = create("rider");
  EXPECT_FALSE(Vehicle::create("cow", parent, {}, false, {}));
  for (bool inUI : {false, true}) {
    int loaded = 0;
    auto pony = Vehicle::create("pony", parent, Quaternion::Euler(0, 90, 0), inUI, [&] { ++loaded; });
    pony->setMoving(true);
    EXPECT_FALSE(pony->model);
    for (int i = 0; i < 3; ++i) frame();
    EXPECT_EQ(loaded, 1);
    EXPECT_EQ(pony->model->scale().x, inUI ? 3 : 2);
    EXPECT_EQ(pony->linkBone->name, "Saddle");
    EXPECT_TRUE(pony->model->get<AnimationPlayer>()->state("Run")->enabled());
    pony->setMoving(false);
    frame(0.3f);
    EXPECT_FALSE(pony->model->get<AnimationPlayer>()->state("Run")->enabled());
    pony->destroy();
  }
}

}  // namespace
}  // namespace Kelvo
