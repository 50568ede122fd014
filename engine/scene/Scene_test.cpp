/*
 * Checks how routines end, the order of phases in a frame, scene changes and the search by name or
 * path. Routines belong to the component that starts them, and a Lock among their locals writes to
 * the story when they end. Scene tests register makers with addScene(), open them at once or from
 * a hook, and compare the hooks of old, new and kept nodes.
 */
#include "engine/scene/Scene.h"

#include "engine/platform/Threads.h"
#include "engine/scene/SceneTest.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

struct Worker : Probe {
  // Shows when a routine's locals are destroyed, and whether its worker already counted as
  // destroyed then: "unlock" means not yet, "late unlock" means it did.
  struct Lock {
    explicit Lock(Worker& w) : worker(w) {}
    ~Lock() { worker.record(worker.isDestroyed() ? "late unlock" : "unlock"); }
    Worker& worker;
  };
  Routine work(std::string step) {
    Lock lock(*this);
    co_await nextFrame();
    record(step);
    co_await seconds(9);
  }
  Routine destroysItself() {
    Lock lock(*this);
    co_await nextFrame();
    destroyNow(node());
    // Still runs, as a routine isn't cut off in the middle of a step. It ends at the co_await
    // below, which releases the lock late.
    record("on");
    co_await Ref<AsyncOp>();
    record("never");
  }
  Routine waits(Handle other) {
    co_await other;
    record("waited");
  }
};

struct RoutineInSceneTest : SceneTest {
  Worker& worker(const char* name) {
    auto& made = create(name).add<Worker>();
    engine.step(0.1f);
    takeStory();
    return made;
  }
};

TEST_F(RoutineInSceneTest, EndsImmediatelyWithItsOwner) {
  std::pair<const char*, void (*)(Worker&)> ends[] = {
      {"a.unlock a.disable ", [](Worker& w) { w.node().setActive(false); }},
      {"a.unlock a.disable ", [](Worker& w) { w.setEnabled(false); }},
      {"a.unlock ", [](Worker& w) { destroy(w.node()); }},
      {"a.unlock ", [](Worker& w) { destroy(w); }},
      {"a.unlock ", [](Worker& w) { w.stopAll(); }},
      {"a.unlock a.disable a.destroy ", [](Worker& w) { destroyNow(w.node()); }},
  };
  auto& watcher = worker("watcher");
  for (auto& [expected, end] : ends) {
    auto& owner = worker("a");
    Live<Node> node = owner.node();
    // The watcher sits on another node and waits for the owner's routine. It must go on in the
    // next frame however that routine ended, or it would hang forever.
    watcher.start(watcher.waits(owner.start(owner.work("step"))));
    EXPECT_EQ(frame(), "a.step ");
    end(owner);
    EXPECT_EQ(takeStory(), expected);
    EXPECT_NE(frame().find("watcher.waited"), std::string::npos);
    // Some cases only stop or disable the worker, so its node is still there and would answer to
    // "a" in the next round.
    if (node) destroyNow(*node);
    takeStory();
  }
}

TEST_F(RoutineInSceneTest, MayDestroyItsOwnNode) {
  auto& owner = worker("a");
  owner.start(owner.destroysItself());
  EXPECT_EQ(frame(), "a.disable a.destroy a.on a.late unlock ");
}

TEST_F(RoutineInSceneTest, OfADestroyedWindowKeepsRunningOnItsHost) {
  auto& window = worker("window");
  auto& host = worker("host");
  host.start(window.work("step"));
  destroyNow(window.node());
  EXPECT_EQ(frame(), "window.disable window.destroy window.step ");
  // A destroyed component can't start routines. The body doesn't even begin, so the story below
  // has one unlock, that of the routine on the host.
  EXPECT_FALSE(window.start(window.work("never")));
  host.stopAll();
  EXPECT_EQ(takeStory(), "window.late unlock ");
}

struct Steps : FrameProbe {
  Routine work() {
    co_await nextFrame();
    record("routine");
    co_await frameDrawn();
    record("drawn");
    destroy(node());
  }
};

// Posted calls come before onBegin, routines resume between onFrame and onLateFrame, and
// frameDrawn() resumes after onLateFrame. The destruction requested there still happens in the
// same frame.
TEST_F(SceneTest, FrameRunsItsPhasesInOrder) {
  auto& steps = create("a").add<Steps>();
  steps.start(steps.work());
  takeStory();
  postToMain([&] { steps.record("posted"); });
  EXPECT_EQ(frame(), "a.posted a.begin a.frame a.routine a.late a.drawn a.disable a.destroy ");
}

TEST_F(SceneTest, OpeningASceneDestroysAllButKeptNodes) {
  addScene("Login", [] { create("login").add<Probe>(); });
  addScene("Town", [] {
    create("town").add<Probe>();
    create("hidden").setActive(false);
  });
  addScene("Sky", [] { create("sky"); });
  EXPECT_TRUE(loadSceneNow("login"));
  EXPECT_EQ(takeStory(), "login.wake login.enable ");
  auto& kept = create("kept");
  kept.add<FrameProbe>();
  keepAcrossScenes(kept);
  EXPECT_EQ(frame(), "kept.wake kept.enable login.begin kept.begin kept.frame kept.late ");

  // Loads from within a hook, while the old scene is still open.
  Ref<AsyncOp> load;
  Probe::acts["kept.frame"] = [&](Probe&) {
    // The hook runs again in the next frame, and must not request the scene twice.
    if (load) return;
    load = loadScene("town");
    EXPECT_TRUE(findNode("login"));
  };
  // This node is created after the closing has begun, so it survives as the first root beside the
  // new scene's nodes.
  Probe::acts["login.destroy"] = [](Probe&) { create("made while closing"); };
  EXPECT_EQ(frame(), "kept.frame kept.late ");
  EXPECT_FALSE(load->done());
  EXPECT_EQ(frame(), "login.disable login.destroy town.wake town.enable town.begin kept.frame kept.late ");
  EXPECT_TRUE(load->done());
  EXPECT_EQ(activeScene(), "town");

  EXPECT_TRUE(loadSceneNow("sky", true));
  EXPECT_EQ(activeScene(), "town");
  std::string names;
  for (auto* root : sceneRoots()) names += root->name + " ";
  EXPECT_EQ(names, "made while closing town hidden sky ");
  // The two are those of town and kept: findAll() includes kept nodes, which sceneRoots() leaves
  // out.
  EXPECT_EQ(findAll<Probe>().size(), 2u);
  EXPECT_FALSE(loadScene("nowhere"));
}

TEST_F(SceneTest, DestroyedNodeCannotBeKept) {
  Ref<Probe> closed = &create("closed").add<Probe>();
  destroyNow(closed->node());
  frame();
  EXPECT_THROW(keepAcrossScenes(closed->node()), Error);
  EXPECT_TRUE(World::get().kept().roots.empty());
}

TEST_F(SceneTest, FindsActiveNodesByNameAndPath) {
  auto& first = create("Canvas");
  create("Button", &create("Window", &first));
  auto& second = create("Canvas");
  auto& button = create("Button", &second);
  EXPECT_EQ(findNode("Button"), &first.child(0).child(0));
  EXPECT_EQ(findNode("Canvas/Button"), &button);
  EXPECT_EQ(findNode("/Canvas/Button"), &button);
  EXPECT_FALSE(findNode("Window/Button"));
  EXPECT_FALSE(findNode("vas/Button"));
  button.setActive(false);
  EXPECT_FALSE(findNode("Canvas/Button"));
}

}  // namespace
}  // namespace engine
