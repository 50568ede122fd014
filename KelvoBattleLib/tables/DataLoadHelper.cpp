#include "KelvoBattleLib/tables/DataLoadHelper.h"

#include <filesystem>
#include <fstream>

#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/StepTime.h"
#include "TovakCoreLib/log/Stopwatch.h"
#include "TovakCoreLib/util/Hash.h"

namespace KelvoBattleLib {

namespace {

// Another build may store other fields, so what one has stored is only good for itself.
const std::string& thisProgram() {
  static const std::string program = toText(md5(FileSystemDataProvider::loadFile("/proc/self/exe")));
  return program;
}

// Stored tables hold the numbers of items, not their names.
std::string itemNames() {
  Md5 digest;
  for (auto& [name, number] : enumNames<ItemType>().entries()) digest.add(bytesOf(format("{0},{1}\n", name, number)));
  return toText(digest.finish());
}

void write(const std::string& path, std::string_view content) {
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  std::ofstream file(path, std::ios::binary | std::ios::trunc);
  if (!file.write(content.data(), std::streamsize(content.size())).flush()) throw Error("can't write " + path);
}

}  // namespace

void DataLoadHelper::loadStored() const {
  std::string former(FileSystemDataProvider::overrideDir());
  FileSystemDataProvider::setOverrideDir(stage_);
  Ref<DataSet> set;
  try {
    loadItemTypes();
    auto name = "tables_" + stage_ + ".bin";
    set = DataSet::loadBinary(Data::providers().binary("customassetbundles/bintable", name), name, false);
    if (!set) throw Error("data load failed");
  } catch (...) {
    FileSystemDataProvider::setOverrideDir(former);
    throw;
  }
  KelvoVersion::setDataHash(set->hash);
  Data::use(set);
}

Dict<Text, Text> DataLoadHelper::storedHashes() const {
  Dict<Text, Text> hashes = empty;
  std::ifstream file(hashTable());
  for (std::string line; std::getline(file, line);) {
    auto colon = line.find(':');
    if (colon != line.npos) hashes.set(line.substr(0, colon), trim(std::string_view(line).substr(colon + 1)));
  }
  return hashes;
}

bool DataLoadHelper::fromCache(DataSet& set, int position) const {
  auto path = cacheFile(DataSet::loaders()[position]->name());
  return std::filesystem::exists(path) && set.loadTable(position, FileSystemDataProvider::loadFile(path));
}

void DataLoadHelper::build(DataSet& set, int position) const {
  auto& loader = *DataSet::loaders()[position];
  Logger::log(format("rebuilding bin : {0}", loader.name()));
  try {
    set.loadTable(position);
    if (set.tables[position]->broken) return;
    write(cacheFile(loader.name()), textOf(DataSet::saveBinary(*set.tables[position], false)));
  } catch (...) {
    Logger::exception(loader.name());
    set.tables[position] = loader.makeEmpty();
    set.tables[position]->broken = true;
  }
}

void DataLoadHelper::loadTables(bool forcedRebuild, std::optional<int> only) const {
  FileSystemDataProvider::setOverrideDir(stage_);
  loadItemTypes();
  Stopwatch watch;
  StepTime::start("DataLoadHelper");
  auto stored = storedHashes();
  auto builtWith = "," + itemNames() + "," + thisProgram();
  auto set = make<DataSet>();
  if (auto* now = Data::current(); now && only) set->tables = now->tables;

  std::string lines;
  for (int i = 0; i < DataSet::size; ++i) {
    auto& loader = *DataSet::loaders()[i];
    if (loader.isOpaque()) {
      if (!only) set->tables[i] = loader.makeEmpty();
      continue;
    }
    Text old = stored.get(loader.name());
    Text hash = old;
    if (!only || only == i) {
      hash = loader.calcHash() + builtWith;
      if (forcedRebuild || hash != old || !fromCache(*set, i)) build(*set, i);
      if (set->tables[i]->broken) hash = nullptr;
    }
    if (!hash.isEmpty()) lines += format("{0}:{1}\n", loader.name(), hash);
  }
  StepTime::check("DataLoadHelper", "buildOrLoadBinary");
  write(hashTable(), lines);
  Logger::log(format("Tables loaded (takes {0} ms)", int64_t(watch.milliseconds())));
  Data::use(set);
  StepTime::end("DataLoadHelper", true);
}

}  // namespace KelvoBattleLib
