// Compiles the raw design tables of a folder into the one file that the game loads at its start:
//   data FOLDER OUTPUT
// Reports every fault of every table, and writes nothing when there is one.

#include <cstdio>
#include <filesystem>
#include <fstream>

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
  if (count != 3) {
    fprintf(stderr, "usage: data FOLDER OUTPUT\n");
    return 2;
  }
  auto folder = std::filesystem::absolute(args[1]).lexically_normal();
  FileSystemDataProvider::addAssetBundleFolder(tableBundle, folder.string());
  if (auto shield = folder / ".." / "shields.json"; std::filesystem::exists(shield))
    Data::setShield(loadShieldSettings(shield.string()));
  auto bytes = compileTables();
  if (bytes.empty()) {
    Logger::error("nothing written");
    return 1;
  }
  std::ofstream file(args[2], std::ios::binary);
  if (!file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size())).flush())
    throw Error(std::string("can't write ") + args[2]);
  printf("%s: %zu bytes\n", args[2], bytes.size());
  return 0;
} catch (...) {
  Logger::exception();
  return 1;
}
