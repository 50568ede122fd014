/*
 * Stress test for the order of hooks and the release of memory. Each Wild tracks its own state in
 * flags, and every hook passes its order check to step(), which then may call act() to change a
 * random component or node. These changes run further hooks, so calls nest inside each other.
 * Fixed seeds make each run repeatable.
 */
#include "engine/scene/SceneTest.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace engine {
namespace {

// Component that performs random operations on others from inside its hooks, and checks the order of its own hooks.
struct Wild : Component {
  static inline MersenneTwister* random;
  static inline std::vector<Live<Wild>> all;
  static inline int inMemory, deep;

  Wild() { ++inMemory; }
  ~Wild() override {
    --inMemory;
    // A component may leave memory only when it is disabled, its routines are unwound, and
    // onDestroy has followed onWake.
    EXPECT_FALSE(on || running || (woken && !destroyed));
  }
  void onWake() override { step("onWake", !std::exchange(woken, true) && !on); }
  void onEnable() override { step("onEnable", woken && !std::exchange(on, true) && !destroyed); }
  void onBegin() override { step("onBegin", on && !std::exchange(begun, true)); }
  void onFrame() override { step("onFrame", on && begun && !isDestroyed()); }
  void onLateFrame() override { step("onLateFrame", on && begun && !isDestroyed()); }
  // Routines must have ended by now, unless a routine itself caused this call from its step(): its
  // frame can't be unwound while it runs.
  void onDisable() override { step("onDisable", std::exchange(on, false) && (!running || stepping)); }
  void onDestroy() override { step("onDestroy", woken && !on && !std::exchange(destroyed, true)); }
  struct Count {
    explicit Count(int& c) : count(c) { ++count; }
    ~Count() { --count; }
    int& count;
  };
  // The counter here spans the whole routine, including waits, and drops when the routine is
  // unwound. The counter now spans only step(), since it ends with each turn of the loop, before
  // the next wait.
  Routine work() {
    Count here(running);
    for (;;) {
      if (chance(2)) co_await nextFrame();
      if (chance(2)) co_await until([] { return chance(2); });
      if (chance(9)) co_return;
      if (chance(9)) co_await work();
      Count now(stepping);
      step("work", true);
    }
  }

  static bool chance(int in) { return random->Next(in) == 0; }
  void step(const char* hook, bool inOrder) {
    EXPECT_TRUE(inOrder) << hook;
    // Limits act() to four nested levels, as deep is 0 to 3 when a call passes this check.
    if (deep > 3 || !chance(3)) return;
    ++deep;
    try {
      act();
    } catch (const Error&) {  // some random moves are invalid
    }
    --deep;
    // Thrown after deep is restored, so the counter stays balanced when the exception leaves the
    // hook.
    if (chance(20)) throw Error("wild");
  }
  void act() {
    // This is a copy of the Live, because hooks run by the actions below may grow the vector and
    // move its elements.
    auto other = all[random->Next(int(all.size()))];
    if (!other) return;
    auto& node = other->node();
    switch (random->Next(15)) {
      case 0:
        return destroy(node);
      case 1:
        return destroyNow(node);
      case 2:
        return chance(2) ? destroy(*other) : destroyNow(*other);
      case 3:
      case 4:
        return node.setActive(!node.active());
      case 5:
        return other->setEnabled(!other->enabled());
      case 6:
        return this->node().setParent(chance(3) ? nullptr : &node, chance(2));
      case 11:
        return node.setParent(&this->node(), chance(2));
      case 7:
        return node.setIndex(random->Next(5));
      case 8:
        return other->stopAll();
      case 9:
        other->start(other->work());
        return;
      case 10:
        if (all.size() < 3000) all.push_back(chance(2) ? node.add<Wild>() : copy(node).add<Wild>());
        return;
      case 12:
        if (!node.parent()) keepAcrossScenes(node);
        return;
      case 13:
        if (chance(10)) loadScene("wild", chance(2));
        return;
      case 14: {  // uses a window that was already destroyed
        // The Ref keeps the component in memory, so it can still be used after destroyNow().
        Ref<Wild> closed = other.get();
        destroyNow(node);
        node.setActive(!node.active());
        all.push_back(create("late", &node).add<Wild>());
        copy(node);
        closed->start(closed->work());
      }
    }
  }

  bool woken = false, on = false, begun = false, destroyed = false;
  int running = 0, stepping = 0;
};

TEST(LifeTest, HooksRunInOrderDuringRandomChanges) {
  Logger::init({}, {});
  LogLines insteadOfTheConsole;
  addScene("wild", [] { Wild::all.push_back(create("wild").add<Wild>()); });
  for (int seed = 0; seed < 20; ++seed) {
    // Declared outside the engine's block, since hooks that run while the engine shuts down still
    // draw from it.
    MersenneTwister random(seed);
    Wild::random = &random;
    Wild::all.clear();
    {
      Engine engine;
      for (int frame = 0; frame < 50; ++frame) {
        for (int i = 0; i < 10; ++i) Wild::all.push_back(create("wild").add<Wild>());
        engine.step(0.1f);
      }
    }
    EXPECT_EQ(Wild::inMemory, 0) << seed;
  }
}

}  // namespace
}  // namespace engine
