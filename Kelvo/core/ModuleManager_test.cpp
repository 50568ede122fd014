/*
 * Checks the life of modules with numbered fake services that write each hook they receive into
 * one shared string. The tests compare that string, often preceded by the number of frames that
 * passed, so they check order and timing together. A fake screen adds what the manager reports to
 * its event handler.
 */
#include "Kelvo/core/ModuleManager.h"

#include "Kelvo/KelvoTest.h"

namespace Kelvo {
namespace {

// Shared by all services and the screen, so that it shows the order of calls between them.
std::string story;

// Records each hook that is called. Hooks named in `fails` throw.
template <int number>
struct Service : Module<Service<number>> {
  // Searched for the hook's name, so one string can list several hooks. One per service number, as
  // each number is a class of its own.
  static inline std::string fails;
  void record(std::string hook) {
    story += std::to_string(number) + "." + hook + " ";
    if (fails.find(hook) != fails.npos) throw Error(hook);
  }
  Routine Init() override {
    co_await nextFrame();
    record("init");
    // "error" is no hook name, so `record` doesn't throw and the routine ends normally after
    // reporting the error.
    if (fails == "error") this->Fail("broken", ErrorNextAction::QuitApp);
  }
  void Release() override { record("release"); }
  void OnBattleStageInit(Ptr<const FieldData>) override { record("stage"); }
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData>) override { record(toText(next)); }
  void OnLogIn(const Ref<TeamInfo>&) override { record("login"); }
  void OnLogOut() override { record("logout"); }
  void OnLowMemory() override { record("memory"); }
};

struct Screen : Component, IModuleEventHandler {
  void OnPreload(ModuleBase& module) override { story += "+" + std::string(module.Name()) + " "; }
  void OnPostload(ModuleBase&) override { story += "ready "; }
  void OnError(const Text& error, ErrorNextAction next) override { story += error.str() + ":" + toText(next) + " "; }
};

struct ModuleManagerTest : KelvoTest {
  ModuleManagerTest() {
    story.clear();
    Service<1>::fails = Service<2>::fails = "";
  }
  // Empties the record, so that the next check sees new calls only.
  std::string heard() { return std::exchange(story, {}); }
  // Runs frames until the handle is done. The result "1 1.init " would mean one frame and one
  // recorded hook; a null handle gives 0 frames.
  std::string run(const Handle& handle) {
    int frames = 0;
    while (handle && !handle->done()) frame(), ++frames;
    return std::to_string(frames) + " " + heard();
  }
};

TEST_F(ModuleManagerTest, AddsEachModuleOnce) {
  EXPECT_FALSE(ModuleManager::Initialized());
  ModuleManager::SetModuleEventHandler(create("screen").add<Screen>());
  auto adding = ModuleManager::AddModule<Service<1>>();
  EXPECT_TRUE(Service<1>::Instance);  // set before Init() runs
  EXPECT_FALSE(ModuleManager::Initialized());
  // The one frame is the wait in Init(). "ready" comes last, from OnPostload.
  EXPECT_EQ(run(adding), "1 +Service<1> 1.init ready ");
  EXPECT_TRUE(ModuleManager::Initialized());
  EXPECT_FALSE(ModuleManager::AddModule<Service<1>>());

  auto& old = ModuleManager::instance();
  ModuleManager::Release();
  EXPECT_FALSE(Service<1>::Instance);
  EXPECT_NE(&ModuleManager::instance(), &old);
  EXPECT_TRUE(ModuleManager::AddModule<Service<1>>());
}

TEST_F(ModuleManagerTest, FailedModuleStaysUninitialised) {
  ModuleManager::SetModuleEventHandler(create("screen").add<Screen>());
  Service<1>::fails = "init";
  // Without "ready", as an exception ends the start-up before OnPostload.
  EXPECT_EQ(run(ModuleManager::AddModule<Service<1>>()), "1 +Service<1> 1.init ");
  EXPECT_FALSE(ModuleManager::Initialized());
  EXPECT_FALSE(ModuleManager::HasError());  // other modules may still start

  Service<2>::fails = "error";
  EXPECT_EQ(run(ModuleManager::AddModule<Service<2>>()), "1 +Service<2> 2.init broken:QuitApp ");
  EXPECT_FALSE(Service<2>::Instance->Initialized());
  EXPECT_FALSE(ModuleManager::AddModule<Service<3>>());
  ModuleManager::ClearError();
  EXPECT_TRUE(ModuleManager::AddModule<Service<3>>());
}

TEST_F(ModuleManagerTest, ThrowingModuleDoesNotStopTheOthers) {
  run(ModuleManager::AddModule<Service<1>>());
  run(ModuleManager::AddModule<Service<2>>());
  // The first service throws in each hook that follows, "Battle" being the text of the scene type
  // passed to OnBattleStageRelease.
  Service<1>::fails = "login logout stage memory Battle release";
  ModuleManager::OnLogIn(nullptr);
  ModuleManager::OnLogOut();
  ModuleManager::OnBattleStageInit(nullptr);
  ModuleManager::OnBattleStageRelease(SceneType::Battle, nullptr);
  engine.onLowMemory.raise();
  EXPECT_EQ(heard(), "1.login 2.login 1.logout 2.logout 1.stage 2.stage 1.Battle 2.Battle 1.memory 2.memory ");
  // Two frames for two modules, since the routine waits a frame after each, even after one that
  // threw.
  EXPECT_EQ(run(ModuleManager::instance().start(ModuleManager::OnBattleStageInitAsync(nullptr))), "2 1.stage 2.stage ");
  ModuleManager::ReleaseModule<Service<1>>();
  ModuleManager::ReleaseAllModules();
  // The first service appears once: it was removed from the list although its Release() threw, so
  // ReleaseAllModules() no longer finds it.
  EXPECT_EQ(heard(), "1.release 2.release ");
}

TEST_F(ModuleManagerTest, SkipsOneDefaultModulePerFrameAfterAnError) {
  ModuleManager::Fail("broken", ErrorNextAction::None);
  auto adding = ModuleManager::AddDefaultModules();
  int frames = 0;
  for (; !adding->done(); ++frames) frame();
  // One frame for each entry of the default list, so this number has to follow when the list grows
  // or shrinks.
  EXPECT_EQ(frames, 48);
  EXPECT_FALSE(ModuleManager::Initialized());
}

}  // namespace
}  // namespace Kelvo
