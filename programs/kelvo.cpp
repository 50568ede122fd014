// The game.

#include <cstdio>
#include <filesystem>

#include "engine/platform/Device.h"
#include "engine/scene/Scene.h"
#include "engine/Settings.h"
#include "engine/view/Window.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/StartUp.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "TovakCoreLib/log/Logger.h"

using namespace Kelvo;

int main(int count, char** args) try {
  WindowOptions options;
  try {
    options = WindowOptions::read(count, args);
  } catch (const std::exception& wrong) {
    fprintf(stderr, "%s\n", wrong.what());
    return 2;
  }
  KelvoBuildSetting::load("data/build.json");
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
  loadScene("LoginScene");
  window.run();
  return 0;
} catch (...) {
  Logger::exception();
  return 1;
}
