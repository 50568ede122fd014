// The game client. In development builds, --scene NAME opens another scene first, such as TestBattle. Words after the
// name are passed to the scene: --scene ModelView Crusader run

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "engine/platform/Device.h"
#include "engine/scene/Scene.h"
#include "engine/Settings.h"
#include "engine/view/Window.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/devtools/workbenches/Workbenches.h"
#include "Kelvo/StartUp.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

using namespace Kelvo;

// Returns the name of the first scene, followed by the words passed to it.
static std::vector<std::string> firstScene(int count, char** args) {
  auto* option = std::find(args + 1, args + count, std::string_view("--scene"));
  if (option == args + count) return {"LoginScene"};
  if (KelvoBuildSetting::runtimeStage() != BuildStage::INTERNAL)
    throw Error("--scene only works in development builds");
  auto* end = std::find_if(++option, args + count, [](std::string_view word) { return word.starts_with("--"); });
  if (option == end) throw Error("--scene needs a name");
  return {option, end};
}

// An installed program finds its data in ../share. During development, it runs in the top folder of the project.
static void enterDataFolder() {
  auto installed = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../share/games/kelvo";
  if (std::filesystem::exists(installed)) std::filesystem::current_path(installed);
}

int main(int count, char** args) try {
  enterDataFolder();
  KelvoBuildSetting::load("data/build.json");
  WindowOptions options;
  std::vector<std::string> scene;
  try {
    options = WindowOptions::read(count, args, {"--scene", "--managers"});  // the server reads --managers
    scene = firstScene(count, args);
  } catch (const std::exception& wrong) {
    fprintf(stderr, "%s; ./run --help lists all options\n", wrong.what());
    return 2;
  }
  auto& setting = KelvoBuildSetting::currentSetting();
  options.title = setting.productName.str();
  application().id = setting.packageName_And;  // also the name of the folder with the player's files
  application().version = KelvoVersion::buildVer;
  Engine engine(startUp());
  bool showLog = settings().get("MyLogCore", 1) == 1;
  Logger::init("", {std::make_shared<Logger::ConsoleOutput>(showLog)});
  FileSystemDataProvider::setBaseDir("data");
  for (std::string part : {"bintable", "binlocalstring", "collisiondata", "precomputemap"})
    FileSystemDataProvider::addAssetBundleFolder("customassetbundles/" + part,
                                                 std::filesystem::absolute("build/world/" + part).string());
  Data::setShield(loadShieldSettings("data/shields.json"));

  Window window(engine, options);
  Workbenches::arguments = {scene.begin() + 1, scene.end()};
  if (!loadScene(scene[0])) {
    fprintf(stderr, "unknown scene; choose one of %s\n", join(Workbenches::names(), ", ").c_str());
    return 2;
  }
  window.run();
  if (Workbenches::quitReason.empty()) return 0;
  fprintf(stderr, "%s\n", Workbenches::quitReason.c_str());
  return 2;
} catch (const DisplayError& failure) {
  fprintf(stderr, "%s\n", failure.what());
  return 1;
} catch (...) {
  Logger::exception();
  return 1;
}
