/*
 * Steps routines by hand, without a host or a clock, and checks what they record in the shared
 * `story`. step() runs the body up to its next wait and returns false once the routine has ended;
 * wait() tells what it is waiting for. Further tests cover routines that contain others, end
 * themselves or belong to an object.
 */
#include "TovakCoreLib/tasks/Routine.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace TovakCoreLib {
namespace {

std::vector<std::string> story;

struct Note {
  explicit Note(std::string t) : text(std::move(t)) {}
  ~Note() { story.push_back(text); }
  std::string text;
};

Routine twoFrames(std::string name) {
  Note end(name + " unwound");
  story.push_back(name + " 1");
  co_await nextFrame();
  story.push_back(name + " 2");
  co_await seconds(3);
  story.push_back(name + " 3");
}

Routine fails() {
  throw Error("broken");
  // Makes the function a coroutine, so that the exception arises in step() and not in the call.
  co_return;
}

Routine whole() {
  co_await twoFrames("part");
  // The exception ends only the inner routine; the outer one goes on.
  co_await fails();
  co_await Ref<AsyncOp>();  // null: there is nothing to wait for
  co_await Routine();
  story.push_back("whole goes on");
}

struct RoutineTest : testing::Test {
  RoutineTest() { story.clear(); }
};

TEST_F(RoutineTest, StepRunsUntilTheNextWait) {
  Routine routine = twoFrames("a");
  EXPECT_TRUE(story.empty());
  EXPECT_TRUE(routine.step());
  EXPECT_EQ(routine.wait().kind, Wait::Frame);
  EXPECT_TRUE(routine.step());
  EXPECT_EQ(routine.wait().kind, Wait::Seconds);
  EXPECT_EQ(routine.wait().seconds, 3);
  // step() doesn't check whether the 3 seconds have passed; that is left to its caller. Another
  // call after the end does nothing.
  EXPECT_FALSE(routine.step());
  EXPECT_FALSE(routine.step());
  EXPECT_EQ(story, (std::vector<std::string>{"a 1", "a 2", "a 3", "a unwound"}));
}

TEST_F(RoutineTest, InnerRoutinesRunAsPartOfTheOuterOne) {
  Routine routine = whole();
  EXPECT_TRUE(routine.step());
  EXPECT_TRUE(routine.step());
  EXPECT_EQ(routine.wait().seconds, 3);  // the inner routine's wait
  EXPECT_FALSE(routine.step());
  EXPECT_EQ(story.back(), "whole goes on");

  routine = whole();
  routine.step();
  story.clear();
  routine.end();
  EXPECT_EQ(story, (std::vector<std::string>{"part unwound"}));
}

TEST_F(RoutineTest, RethrowsItsExceptionAndEnds) {
  Routine routine = fails();
  EXPECT_THROW(routine.step(), Error);
  EXPECT_FALSE(routine);
}

// Global, so that a routine can reach and end itself while its own step() is running.
Routine running;

Routine endsItself() {
  Note end("unwound");
  running = {};
  story.push_back("still here");
  co_await Ref<AsyncOp>();  // would be over immediately, but the routine has ended
  story.push_back("never");
}

Routine endsItsWhole() {
  Note end("part");
  running.end();
  // The whole has been ended above, so this wait unwinds both routines, the inner one first, and
  // the body of endsItself() never starts.
  co_await endsItself();
  story.push_back("never");
}

Routine wholeThatIsEnded() {
  Note end("whole");
  co_await endsItsWhole();
  story.push_back("never");
}

TEST_F(RoutineTest, ContinuesUntilItsNextWaitAfterEndingItself) {
  running = endsItself();
  EXPECT_FALSE(running.step());
  EXPECT_EQ(story, (std::vector<std::string>{"still here", "unwound"}));

  story.clear();
  running = wholeThatIsEnded();
  EXPECT_FALSE(running.step());
  EXPECT_EQ(story, (std::vector<std::string>{"part", "whole"}));
}

struct Owner : Object {
  ~Owner() override { story.push_back("owner gone"); }
  Routine work(int by) {
    co_await nextFrame();
    sum += by;
    story.push_back("sum " + std::to_string(sum));
  }
  int sum = 1;
};

TEST_F(RoutineTest, MethodKeepsItsObject) {
  // The temporary Ref is gone after this statement, so the routine itself must keep the Owner
  // until it ends.
  Routine routine = make<Owner>()->work(2);
  routine.step();
  routine.step();
  EXPECT_EQ(story, (std::vector<std::string>{"sum 3", "owner gone"}));
}

// Arguments that would be dangling after the first wait don't compile.
struct Plain {};
static_assert(canBeRoutine<> && canBeRoutine<int, std::string> && canBeRoutine<Owner&, int>);
static_assert(!canBeRoutine<const std::string&> && !canBeRoutine<Owner&, const std::string&>);
static_assert(!canBeRoutine<Plain&> && !canBeRoutine<Owner&&>);
static_assert(!canBeRoutine<std::string_view> && !canBeRoutine<Owner&, const std::string_view>);
static_assert(!canBeRoutine<std::span<int>> && !canBeRoutine<Owner&, Owner*> && !canBeRoutine<const Owner*>);
// The routine keeps only the pointer of a const char*, so the text has to outlive it, as a literal
// does.
static_assert(canBeRoutine<const char*, Ref<Owner>>);

}  // namespace
}  // namespace TovakCoreLib
