/*
 * Tests how routines that are run by hosts wait, end and stop, with simulated frames. The routines
 * append single characters to the shared `story`, so one comparison checks both what ran and in
 * which order. The fixture's frame() empties `story`, advances `frameTime` and then steps the
 * routines, with '|' between the ordinary step and the drawn one.
 */
#include "TovakCoreLib/tasks/RoutineHost.h"

#include <gtest/gtest.h>

#include <string>

#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace TovakCoreLib {
namespace {

struct Host : RoutineHost {
  bool runsRoutines() const override { return on; }
  bool on = true;
};

std::string story;

// Leaves its sign when it is destroyed. As a local variable of a routine, it shows the moment at
// which the routine is unwound.
struct Note {
  explicit Note(char s) : sign(s) {}
  ~Note() { story += sign; }
  char sign;
};

struct RoutineHostTest : testing::Test {
  RoutineHostTest() {
    story.clear();
    frameTime = {};
  }
  // Only the game time follows timeScale: at 0.5, a frame of 0.1 s counts as 0.05 s for seconds()
  // but as 0.1 s for realSeconds().
  std::string frame(float delta = 0.1f) {
    story.clear();
    ++frameTime.frame;
    frameTime.game += delta * frameTime.timeScale;
    frameTime.sinceStart += delta;
    stepRoutines();
    story += '|';
    stepDrawnRoutines();
    return story;
  }
  Ref<Host> host = make<Host>();
};

Routine waitFor(Wait wait, char sign) {
  co_await std::move(wait);
  story += sign;
}

TEST_F(RoutineHostTest, EveryWaitEndsInItsFrame) {
  frameTime.sinceStart = 60;  // as after a pause of the game
  bool ready = false;
  int asked = 0;
  host->start(waitFor(nextFrame(), 'n'));
  host->start(waitFor(seconds(0), '0'));
  host->start(waitFor(seconds(0.3f), 's'));
  host->start(waitFor(realSeconds(0.3f), 'r'));
  host->start(waitFor(frameDrawn(), 'd'));
  host->start(waitFor(until([&] { return ++asked, ready; }), 'u'));

  stepRoutines();  // still the frame in which they were started
  EXPECT_EQ(story, "");
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(frame(), "n0|d");
  frameTime.timeScale = 0.5f;
  EXPECT_EQ(frame(), "|");
  ready = true;
  EXPECT_EQ(frame(), "ru|");
  EXPECT_EQ(asked, 4);
  EXPECT_EQ(frame(), "|");
  // Game time since the start is now 0.1 + 4 * 0.05 = 0.3 s.
  EXPECT_EQ(frame(), "s|");
}

TEST_F(RoutineHostTest, ManyShortFramesAddUpToASecond) {
  host->start(waitFor(seconds(1), 's'));
  // 0.01 has no exact binary form, so the sum of 100 frames can miss 1 slightly. The wait must end
  // in the 100th frame nevertheless.
  for (int i = 0; i < 99; ++i) ASSERT_EQ(frame(0.01f), "|");
  EXPECT_EQ(frame(0.01f), "s|");
}

Routine waitForOther(Handle other, char sign) {
  co_await other;
  story += sign;
}

Routine fails(Wait wait) {
  co_await std::move(wait);
  throw Error("broken");
}

TEST_F(RoutineHostTest, WaitersContinueWhenARoutineEndsThrowsOrIsStopped) {
  LogLines log;
  auto late = make<Host>();
  auto ends = late->start(waitFor(seconds(0.2f), 'e'));
  auto middle = host->start(waitForOther(ends, 'm'));
  host->start(waitForOther(middle, 'l'));
  auto broken = host->start(fails(nextFrame()));
  host->start(waitForOther(broken, 'b'));
  EXPECT_EQ(frame(), "b|");
  EXPECT_EQ(log.take().size(), 1u);
  EXPECT_EQ(frame(), "eml|");

  host->start(waitForOther(ends, 'x'));
  EXPECT_EQ(story, "eml|x");  // the other routine had already ended

  auto stopped = host->start(waitFor(seconds(9), 's'));
  host->start(waitForOther(stopped, 'w'));
  EXPECT_EQ(frame(), "|");
  host->stop(stopped);
  // frame() empties `story` first, so the 'w' comes from this step and not from inside stop().
  EXPECT_EQ(frame(), "w|");

  host->start(fails(until([]() -> bool { throw Error("condition"); })));
  host->start(waitFor(nextFrame(), 'n'));
  EXPECT_EQ(frame(), "n|");
  EXPECT_EQ(log.take().size(), 1u);
}

Routine waitForPart(Wait wait, char sign) {
  co_await waitFor(std::move(wait), 'p');
  story += sign;
}

TEST_F(RoutineHostTest, FailingConditionOnlyEndsTheRoutineThatWaitsForIt) {
  LogLines log;
  host->start(waitForPart(until([]() -> bool { throw Error("condition"); }), 'w'));
  // The missing 'p' shows that the inner routine ended at its wait, while the outer one went on.
  EXPECT_EQ(frame(), "w|");
  EXPECT_EQ(log.take().size(), 1u);
}

Routine holds(char sign) {
  Note end(sign);
  co_await seconds(9);
}

Routine stops(Ref<Host> host, Handle other) {
  Note end('u');
  co_await nextFrame();
  host->stop(other);
  story += '-';
  host->stopAll();
  story += '-';
  co_await Ref<AsyncOp>();
  story += "never";
}

TEST_F(RoutineHostTest, StopUnwindsImmediatelyExceptForTheCaller) {
  auto other = host->start(holds('o'));
  auto asks = host->start(stops(host, other));
  host->start(holds('p'));
  host->start(waitForOther(asks, 'x'));
  auto elsewhere = make<Host>();
  elsewhere->start(waitForOther(asks, 'w'));
  // 'o' and 'p' are unwound inside the stop calls, 'u' only at the caller's next wait. 'x' is
  // missing because its host stopped it too; 'w' runs on the other host and continues in the same
  // step.
  EXPECT_EQ(frame(), "o-p-uw|");
  EXPECT_EQ(frame(), "|");
}

TEST_F(RoutineHostTest, StartsNothingWhileInactive) {
  LogLines log;
  host->on = false;
  EXPECT_FALSE(host->start(holds('h')));
  EXPECT_EQ(log.take().size(), 1u);
}

struct Worker : Host {
  ~Worker() override { story += 'W'; }
  Routine work() {
    Note end('u');
    co_await nextFrame();
    story += 'w';
    co_await seconds(9);
  }
};

TEST_F(RoutineHostTest, RoutineCanHoldTheLastRefToItsHost) {
  Worker* worker;
  {
    auto ref = make<Worker>();
    worker = ref.get();
    ref->start(ref->work());
  }
  EXPECT_EQ(frame(), "w|");
  // Unwinding the routine drops the last reference, so the host is destroyed before this call
  // returns and `worker` must not be used afterwards.
  worker->stopAll();
  EXPECT_EQ(story, "w|uW");
}

Routine startsMany(Ref<Host> host) {
  for (int i = 0; i < 100; ++i) host->start(waitFor(nextFrame(), '.'));
  co_await nextFrame();
  for (int i = 0; i < 100; ++i) host->start(waitFor(nextFrame(), ':'));
}

TEST_F(RoutineHostTest, RoutinesCanStartOthersDuringAStep) {
  host->start(startsMany(host));
  EXPECT_EQ(frame(), std::string(100, '.') + "|");
  EXPECT_EQ(frame(), std::string(100, ':') + "|");
  EXPECT_EQ(frame(), "|");
}

}  // namespace
}  // namespace TovakCoreLib
