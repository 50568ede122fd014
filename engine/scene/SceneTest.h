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

// Component for tests that tells its hooks as "name.hook", and does in them what a test wants.
struct Probe : Component {
  static inline std::string story;
  static inline std::map<std::string, std::function<void(Probe&)>> acts;

  void onWake() override { tell("wake"); }
  void onEnable() override { tell("enable"); }
  void onBegin() override { tell("begin"); }
  void onDisable() override { tell("disable"); }
  void onDestroy() override { tell("destroy"); }

  void tell(const std::string& hook) {
    auto event = node().name + "." + hook;
    story += event + " ";
    if (auto act = acts.find(event); act != acts.end()) act->second(*this);
  }
};

struct FrameProbe : Probe {
  void onFrame() override { tell("frame"); }
  void onLateFrame() override { tell("late"); }
};

// A device that remembers nothing, in place of the user's own.
struct BlankDevice {
  BlankDevice() {
    files::setDataFolder(folder);
    settings() = Settings(folder + "/settings.json");
  }
  ~BlankDevice() {
    files::remove(folder);
    files::setDataFolder("");
  }
  const std::string folder = testing::TempDir() + "device" + std::to_string(getpid());
};

// A test that drives an engine frame by frame. It fails when a node that it destroyed stays in memory: a handler, a
// tween or a routine holds it, and would do so in the game for every window that is closed.
struct SceneTest : testing::Test {
  SceneTest() {
    Probe::story.clear();
    Probe::acts.clear();
    screen = {};  // another test may have turned it
  }
  ~SceneTest() override {
    Probe::acts.clear();
    World::get().endFrame();
    for (auto& name : World::get().keptInMemory()) ADD_FAILURE() << name << " was destroyed and is still in memory";
    while (!Archive::opened().isEmpty()) Archive::opened().last()->unload();
  }
  // An archive of a few small files, open until the test ends: {{"assets/data/ui/window.template", "{...}"}}
  static Ref<Archive> pack(std::initializer_list<std::pair<std::string_view, std::string_view>> entries) {
    ZipWriter zip(0);
    for (auto& [name, content] : entries) zip.add(name, bytesOf(content));
    return Archive::open(zip.finish());
  }
  static std::string told() { return std::exchange(Probe::story, {}); }
  std::string frame(float seconds = 0.1f) {
    engine.step(seconds);
    return told();
  }
  BlankDevice blankDevice;
  LogLines log;
  Engine engine;
};

}  // namespace engine
