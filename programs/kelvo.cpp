// The game.

#include <cstdio>

#include "engine/scene/Scene.h"
#include "engine/view/Window.h"
#include "Kelvo/StartUp.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "TovakCoreLib/log/Logger.h"

int main(int count, char** args) try {
  engine::WindowOptions options;
  try {
    options = engine::WindowOptions::read(count, args);
  } catch (const std::exception& wrong) {
    fprintf(stderr, "%s\n", wrong.what());
    return 2;
  }
  engine::application().version = KelvoBattleLib::KelvoVersion::buildVer;
  engine::Engine engine(Kelvo::startUp());
  engine::Window window(engine, options);
  engine::loadScene("LoginScene");
  window.run();
  return 0;
} catch (...) {
  TovakCoreLib::Logger::exception();
  return 1;
}
