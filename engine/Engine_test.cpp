/*
 * Checks frame timing, pausing, startup and restart of the engine, the delivery of log lines to
 * listeners, and how settings survive in their file. The current engine, frameTime and Probe::acts
 * are shared by the whole process, so engines created here end with their scope and Probe::acts is
 * emptied after use.
 */
#include "engine/Engine.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

#include "engine/Log.h"
#include "engine/platform/Files.h"
#include "engine/ResetAtStart.h"
#include "engine/scene/SceneTest.h"
#include "engine/Settings.h"
#include "TovakCoreLib/tasks/FrameTime.h"

namespace engine {
namespace {

// The first step adds 0.5 to the game time and the second 0.5 * 0.5 = 0.25, which makes 0.75,
// while sinceStart ignores the scale. These fractions are exact in binary, so EXPECT_EQ is enough.
TEST(EngineTest, FrameTimeFollowsStepsAndTimeScale) {
  Engine engine;
  engine.step(0.5f);
  frameTime.timeScale = 0.5f;
  engine.step(0.5f);
  EXPECT_EQ(frameTime.frame, 2);
  EXPECT_EQ(frameTime.delta, 0.25f);
  EXPECT_EQ(frameTime.unscaledDelta, 0.5f);
  EXPECT_EQ(frameTime.game, 0.75);
  EXPECT_EQ(frameTime.sinceStart, 1);
  EXPECT_THROW(Engine(), Error);
  EXPECT_EQ(&Engine::get(), &engine);
}

TEST(EngineTest, GameContinuesWhereItWasAfterALongDelay) {
  Engine engine;
  std::this_thread::sleep_for(std::chrono::milliseconds(400));
  engine.step();
  EXPECT_GE(frameTime.sinceStart, 0.4);
  EXPECT_LT(frameTime.game, 0.34);
}

TEST_F(SceneTest, PausedApplicationHasSavedItsSettings) {
  settings().set("volume", 3);
  engine.pause(true);
  EXPECT_EQ(Settings(blankDevice.folder + "/settings.json").get("volume", 0), 3);
}

TEST(EngineTest, ResetsStaticVariablesAndThenRunsStartUpFunctionsInOrderDespiteFailures) {
  // The reset puts back "_" in place of "old" before the functions run; the failing one between
  // them doesn't keep `b` from being appended.
  static std::string& order = resetAtStart("_");
  order = "old";
  Engine engine({[] { order += 'a'; }, [] { throw Error("broken"); }, [] { order += 'b'; }});
  EXPECT_EQ(order, "_ab");
}

TEST(EngineTest, NextEngineStartsWithoutOldScenes) {
  addScene("late", [] { create("late"); });
  // Node a requests another scene while the first engine closes. If that request outlived the
  // engine, the first step of the next one would carry it out.
  Probe::acts["a.destroy"] = [](Probe&) { loadScene("late"); };
  {
    Engine engine;
    create("a").add<Probe>();
  }
  Probe::acts.clear();
  Engine engine;
  engine.step(0.1f);
  EXPECT_FALSE(findNode("late"));
}

struct LogListener {
  void onLine(Text text, Text stack, LogType type) {
    lines.push_back(toText(type) + " " + text.str() + (stack.isEmpty() ? "" : " with stack"));
    if (text == "first") log(LogType::Log, "from the listener");
  }
  std::vector<std::string> take() { return std::exchange(lines, {}); }
  std::vector<std::string> lines;
  Subscription here = onLog().listen(*this, &LogListener::onLine);
};

// Only "first" arrives at once. The listener's own line and the one from the thread are posted,
// and the next step delivers them in that order.
TEST(LogTest, NotifiesListenersOnTheMainThread) {
  using Lines = std::vector<std::string>;
  Logger::init({}, {});
  Engine engine;
  LogListener listener;
  log(LogType::Log, "first");
  std::thread([] { log(LogType::Warning, "from a thread"); }).join();
  EXPECT_EQ(listener.take(), Lines{"Log first"});
  engine.step(0.1f);
  EXPECT_EQ(listener.take(), (Lines{"Log from the listener", "Warning from a thread"}));

  Logger::error("core");
  create("a").add<FrameProbe>();
  Probe::acts["a.frame"] = [](Probe&) { throw Error("broken"); };
  engine.step(0.1f);
  EXPECT_EQ(listener.take(), (Lines{"Error core with stack", "Exception broken (FrameProbe.onFrame) with stack"}));
  Probe::acts.clear();
}

TEST(SettingsTest, KeepsFlushedValuesUntilTheNextStart) {
  auto folder = testing::TempDir() + "settings" + std::to_string(getpid());
  auto file = folder + "/settings.json";
  {
    Settings settings(file);
    settings.set("count", 3);
    settings.set("volume", 1.f);
    settings.set("name", "Ä \"b\"");
    settings.set("gone", 1);
    settings.remove("gone");
    settings.flush();
    settings.set("count", 4);  // not flushed, as after a crash
  }
  Settings settings(file);
  EXPECT_EQ(settings.get("count", 0), 3);
  EXPECT_EQ(settings.get("volume", 0.f), 1.f);
  EXPECT_EQ(settings.get("volume", 7), 7);  // stored as another type
  EXPECT_EQ(settings.get("name", ""), "Ä \"b\"");
  EXPECT_FALSE(settings.has("gone"));
  settings.remove("count");
  settings.flush();
  EXPECT_FALSE(Settings(file).has("count"));

  files::write(file, std::string_view("{broken"));
  LogLines log;
  EXPECT_EQ(Settings(file).get("count", 5), 5);
  EXPECT_EQ(log.take().size(), 1u);

  Settings unwritable(file + "/inside a file");  // as on a full disk
  unwritable.set("count", 6);
  // A failed flush keeps the changes marked as unsaved, so both calls try to write and both log an
  // error.
  for (int i = 0; i < 2; ++i) unwritable.flush();
  EXPECT_EQ(log.take().size(), 2u) << "the next flush must try again";
  files::remove(folder);
}

}  // namespace
}  // namespace engine
