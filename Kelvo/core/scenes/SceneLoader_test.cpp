#include "Kelvo/core/scenes/SceneLoader.h"

#include <gmock/gmock.h>

#include "engine/ui/Canvas.h"
#include "engine/ui/Slider.h"
#include "Kelvo/assets/AssetBundleModule.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/battle/scene/BattleStageSelector.h"
#include "Kelvo/core/data/DataModule.h"
#include "Kelvo/core/scenes/LoadingUI.h"
#include "Kelvo/core/scenes/UnifiedSceneBase.h"
#include "Kelvo/net/ScriptedServer.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace Kelvo {
namespace {

using testing::Contains;
using testing::HasSubstr;

// Collects the events in order. heard() returns and empties it, so each check sees only what
// happened since the last one.
std::string story;

// Replaces the archives of the device. They contain every scene that a test has added.
struct Bundles : AssetBundleModule, IAssetBundleManager {
  Live<IAssetBundleManager> GetBundleMgr() const override { return const_cast<Bundles*>(this); }
  Ref<Archive> Open(const Text&) override { return nullptr; }
  Ref<AssetLoad> LoadAssetAsync(const Text&, const Text&, bool) override { return nullptr; }
  Ref<AsyncOp> LoadLevelAsync(const Text& bundle, const Text& level, bool isAdditive) override {
    // The archive's name must be the level's name in lower case: "SelectScene" belongs to
    // "map/selectscene".
    EXPECT_EQ(bundle, "map/" + lower(level));
    return loadScene(level, isAdditive);
  }
  // Takes two frames: an archive requested in frame 10 is open from frame 12. The tests can thus
  // interrupt a load while it waits for the archive.
  Ref<AsyncOp> LoadBundleAsync(const Text&) override {
    struct Opening : AsyncOp {
      bool done() const override { return frameTime.frame >= end; }
      const int64_t end = frameTime.frame + 2;
    };
    return make<Opening>();
  }
  void LoadLevel(const Text& bundle, const Text& level, bool isAdditive) override {
    LoadLevelAsync(bundle, level, isAdditive);
  }
  List<Text> GetAllAssetPaths(const Text&) override { return nullptr; }
  void UnloadAssetBundle(const Text&) override {}
  void ReloadAllBundle() override {}
};

struct Hall : UnifiedSceneBase {
  static inline SceneType type;
  SceneType sceneType() const override { return type; }
  // Writes the node's name before it calls back, so "select" precedes "called" in the story, and
  // "built" follows from onPostLoad.
  Routine onPreLoad(Callback<> callback) override {
    story += node().name + " ";
    if (callback) callback();
    co_await nextFrame();
  }
  void onPostLoad() override { story += "built "; }
  void onLeave(SceneType next) override { story += "to " + toText(next) + " "; }
};

// The hall is a child of the manager's node, and its name is what the story shows for the scene.
void makeHall(const char* name) {
  auto& root = create("root");
  root.add<UnifiedSceneManager>();
  create(name, &root).add<Hall>();
}

// Has just the parts of a loading screen that the tests look at: a canvas to fade and order, and a
// gauge.
void makeCover() {
  auto& node = create("loading");
  auto& ui = node.add<LoadingUI>();
  ui.canvasRoot = create("cover");
  ui.canvasRoot->add<Canvas>();
  ui.gauge = create("gauge", ui.canvasRoot.get()).add<Slider>();
  story += "cover ";
}

struct SceneLoaderTest : KelvoTest {
  SceneLoaderTest() {
    addScene("loadingscene", makeCover);
    addScene("LoginScene", [] { makeHall("login"); });
    addScene("SelectScene", [] { makeHall("select"); });
    addScene("Valley", [] { makeHall("valley"); });
    addScene("Valley_battlestages", [] { story += "stages "; });
    addScene("Desert", [] { makeHall("desert"); });
    auto fields = make<FieldTable>();
    // No scene is added for the map "Moon", and none for the stages of "Desert", so that "moon"
    // and "dunes" fail at different points.
    for (auto& [id, map] : {std::pair("camp", "Valley"), {"lake", "Valley"}, {"dunes", "Desert"}, {"moon", "Moon"}}) {
      auto field = make<FieldData>();
      field->id = id;
      field->map = map;
      fields->Add(field);
    }
    auto set = make<DataSet>();
    set->tables[DataSet::positionOf("FieldTable")] = fields;
    Data::use(set);
    // The id is static and would otherwise carry over from an earlier test.
    BattleStageSelector::fieldId = nullptr;
    ModuleManager::AddModule<Bundles>();
    loadScene("LoginScene");
    frames(3);
    // Drops the events of loading the login scene, so that the story starts with the test.
    heard();
  }
  ~SceneLoaderTest() override { Data::use(nullptr); }

  // A frame lasts 0.02 seconds, so 50 frames are one second.
  void frames(int count) {
    for (int i = 0; i < count; ++i) frame(0.02f);
  }
  static std::string heard() { return std::exchange(story, {}); }
  static bool covered() { return bool(findNode("cover")); }
  // Reports that the current scene is loaded, which the loading screen waits for before it fades
  // out.
  static void ready() { UnifiedSceneManager::instance()->scene->setSceneLoaded(); }
};

TEST_F(SceneLoaderTest, LoadingScreenStaysUntilTheSceneIsLoaded) {
  UnifiedSceneManager::postLoadCallback = [] { story += "called "; };
  auto& loader = SceneLoader::instance();
  EXPECT_EQ(loader.CurrentSceneType(), SceneType::LoginScene);
  loader.Load(SceneType::SelectScene);
  loader.Load(SceneType::SelectScene);  // repeats the same request
  // Both calls are counted, although the story below shows that the scene was left only once.
  EXPECT_EQ(loader.loadCount, 2);
  // No frame has passed yet: the old scene is told within the call of Load.
  EXPECT_EQ(heard(), "to SelectScene ");
  frames(30);
  EXPECT_EQ(heard(), "cover select called built ");
  EXPECT_TRUE(covered());
  EXPECT_FALSE(findNode("login"));
  // The loader is already gone while the cover remains, because the loading screen does the rest.
  EXPECT_FALSE(find<SceneLoader>());
  EXPECT_EQ(find<Slider>()->value(), 1);

  ready();
  frames(20);
  // After 20 frames, or 0.4 seconds, the cover must be partly transparent. After 50 more it must
  // be gone.
  auto alpha = findNode("cover")->get<CanvasGroup>()->alpha;
  EXPECT_GT(alpha, 0.5f);
  EXPECT_LT(alpha, 0.9f);
  frames(50);
  EXPECT_FALSE(covered());
  EXPECT_FALSE(find<LoadingUI>());

  SceneLoader::instance().Load(SceneType::LoginScene);
  frames(30);
  EXPECT_EQ(heard(), "to LoginScene cover login built ");  // the callback was called for a single scene
}

TEST_F(SceneLoaderTest, LoadsAFieldOnce) {
  SceneLoader::instance().LoadBattle("camp");
  // Two frames are too few to finish, so the second call meets a field that is still pending.
  frames(2);
  SceneLoader::instance().LoadBattle("camp");
  EXPECT_THAT(log.take(), Contains(HasSubstr("LoadBattle is duplicated: camp")));
  frames(30);
  // The stages come last, after the map has been built, and the repeated call has added nothing.
  EXPECT_EQ(heard(), "to Battle cover valley built stages ");
  EXPECT_FALSE(find<SceneLoader>());

  BattleStageSelector::fieldId = nullptr;  // simulates that the battle has found its stage
  ready();
  frames(80);
  SceneLoader::instance().LoadBattle("lake");  // on the same map, so nothing is loaded
  frames(30);
  // An empty story proves that the map was neither left nor loaded again.
  EXPECT_EQ(heard(), "");
  EXPECT_EQ(BattleStageSelector::fieldId, "lake");
  EXPECT_TRUE(find<BattleStageSelector>()) << "must look for the stage of the new field";
  EXPECT_FALSE(find<SceneLoader>());
}

TEST_F(SceneLoaderTest, IgnoresUnknownFields) {
  SceneLoader::instance().LoadBattle("atlantis");
  // The "E" in front marks the entry as an error.
  EXPECT_THAT(log.take(), Contains("E There is no field atlantis"));
  frames(5);
  EXPECT_EQ(heard(), "");
  EXPECT_TRUE(BattleStageSelector::fieldId.isAbsent());
  EXPECT_FALSE(find<SceneLoader>());
}

TEST_F(SceneLoaderTest, FailedLoadDoesNotBlockTheNextScene) {
  for (auto* field : {"moon", "dunes"}) {  // one has no map, the other no stage
    SceneLoader::instance().LoadBattle(field);
    frames(30);
    EXPECT_TRUE(BattleStageSelector::fieldId.isAbsent()) << "the same field must be loadable again";
    ASSERT_TRUE(covered());
    EXPECT_LT(findNode("cover")->get<Canvas>()->order, 0) << "the error message must be in front";
    // The next load has to start from the cover that the failed one has left behind.
    SceneLoader::instance().Load(SceneType::LoginScene);
    frames(30);
    ready();
    frames(80);
    EXPECT_FALSE(covered());
    EXPECT_FALSE(find<LoadingUI>());
  }
}

// Waits 0 to 11 frames before the second request. Whatever the first load has reached by then, the
// character selection must win and the cover must disappear.
TEST_F(SceneLoaderTest, NewLoadCancelsThePreviousOne) {
  for (int wait = 0; wait < 12; ++wait) {
    SceneLoader::instance().LoadBattle("camp");
    frames(wait);
    SceneLoader::instance().Load(SceneType::SelectScene);
    EXPECT_TRUE(BattleStageSelector::fieldId.isAbsent());
    frames(30);
    EXPECT_EQ(activeScene(), "SelectScene") << wait;
    EXPECT_TRUE(findNode("select"));
    ready();
    frames(80);
    EXPECT_FALSE(covered()) << wait;
  }
}

// The map of the second field has another stage, which is the first to be found.
TEST_F(SceneLoaderTest, AnotherFieldCanBeEnteredWhileOneIsLoading) {
  // Names the node after the field as well.
  auto addStage = [](const char* fieldId) { create(fieldId).add<BattleStage>().fieldId = fieldId; };
  addScene("Valley_battlestages", [=] { addStage("camp"); });
  addScene("Desert_battlestages", [=] {
    addStage("oasis");
    addStage("dunes");
  });
  for (int wait = 0; wait < 20; ++wait) {
    SceneLoader::instance().LoadBattle("camp");
    frames(wait);
    // Drops the messages of the first field, so that the check below sees only those since the
    // second request.
    log.take();
    SceneLoader::instance().LoadBattle("dunes");
    frames(30);
    // The message names the field whose stage was found. As nobody is signed in, the attempt ends
    // here, which is enough to tell that "dunes" was chosen and not "oasis" or "camp".
    EXPECT_THAT(log.take(), Contains(HasSubstr("Not signed in, so there is no battle on dunes"))) << wait;
    SceneLoader::instance().Load(SceneType::LoginScene);
    frames(30);
    ready();
    frames(80);
  }
}

// Without waiting, "Valley" is still the active scene when "camp" is requested. The field must be
// loaded all the same, since the loader is already leaving for "Desert".
TEST_F(SceneLoaderTest, CanReturnWhileLeavingAMap) {
  loadScene("Valley");
  frames(3);
  for (int wait = 0; wait < 12; ++wait) {
    SceneLoader::instance().LoadBattle("dunes");
    frames(wait);
    SceneLoader::instance().LoadBattle("camp");
    frames(30);
    EXPECT_EQ(activeScene(), "Valley") << wait;
    // Also clears the id, so that no field is pending when the next round starts.
    EXPECT_EQ(std::exchange(BattleStageSelector::fieldId, nullptr), "camp");
    ready();
    frames(80);
    EXPECT_FALSE(covered()) << wait;
  }
}

TEST_F(SceneLoaderTest, LeavesAFieldWhoseGlobalServerIsUnreachable) {
  ScriptedServer server;
  // This connection works. Only the global server given to LoadBattle below can't be reached.
  GameClient::CreateTestGameClient().Connect(false, "127.0.0.1:" + std::to_string(server.port));
  SceneLoader::instance().LoadBattle("camp", "localhost:1");
  frames(30);
  // The map is missing from the story, because the connection is tried before the map is loaded.
  EXPECT_EQ(heard(), "to Battle cover ");
  EXPECT_TRUE(BattleStageSelector::fieldId.isAbsent());
  size_t requests = 0;
  // Network traffic needs real time and not just frames, hence the sleep. The loop ends with the
  // first request, or after 5000 rounds, which take at least five seconds.
  for (int i = 0; i < 5000 && requests == 0; ++i) {
    frames(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    requests = server.take<WarpToField>().size();
  }
  EXPECT_EQ(requests, 1) << "the player must return to the previous field";
}

TEST_F(SceneLoaderTest, LoadsTheLoginSceneWhileThereAreNoArchives) {
  // Removes Bundles too, so the loader finds no archives and goes to the login scene without a
  // cover, whatever was requested.
  ModuleManager::ReleaseAllModules();
  SceneLoader::instance().Load(SceneType::SelectScene);
  frames(5);
  EXPECT_EQ(heard(), "to SelectScene login built ");
}

}  // namespace
}  // namespace Kelvo
