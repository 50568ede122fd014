// The game. It has no screen yet: it starts, reads its design data, says who could play, and ends.

#include <cstdio>

#include "engine/Engine.h"
#include "engine/platform/Files.h"
#include "engine/Settings.h"
#include "KelvoBattleLib/protocol/HackShield.h"
#include "KelvoBattleLib/tables/DataLoadHelper.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

using namespace KelvoBattleLib;

int main() try {
  engine::Engine engine;
  bool showLog = engine::settings().get("MyLogCore", 1) == 1;
  Logger::init("", {std::make_shared<Logger::ConsoleOutput>(showLog)});
  FileSystemDataProvider::setBaseDir("data");
  Data::setShield(loadShieldSettings("data/shields.json"));
  DataLoadHelper(engine::files::dataFolder() + "/bin", "dev").load();
  engine.step();

  auto text = format("Kelvo {0}: {1}\n", KelvoVersion::buildVer, join(Data::table<ChrTable>()->heroDatas, ", "));
  fputs(text.c_str(), stdout);
  return 0;
} catch (...) {
  Logger::exception();
  return 1;
}
