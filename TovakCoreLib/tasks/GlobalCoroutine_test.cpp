/*
 * Plays the main loop by hand and follows tasks from start to end. Routines, handlers and
 * destructors append marks to the shared story, so one string shows what ran and in which order.
 * frame() clears it, advances the clock by 0.1 s and runs the routines; frames() joins several
 * such strings, with a bar after each. Marks made between frames last only until the next frame().
 */
#include "TovakCoreLib/tasks/GlobalCoroutine.h"

#include <gtest/gtest.h>

#include <string>

#include "TovakCoreLib/base/List.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace TovakCoreLib {
namespace {

std::string story;

// Marks the moment when a routine's local variables are destroyed, at its end or when it is
// unwound.
struct Unwound {
  ~Unwound() { story += '~'; }
};

Routine repeat(char sign, int times, Wait wait = nextFrame()) {
  Unwound unwound;
  for (int i = 0; i < times; ++i) {
    story += sign;
    co_await Wait(wait);
  }
}

struct Window : RoutineHost {
  ~Window() override { story += "freed"; }
  bool runsRoutines() const override { return on; }
  void close() {
    on = false;
    stopAll();
  }
  Routine work() {
    for (;;) {
      story += 'w';
      co_await nextFrame();
    }
  }
  void onFinished(bool) { story += '!'; }

  bool on = true;
  Ref<GlobalCoroutine> task;
};

struct GlobalCoroutineTest : testing::Test {
  GlobalCoroutineTest() {
    story.clear();
    frameTime = {};
  }
  ~GlobalCoroutineTest() override {
    frames(10);  // ends routines that still run on the shared host
  }
  std::string frame() {
    story.clear();
    ++frameTime.frame;
    // sinceStart stays 0, so a routine that waits with realSeconds(0.3f) would never continue
    // here.
    frameTime.game += 0.1;
    stepRoutines();
    return story;
  }
  std::string frames(int count) {
    std::string all;
    for (int i = 0; i < count; ++i) all += frame() + "|";
    return all;
  }
  Ref<GlobalCoroutine> observe(Ref<GlobalCoroutine> task) {
    task->Finished.add([](bool manual) { story += manual ? "stopped" : "ended"; });
    return task;
  }
  Ref<Window> window = make<Window>();
};

TEST_F(GlobalCoroutineTest, StartsInTheNextFrameAndRaisesFinishedAtItsEnd) {
  auto task = observe(GlobalCoroutine::Get(*window, repeat('a', 2), false));
  EXPECT_EQ(frame(), "");
  EXPECT_FALSE(task->Running());
  task->Start();
  EXPECT_EQ(story, "");
  EXPECT_TRUE(task->Running());
  EXPECT_EQ(frames(4), "a|a|~ended||");
  EXPECT_FALSE(task->Running());

  window->on = false;
  observe(GlobalCoroutine::Get(repeat('s', 1), true));  // needs neither a host nor a Ref to it
  EXPECT_EQ(frames(2), "s|~ended|");
}

TEST_F(GlobalCoroutineTest, StopRaisesFinishedAfterTheCurrentWait) {
  auto task = observe(GlobalCoroutine::Get(*window, repeat('a', 9, seconds(0.3f)), true));
  EXPECT_EQ(frame(), "a");
  task->Stop();
  EXPECT_FALSE(task->Running());
  // The wait began at 0.1 s and is due at 0.4 s, the third of these frames. Finished comes before
  // the tilde, since a routine stopped halfway is only unwound by cleanUp().
  EXPECT_EQ(frames(4), "||stopped~||");
}

TEST_F(GlobalCoroutineTest, StopTakesEffectEvenIfAStartFollows) {
  auto task = observe(GlobalCoroutine::Get(*window, repeat('a', 3), true));
  EXPECT_EQ(frame(), "a");
  task->Stop();
  task->Start();
  EXPECT_TRUE(task->Running());
  // The step() of the first start ends with its own Run, while the second one continues the same
  // routine with its two remaining letters.
  EXPECT_EQ(frames(3), "stoppeda|a|~ended|");
}

TEST_F(GlobalCoroutineTest, TwoStartsRunTwiceAFrameAndEndOnce) {
  auto task = observe(GlobalCoroutine::Get(*window, repeat('a', 4), true));
  task->Start();
  // Both starts draw on the same four letters, and the one that finds the routine finished ends
  // the Run for both.
  EXPECT_EQ(frames(4), "aa|aa|~ended||");
}

TEST_F(GlobalCoroutineTest, PausesAndIsDestroyed) {
  auto task = observe(GlobalCoroutine::Get(*window, repeat('a', 9), true));
  EXPECT_EQ(frame(), "a");
  task->Pause();
  EXPECT_EQ(frames(2), "||");
  EXPECT_TRUE(task->Running() && task->Paused());
  task->Unpause();
  EXPECT_EQ(frame(), "a");
  task->Destroy();
  EXPECT_EQ(story, "a~");
  EXPECT_FALSE(task->Running());
  EXPECT_EQ(frames(2), "||");
}

Routine fails() {
  co_await nextFrame();
  throw Error("broken");
}

TEST_F(GlobalCoroutineTest, EndsSilentlyWithItsHostOrAnError) {
  window->on = false;
  // No Run is made while the host is off, so the task counts as not yet started, and the start
  // below works.
  auto task = observe(GlobalCoroutine::Get(*window, repeat('a', 9), true));
  EXPECT_FALSE(task->Running());
  EXPECT_EQ(frame(), "");
  window->on = true;
  task->Start();
  EXPECT_EQ(frame(), "a");
  window->close();
  EXPECT_EQ(story, "a~");
  EXPECT_FALSE(task->Running());
  window->on = true;
  task->Start();
  // Unwinding has cleared the task's parent, so it can't start again although the window is on.
  EXPECT_EQ(frames(2), "||");

  LogLines log;
  auto broken = observe(GlobalCoroutine::Get(*window, fails(), true));
  EXPECT_EQ(frames(3), "|||");
  EXPECT_FALSE(broken->Running());
  // The error passes through step(), whose unwinding removes the handlers, and is logged once,
  // where the host's routines are resumed.
  EXPECT_EQ(log.take().size(), 1u);
}

// The window holds the task, and the task holds the window as its parent and through work(), a
// routine that keeps its object. cleanUp() has to break this circle, or the window would never be
// freed.
TEST_F(GlobalCoroutineTest, WindowThatKeepsItsTaskIsFreed) {
  for (bool closes : {true, false}) {
    window = make<Window>();
    window->task = GlobalCoroutine::Get(*window, window->work(), true);
    window->task->Finished.add(Callback<bool>(*window, &Window::onFinished));
    EXPECT_EQ(frame(), "w");
    if (closes) {
      window->close();
    } else {
      window->task->Stop();
      EXPECT_EQ(frame(), "!");
    }
    story.clear();
    window = nullptr;
    EXPECT_EQ(story, "freed");
  }
}

TEST_F(GlobalCoroutineTest, OnlyOneTaskPerIdRuns) {
  auto get = [&](char sign, bool overrideIfExist) {
    return GlobalCoroutine::Get(repeat(sign, 3), "gauge", overrideIfExist, true);
  };
  auto first = observe(get('a', false));
  EXPECT_EQ(frame(), "a");
  EXPECT_EQ(get('b', false), first);
  EXPECT_EQ(frame(), "a");
  // The routine of a is unwound inside this call, and frame() then clears its tilde from the
  // story. The handler stays, so it reports both the stop and the end of c.
  EXPECT_EQ(get('c', true), first);
  EXPECT_EQ(frames(4), "stoppedc|c|c|~ended|");
  EXPECT_NE(get('d', false), first);
  EXPECT_EQ(frame(), "d");
}

TEST_F(GlobalCoroutineTest, IteratorPassesTheProgress) {
  auto values = [&](float time, InterpolationType type = InterpolationType::Linear, bool inverted = false) {
    List<float> progress = empty;
    GlobalCoroutine::Get(GlobalCoroutine::Iterator([&](float t) { progress.add(t); }, time, type, inverted), true);
    // Must outlast the routine, which adds to a local list by reference: 0.5 s takes six frames,
    // with 0, 0.2, 0.4, 0.6, 0.8 and 1.
    frames(8);
    return progress;
  };
  EXPECT_EQ(values(0), (List<float>{1}));
  auto linear = values(0.5f);
  ASSERT_EQ(linear.size(), 6);
  for (int i = 0; i < 6; ++i) EXPECT_NEAR(linear[i], i * 0.2f, 1e-6);
  EXPECT_EQ(linear.last(), 1);

  using enum InterpolationType;
  for (auto type : {SmoothStep, SmootherStep, Sinerp, Coserp, Square, Quadratic, Cubic, CircularStart, CircularEnd}) {
    auto falling = values(0.5f, type, true);
    ASSERT_EQ(falling.size(), 6) << nameOf(type);
    EXPECT_NEAR(falling.first(), 1, 1e-3) << nameOf(type);
    EXPECT_EQ(falling.last(), 0) << nameOf(type);
    // Inverted values that fall in each frame mean that the curve itself rises strictly.
    for (int i = 1; i < 6; ++i) EXPECT_LT(falling[i], falling[i - 1]) << nameOf(type);
  }
  auto random = values(0.5f, RandomConstrained);
  for (int i = 0; i < 6; ++i) EXPECT_TRUE(random[i] >= linear[i] && random[i] <= 1);
}

}  // namespace
}  // namespace TovakCoreLib
