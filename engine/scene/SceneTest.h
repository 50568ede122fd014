#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <functional>
#include <map>
#include <string>

#include "engine/assets/Archive.h"
#include "engine/assets/Zip.h"
#include "engine/Engine.h"
#include "engine/platform/Files.h"
#include "engine/scene/World.h"
#include "engine/Settings.h"
#include "engine/view/Screen.h"
#include "TovakCoreLib/log/LogLines.h"

namespace engine {

// Test component that appends each of its hooks to `story` as "name.hook", and then runs the callback in `acts` for it.
struct Probe : Component {
  static inline std::string story;
  static inline std::map<std::string, std::function<void(Probe&)>> acts;

  void onWake() override { record("wake"); }
  void onEnable() override { record("enable"); }
  void onBegin() override { record("begin"); }
  void onDisable() override { record("disable"); }
  void onDestroy() override { record("destroy"); }

  void record(const std::string& hook) {
    auto event = node().name + "." + hook;
    story += event + " ";
    if (auto act = acts.find(event); act != acts.end()) act->second(*this);
  }
};

struct FrameProbe : Probe {
  void onFrame() override { record("frame"); }
  void onLateFrame() override { record("late"); }
};

// Replaces the user's stored files and settings with an empty temporary folder.
struct BlankDevice {
  BlankDevice() {
    files::remove(folder);  // a killed process with the same id may have left it
    files::setDataFolder(folder);
    settings() = Settings(folder + "/settings.json");
  }
  ~BlankDevice() {
    files::remove(folder);
    files::setDataFolder("");
  }
  const std::string folder = testing::TempDir() + "device" + std::to_string(getpid());
};

// Fixture for tests that step an engine frame by frame. A test fails if a destroyed node is still in memory at the end:
// a callback, tween or routine holds it, and would leak each closed window in the game.
struct SceneTest : testing::Test {
  SceneTest() {
    Probe::story.clear();
    Probe::acts.clear();
    screen = {};  // an earlier test may have changed it
  }
  ~SceneTest() override {
    Probe::acts.clear();
    World::get().endFrame();
    for (auto& name : World::get().keptInMemory()) ADD_FAILURE() << name << " was destroyed and is still in memory";
    while (!Archive::opened().isEmpty()) Archive::opened().last()->unload();
  }
  // Opens an archive with the given files until the test ends: {{"assets/data/ui/window.template", "{...}"}}
  static Ref<Archive> pack(std::initializer_list<std::pair<std::string_view, std::string_view>> entries) {
    ZipWriter zip(0);
    for (auto& [name, content] : entries) zip.add(name, bytesOf(content));
    return Archive::open(zip.finish());
  }
  static std::string takeStory() { return std::exchange(Probe::story, {}); }
  std::string frame(float seconds = 0.1f) {
    engine.step(seconds);
    return takeStory();
  }
  BlankDevice blankDevice;
  LogLines log;
  Engine engine;
};

}  // namespace engine
