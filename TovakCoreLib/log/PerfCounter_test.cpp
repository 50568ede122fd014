/*
 * Tests the section timer and the two step logs with a simulated clock, so that the expected times
 * are exact. The fixture redirects Stopwatch to a variable that moves only when a test calls
 * pass(), and records the log lines. Blocks in the tests matter, since a section is left when its
 * variable is destroyed.
 */
#include "TovakCoreLib/log/PerfCounter.h"

#include <gtest/gtest.h>

#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/log/StepLog.h"
#include "TovakCoreLib/log/StepTime.h"

namespace TovakCoreLib {
namespace {

using Lines = std::vector<std::string>;

// In nanoseconds. It runs on from test to test, which is harmless because only differences are
// measured.
int64_t now = 0;

struct Timing : testing::Test {
  Timing() {
    Stopwatch::clock = [] { return now; };
  }
  // Restores the real clock for tests that run later in the same process.
  ~Timing() override { Stopwatch::clock = &Stopwatch::steadyNanoseconds; }
  void pass(double milliseconds) { now += int64_t(milliseconds * 1e6); }

  PerfCounter pf;
  LogLines lines;
};

TEST_F(Timing, SectionsNestAndAddUp) {
  {
    // No strategy is set yet, so this section doesn't appear in the result.
    auto unmeasured = pf.enter("early");
  }
  pf.setStrategy(make<PerfStrategyTime>(1.f));
  for (int i = 0; i < 2; ++i) {
    auto battle = pf.enter("battle");
    pass(10.6);
    auto skills = pf.enter("skills");
    pass(5);
    // Leaves "skills" first, so "brains" becomes its sibling below "battle".
    skills.next("brains");
    pass(2.5);
    skills.close();
    // The second call does nothing; otherwise it would leave "battle" too early.
    skills.close();
    pass(1);
  }
  // Each round of "battle" takes 10.6 + 5 + 2.5 + 1 = 19.1 ms, so two make 38.2, shown as 38.
  // Without the children's 10 and 5, 23 remain.
  const char* result =
      "root,root,0,-38,0\n"
      "battle,root/battle,38,23,2\n"
      "skills,root/battle/skills,10,10,2\n"
      "brains,root/battle/brains,5,5,2\n";
  EXPECT_EQ(pf.buildResult(), result);

  pass(1000);  // the strategy's time is over
  {
    auto late = pf.enter("late");
  }
  EXPECT_EQ(pf.buildResult(), result);
}

TEST_F(Timing, PeaksAreReportedAndEachUpdateClearsTheResults) {
  Lines peaks;
  pf.setStrategy(make<PerfStrategyPeakDetect>(0.5f, [&](auto& root) { peaks.push_back(root.buildResult()); }));
  auto frame = [&](double milliseconds) {
    for (auto name : {"a", "b"}) {
      auto section = pf.enter(name);
      pass(milliseconds);
    }
    pf.update();
  };
  frame(499.9);
  frame(500);
  frame(300);
  // Only the second frame reaches 500 ms. It shows 500 instead of 999, since the first update
  // cleared its results.
  EXPECT_EQ(peaks, (Lines{"root,root,0,-1000,0\na,root/a,500,500,1\nb,root/b,500,500,1\n"}));
}

TEST_F(Timing, UpdateEndsSectionsThatAreStillOpen) {
  pf.setStrategy(make<PerfStrategyTime>(1.f));
  {
    auto open = pf.enter("open");
    pass(5);
    pf.update();
    EXPECT_EQ(lines.take(), (Lines{"W [PerfCounter] stack is not empty 1"}));
  }
  // The variable left its section after update() had emptied the stack. The 5 ms are therefore
  // lost, but the entry is still counted.
  EXPECT_EQ(lines.take(), (Lines{"Stack is empty"}));
  EXPECT_EQ(pf.buildResult(), "root,root,0,0,0\nopen,root/open,0,0,1\n");
}

TEST_F(Timing, StepTimeMeasuresTheTimeBetweenSteps) {
  StepTime::check("load", "too early");
  EXPECT_TRUE(StepTime::end("load", true).isAbsent());
  StepTime::start("load");
  pass(20.9);
  StepTime::check("load", "tables");
  pass(100);
  StepTime::start("load");  // keeps the previous steps
  pass(3);
  StepTime::check("load", "texts");
  // The 100 ms before the second start() belong to no step, and 20.9 is cut to 20.
  EXPECT_EQ(StepTime::end("load", true), (List<StepTime::Data>{{"tables", 20}, {"texts", 3}}));
  EXPECT_EQ(lines.take(), (Lines{"[load]\ntables : 20\ntexts : 3\n"}));
}

TEST_F(Timing, StepLogOnlyWritesLogsThatAreEnabledAndStarted) {
  auto run = [](bool started) {
    if (started) StepLog::start("damage");
    StepLog::log("damage", "{0} hits for {1}", "Orc", 7);
    StepLog::end("damage", true);
  };
  run(true);
  EXPECT_EQ(lines.take(), Lines());
  EXPECT_TRUE(StepLog::toggle("damage"));
  run(false);
  run(true);
  run(false);
  // An enabled log that wasn't started writes just its title. The last run shows that end() has
  // discarded the lines of the run before.
  EXPECT_EQ(lines.take(), (Lines{"<<damage>>\n", "<<damage>>\nStart\nOrc hits for 7\n", "<<damage>>\n"}));
  EXPECT_FALSE(StepLog::toggle("damage"));
  run(true);
  EXPECT_EQ(lines.take(), Lines());
}

}  // namespace
}  // namespace TovakCoreLib
