/*
 * Tests the developers' tools: two loggers, the memory check, the tap counter, the selection
 * window and the frame rate display. Time is simulated: the fixture points the stopwatch at `now`,
 * which the tests advance by hand, while taps and frames use the engine's frame time. log.take()
 * returns the written lines and empties the log, so tests also call it to drop earlier ones.
 */
#include "engine/ResetAtStart.h"
#include "engine/Settings.h"
#include "engine/ui/Label.h"
#include "Kelvo/devtools/DebugLogger.h"
#include "Kelvo/devtools/HUDFPS.h"
#include "Kelvo/devtools/MemoryCheck.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/devtools/TestSelectWindow.h"
#include "Kelvo/ui/lists/SmartGrid.h"
#include "Kelvo/ui/UiTest.h"
#include "TovakCoreLib/log/Stopwatch.h"

namespace Kelvo {
namespace {

int64_t now = 0;  // milliseconds

struct DevToolsTest : UiTest {
  DevToolsTest() {
    now = 0;
    // The clock is in nanoseconds, so a millisecond of `now` counts a million.
    Stopwatch::clock = [] { return now * 1'000'000; };
  }
  ~DevToolsTest() override { Stopwatch::clock = &Stopwatch::steadyNanoseconds; }
  using Lines = std::vector<std::string>;
};

TEST_F(DevToolsTest, LogTitlesCanBeDisabled) {
  auto stored = [] { return settings().get("MyLogTitles", Text("")); };
  // 1 disables a title and 0 enables it. The entry without a number is dropped when the list is
  // stored again.
  settings().set("MyLogTitles", Text("Mem Check:1,damaged,BattleController:0"));
  log.take();
  MYLOG::Log("BattleController", "a {0}");
  now += 12;
  MYLOG::Log("Mem Check", "unseen");
  MYLOG::Warning("Move", "b");
  now += 3;
  MYLOG::Error("Move", "c");
  MYLOG::Log("d");
  // The number after # is the time in milliseconds since the last written line: b shows 12,
  // although the disabled title was used at the same moment.
  EXPECT_EQ(log.take(), (Lines{"[BattleController] a {0}  #0", "W [Move] b  #12", "E [Move] c  #3", "[] d  #0"}));
  // New titles are added as enabled, and a line without a title counts as UNDEFINED.
  EXPECT_EQ(stored(), "Mem Check:1,BattleController:0,Move:0,UNDEFINED:0");

  for (int i = 0; i < 2; ++i) MYLOG::ErrorOnce("wolf: run, bite", "no clip");
  EXPECT_EQ(log.take(), Lines{"E [wolf: run, bite] no clip  #0"});
  EXPECT_TRUE(MYLOG::Check("Next"));
  // ErrorOnce() has disabled its title after the first line. Colon and comma separate the entries,
  // so they are stored as underscores.
  EXPECT_TRUE(stored().view().ends_with(",UNDEFINED:0,wolf_ run_ bite:1,Next:0")) << stored().str();
  resetStaticVariables();  // simulates the next run
  EXPECT_FALSE(MYLOG::Check("wolf: run, bite"));
  EXPECT_TRUE(MYLOG::Check("Move"));

  MYLOG::SetLogEnabled(false);
  MYLOG::Log("Another", "unseen");
  EXPECT_TRUE(log.take().empty());
  EXPECT_EQ(stored().view().find("Another"), std::string_view::npos);
}

TEST_F(DevToolsTest, MemoryCheckReportsTheChangeSinceItsStart) {
  auto check = MemoryCheck::Start();
  // Kept alive until EndLog(), so that its 50 million bytes are in the change.
  auto piece = std::make_unique<std::vector<char>>(50'000'000, 'x');
  log.take();
  check.EndLog("Opening");
  auto lines = log.take();
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_TRUE(lines[0].starts_with("[Mem Check] Opening = Used: ")) << lines[0];
#if !__has_feature(address_sanitizer)  // the sanitizer's allocator isn't counted
  EXPECT_NE(lines[0].find(" [50,0"), std::string::npos) << lines[0];
#endif
}

TEST_F(DevToolsTest, DebugLoggerWritesNothingUntilItIsEnabled) {
  using Debugger::Configure;
  using Writer = Debugger::LogWriter;
  int made = 0;
  auto message = [&] { return ++made, std::string("made"); };
  log.take();
  Writer::Error(message);
  Writer::File("a");
  EXPECT_TRUE(log.take().empty());
  EXPECT_FALSE(files::exists(files::dataFolder() + "/default_debug.log"));

  Configure::ENABLED = Configure::FILE_LOG = true;
  Writer::Debug(message);
  // Debug is below the default level, Error, so the function isn't even called.
  EXPECT_EQ(made, 0);
  Writer::Error(message);
  Writer::Error("{0} wolves", 3);
  auto lines = log.take();
  ASSERT_EQ(lines.size(), 5u);  // three lines with the configuration come first
  EXPECT_EQ(lines[3], "E #" + Configure::NAME().str() + "# - [ERROR] :: made");
  EXPECT_TRUE(lines[4].ends_with(" :: 3 wolves"));
  Writer::SetLogLevel(Writer::LogLevel::Debug);
  Writer::Function("Door", "open {0}", 1);
  Writer::Void("less");
  lines = log.take();
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_TRUE(lines[0].ends_with("# - [DEBUG] :: Door.open 1"));
  Writer::SetLogLevel(Writer::LogLevel::Error);

  // Starts the clock of the time stamps at 0, so the next line comes at 1.5 seconds.
  Writer::GetTimeStamp();
  now += 1500;
  Writer::File("b");
  Debugger::ResourceSaver::CloseLog();
  EXPECT_EQ(files::readText(files::dataFolder() + "/default_debug.log"), "[1.5000] b\n");
  Configure::ENABLED = Configure::FILE_LOG = false;
}

TEST(TestClick, CountsOnlyTapsInQuickSuccession) {
  // Three taps, each at most 1 second after the one before. In the third row the gap of 1.1
  // restarts the count at 11.1, so 11.5 is the third tap, with index 3.
  const struct {
    List<double> taps;
    int fires;  // index of the tap that runs the callback, or -1
  } cases[] = {{{10, 10.9, 11.8}, 2}, {{10, 11, 12}, 2}, {{10, 11.1, 11.2, 11.5}, 3}, {{10, 11.1, 12.2, 13.3}, -1}};
  for (auto& row : cases) {
    TestClick clicks(3, 1);
    int fired = -1, called = 0;
    for (int i = 0; i < row.taps.size(); ++i) {
      frameTime.sinceStart = row.taps[i];
      if (clicks.click([&] { ++called; })) fired = i;
    }
    EXPECT_EQ(fired, row.fires);
    EXPECT_EQ(called, row.fires >= 0);
  }
}

TEST_F(DevToolsTest, SelectWindowReturnsTheChosenValue) {
  copy(*plainTemplate("ui/TestSelectWindow")).setActive(false);
  auto& window = *TestSelectWindow::instance;
  Text chosen;
  auto choosing = window.Show("LIVE", {{"Live", "LIVE"}, {"CLEAR", ""}}, [&](Text value) { chosen = value; });
  frame();
  EXPECT_EQ(window.curVal->text(), "curVal : LIVE");
  // The routine goes on until a cell is tapped.
  EXPECT_FALSE(choosing->done());
  auto cells = window.options->node().getBelow<TestSelectWindow::Cell>(false);
  ASSERT_EQ(cells.size(), 2u);
  EXPECT_EQ(cells[0]->text->text(), "Live");
  tap(cells[1]->node());
  EXPECT_EQ(chosen, "");
  EXPECT_FALSE(window.node().active());
  EXPECT_TRUE(choosing->done());
  EXPECT_TRUE(TestSelectWindow::instance);
}

TEST_F(DevToolsTest, ColourDependsOnTheFrameRate) {
  auto& hud = *copy(*plainTemplate("misc/HUDFPS")).get<HUDFPS>();
  EXPECT_EQ(hud.tmp_ping->text(), "");
  const struct {
    int frames;
    const char* shown;
    Colour colour;
  } cases[] = {{32, "64", {0, 1, 0, 1}}, {8, "16", {1, 0, 0, 1}}, {4, "8", {1, 0.92f, 0.016f, 1}}};
  for (auto& row : cases) {
    // Runs for one second: 64 frames of 1/64 second show 64. These fractions are exact in binary,
    // so their sum doesn't drift.
    for (int i = 0; i < 2 * row.frames; ++i) frame(0.5f / float(row.frames));
    EXPECT_EQ(hud.tmp_fps->text(), row.shown);
    EXPECT_EQ(hud.tmp_fps->colour, row.colour);
  }
  // Milliseconds are cut, not rounded: 45.6 becomes 45. A ping of 0 shows nothing.
  EXPECT_EQ(HUDFPS::pingText(0.0456f), "P 45");
  EXPECT_EQ(HUDFPS::pingText(0), "");
}

}  // namespace
}  // namespace Kelvo
