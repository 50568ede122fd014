// Compiles the raw design tables of a folder into the one file that the game loads at its start:
//   data FOLDER OUTPUT [WORLD]
// Reports every fault of every table, and writes nothing when there is one.
// With WORLD, also makes that folder of all else that the game loads, see WorldPacker.h.

#include <cstdio>
#include <filesystem>

#include "Kelvo/devtools/WorldPacker.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/TableCompiler.h"
#include "TovakCoreLib/log/Logger.h"

using namespace KelvoBattleLib;

namespace {

// Authors of tables need to know what is wrong, not where the program was then.
struct Faults : Logger::Output {
  void printLine(std::string_view line, Logger::Level level) override {
    if (level == Logger::Failure && line.find("\nmain +0x") == line.npos)
      fprintf(stderr, "%.*s\n", int(line.size()), line.data());
  }
};

}  // namespace

int main(int count, char** args) try {
  Logger::add(std::make_shared<Faults>());
  if (count != 3 && count != 4) {
    fprintf(stderr, "usage: data FOLDER OUTPUT [WORLD]\n");
    return 2;
  }
  auto folder = std::filesystem::absolute(args[1]).lexically_normal();
  FileSystemDataProvider::addAssetBundleFolder(tableBundle, folder.string());
  if (auto shield = folder / ".." / "shields.json"; std::filesystem::exists(shield))
    Data::setShield(loadShieldSettings(shield.string()));
  Kelvo::sealFieldsOnTheWay();
  auto bytes = compileTables();
  if (bytes.empty()) {
    Logger::error("nothing written");
    return 1;
  }
  if (count == 4) Kelvo::packWorld(folder, bytes, args[3]);
  Kelvo::writeFile(args[2], bytes);
  printf("%s: %zu bytes\n", args[2], bytes.size());
  return 0;
} catch (...) {
  fprintf(stderr, "%s\n", std::string(messageOf(std::current_exception())).c_str());
  return 1;
}
