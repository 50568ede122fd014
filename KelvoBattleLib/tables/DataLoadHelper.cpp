/*
 * Puts a design data set in use along two paths. One decodes the stored file of a build stage. The
 * other compares a digest per table with the hash table file and then takes the table from its
 * cache file or parses it again. Both switch the override folder to the stage before they read
 * anything, and both keep finished sets in the same dictionary, under different keys. Data::use()
 * comes last, so a set is filled before other code can see it.
 */
#include "KelvoBattleLib/tables/DataLoadHelper.h"

#include <filesystem>
#include <fstream>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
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

// Identifies this build of the program. Another build may store other fields, so it can't use the same cache.
const std::string& programDigest() {
  // On Linux this path is the running executable. It is read and digested once per process.
  static const std::string program = toText(md5(FileSystemDataProvider::loadFile("/proc/self/exe")));
  return program;
}

// Returns a digest of all item names with their numbers, since cached tables only contain the numbers.
std::string itemNamesDigest() {
  Md5 digest;
  // The separators keep names and numbers apart: without them, "a1" with 2 and "a" with 12 would
  // add the same bytes.
  for (auto& [name, number] : enumNames<ItemType>().entries()) digest.add(bytesOf(format("{0},{1}\n", name, number)));
  return toText(digest.finish());
}

void write(const std::string& path, std::string_view content) {
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  std::ofstream file(path, std::ios::binary | std::ios::trunc);
  // The flush brings out errors such as a full disk here, since the destructor of the stream would
  // swallow them.
  if (!file.write(content.data(), std::streamsize(content.size())).flush()) throw Error("can't write " + path);
}

// The sets loaded so far. Sets are never freed, so loading the same data again reuses them. Only for the loading
// thread.
Dict<Text, Ref<DataSet>>& cachedSets() {
  static auto& sets = *new Dict<Text, Ref<DataSet>>;  // key: build stage and hash of the source files
  return sets;
}

}  // namespace

void DataLoadHelper::loadStored() const {
  std::string former(FileSystemDataProvider::overrideDir());
  FileSystemDataProvider::setOverrideDir(stage_);
  Ref<DataSet> set;
  try {
    auto name = "tables_" + stage_ + ".bin";
    auto file = Data::providers().binary("customassetbundles/bintable", name);
    // The file begins with the hash of its raw files, so one string is enough to recognize a set
    // without decoding its tables.
    auto key = stage_ + " " + SynchronizerMem(std::span<const uint8_t>(file)).readString();
    set = cachedSets().get(key);
    if (!set) {
      set = DataSet::loadBinary(std::move(file), name, false);
      if (!set) throw Error("data load failed");
      cachedSets().set(key, set);
    }
  } catch (...) {
    // The data in use still belongs to the former stage, so its folder is put back.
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
    // The table keeps the rows that could be read, but gets no cache file, because saveBinary()
    // throws for a broken table.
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
  auto builtWith = "," + itemNamesDigest() + "," + programDigest();
  // For a table that isn't in the set, `only` is -1 and matches no position.
  auto isAsked = [&](int position) { return !only || only == position; };
  std::array<Text, DataSet::size> hashes;
  std::string key = baseDir_ + " " + stage_;
  for (int i = 0; i < DataSet::size; ++i) {
    auto& loader = *DataSet::loaders()[i];
    if (loader.isOpaque()) continue;
    // A table that isn't asked for keeps its stored hash even if its files have changed, so that a
    // later full load still notices the change.
    hashes[i] = isAsked(i) ? Text(loader.calcHash() + builtWith) : stored.get(loader.name());
    key += " " + hashes[i].str();
  }

  auto set = only || forcedRebuild ? nullptr : cachedSets().get(key);
  if (!set) {
    set = make<DataSet>();
    // The new set shares the other tables with the set in use, which itself stays unchanged for
    // its readers.
    if (auto* now = Data::current(); now && only) set->tables = now->tables;
    std::string lines;
    bool whole = !only;
    for (int i = 0; i < DataSet::size; ++i) {
      auto& loader = *DataSet::loaders()[i];
      if (loader.isOpaque()) {
        if (!only) set->tables[i] = loader.makeEmpty();
        continue;
      }
      if (isAsked(i)) {
        if (forcedRebuild || hashes[i] != stored.get(loader.name()) || !fromCache(*set, i)) build(*set, i);
        // Without a hash, the table gets no line in the hash table and is parsed again next time.
        // The set isn't kept in memory either, or the next load would reuse it.
        if (set->tables[i]->broken) hashes[i] = nullptr, whole = false;
      }
      if (!hashes[i].isEmpty()) lines += format("{0}:{1}\n", loader.name(), hashes[i]);
    }
    // Written after the cache files: if the program stops before this, the old hashes remain and
    // changed tables are built again.
    write(hashTable(), lines);
    if (whole) cachedSets().set(key, set);
  }
  StepTime::check("DataLoadHelper", "buildOrLoadBinary");
  Logger::log(format("Tables loaded (takes {0} ms)", int64_t(watch.milliseconds())));
  KelvoVersion::setTestDataVersion();
  Data::use(set);
  StepTime::end("DataLoadHelper", true);
}

}  // namespace KelvoBattleLib
