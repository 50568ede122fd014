#include "KelvoBattleLib/tables/TableCompiler.h"

#include <atomic>
#include <filesystem>

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {
namespace {

// Counts all errors logged during its lifetime, whatever part of the tables they come from.
class ErrorCounter {
 public:
  ErrorCounter() { Logger::add(counter_); }
  ~ErrorCounter() { Logger::remove(counter_); }
  bool none() const { return counter_->count == 0; }

 private:
  struct Counter : Logger::Output {
    std::atomic<int> count = 0;
    void printLine(std::string_view, Logger::Level level) override { count += level == Logger::Failure; }
  };
  std::shared_ptr<Counter> counter_ = std::make_shared<Counter>();
};

void findUnreadFiles() {
  Set<Text> read = {lower(itemTypeFile)};
  for (auto& loader : DataSet::loaders())
    if (!loader->isOpaque())
      for (auto& file : loader->files()) read.add(lower(file));
  for (auto extension : {".csv", ".txt"})
    for (auto& path : Data::providers().list(tableBundle, "", extension)) {
      auto name = std::filesystem::path(path).filename().string();
      if (!read.has(lower(name))) Logger::error(format("{0}: no table reads this file", name));
    }
}

void check(const DataSet& set, const ErrorCounter& errors) {
  for (int i = 0; i < DataSet::size; ++i) {
    auto& table = set.tables[i];
    bool isBad = !table || table->broken || !table->CheckTableError();
    if (isBad && errors.none()) Logger::error(format("[{0}] the table has errors", DataSet::loaders()[i]->name()));
  }
}

}  // namespace

std::vector<uint8_t> compileTables() {
  ErrorCounter errors;
  findUnreadFiles();
  auto set = make<DataSet>();
  set->loadAll(true);
  Data::use(set);  // the checks of a table look up rows of other tables
  check(*set, errors);
  if (!errors.none()) return {};
  auto file = set->saveBinary(false);
  // All rows must be readable from the binary form, without any bytes left over.
  auto stored = DataSet::loadBinary(file, "tables", false);
  if (stored) check(*stored, errors);
  return errors.none() ? file : std::vector<uint8_t>();
}

}  // namespace KelvoBattleLib
