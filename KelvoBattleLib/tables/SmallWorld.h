#pragma once
#include <filesystem>

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

// Loads the design data of data/ for benchmarks, unless it is loaded already. Turns off the log afterwards.
inline void useSmallWorld() {
  struct Silence : Logger::Output {
    void printLine(std::string_view, Logger::Level) override {}
  };
  if (Data::current()) return;
  Logger::init("", {std::make_shared<Logger::ConsoleOutput>(false)});
  FileSystemDataProvider::addAssetBundleFolder(tableBundle, std::filesystem::absolute("data/table").string());
  Data::init();
  Logger::init("", {std::make_shared<Silence>()});
}

}  // namespace KelvoBattleLib
