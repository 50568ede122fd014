/*
 * Keeps the set of tables that lookups read, and converts sets between raw files, binary files and
 * memory. A set is filled first, by loadAll() or loadBinary(), and then published with use();
 * while tables load, the loading thread already sees it through beingLoaded. Raw loading logs a
 * broken table and goes on, whereas a binary set is returned only if all its tables load. Shield
 * settings must be installed before a file is sealed or decrypted with the file shield.
 */
#include "KelvoBattleLib/tables/Data.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <mutex>

#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/CSVWriter.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/PetTable.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/Stopwatch.h"
#include "TovakCoreLib/random/RandomPicks.h"
#include "TovakCoreLib/util/Base64.h"
#include "TovakCoreLib/util/Hash.h"
#include "TovakCoreLib/util/Uid.h"

namespace KelvoBattleLib {

// --- the set in use

namespace {

std::atomic<DataSet*> inUse = nullptr;
std::atomic<uint64_t> loadId = 0;
// Per thread, so that other threads keep reading the published set while this one loads.
thread_local DataSet* beingLoaded = nullptr;

}  // namespace

// Makes Data::current() return the set that is being loaded, so that OnPostLoadData() finds the tables loaded before
// it.
class Data::Loading {
 public:
  // Remembers the outer set, so that scopes can nest and an exception restores it too.
  explicit Loading(DataSet* set) : outer_(std::exchange(beingLoaded, set)) {}
  ~Loading() { beingLoaded = outer_; }

 private:
  DataSet* outer_;
};

DataSet* Data::current() { return beingLoaded ? beingLoaded : inUse.load(std::memory_order_acquire); }

void Data::use(Ref<DataSet> set) {
  static auto& kept = *new std::vector<Ref<DataSet>>;  // never freed, since rows may be in use until the process ends
  static std::mutex mutex;
  // Guards `kept`, and also keeps the pointer and the id of two concurrent calls from mixing.
  std::lock_guard lock(mutex);
  if (set && std::ranges::find(kept, set) == kept.end()) kept.push_back(set);
  // Pairs with the acquire in current(): a thread that sees the pointer also sees the filled
  // tables. A null set just clears the pointer and isn't kept.
  inUse.store(set.get(), std::memory_order_release);
  // Changed after the pointer, so a thread that reads the new id finds this set or a later one.
  loadId = Uid::genUnique();
}

uint64_t Data::dataloadedUid() { return loadId; }

static DataProviders& installedProviders() {
  static DataProviders providers = {FileSystemDataProvider::loadCSV, FileSystemDataProvider::loadBinary,
                                    FileSystemDataProvider::listFiles};
  return providers;
}
// Replaces the file system defaults without a lock, so call it before other threads load anything.
void Data::setProviders(DataProviders providers) { installedProviders() = std::move(providers); }
const DataProviders& Data::providers() { return installedProviders(); }

static Ref<ShieldSettings>& installedShield() {
  static Ref<ShieldSettings> settings;
  return settings;
}
void Data::setShield(Ref<ShieldSettings> settings) { installedShield() = std::move(settings); }
const ShieldSettings& Data::shield() { return *installedShield(); }

void Data::init() {
  Logger::log("///////////////////////////////////////////////////");
  Logger::log("// Data.init                                     //");
  Logger::log("///////////////////////////////////////////////////");
  Logger::log(std::filesystem::current_path().string());
  Logger::log(format("overrideDir = {0}", FileSystemDataProvider::overrideDir()));
  Stopwatch watch;
  auto set = make<DataSet>();
  // A table that fails is only logged, and the set is used all the same. An exception from
  // loadItemTypes() does get out, before use(), and leaves the previous set in place.
  set->loadAll();
  KelvoVersion::setTestDataVersion();
  Logger::log(format("{0}", int64_t(watch.milliseconds())));
  use(set);
}

// --- raw files

bool DataSet::isLoaded() const {
  // A table whose OnPostLoadData() threw still counts as loaded here; its `broken` flag tells the
  // difference.
  return std::ranges::all_of(tables, [](auto& table) { return bool(table); });
}

void DataSet::loadTable(int position, bool strict) {
  Data::Loading loading(this);
  auto& loader = *loaders().at(position);
  auto table = loader.loadFromRawFiles(Data::providers(), strict);
  // Stored before OnPostLoadData(), which can then find the table itself through Data::current().
  // If reading the raw files throws, the slot keeps its old table.
  tables[position] = table;
  bool broken = std::exchange(table->broken, true);  // stays set if OnPostLoadData() throws
  table->OnPostLoadData(true);
  table->broken = broken;
}

bool DataSet::loadTable(int position, std::vector<uint8_t> file) {
  Data::Loading loading(this);
  // Unlike with raw files, the slot is filled after OnPostLoadData() has run, and a failed load
  // sets it to null.
  tables[position] = loadBinary(std::move(file), *loaders().at(position), false);
  return bool(tables[position]);
}

// Call this only from a catch block, since it takes its error from std::current_exception().
static void logFailure(std::string_view table) {
  auto failure = std::current_exception();
  Logger::error(format("[{0}] {1}", table, messageOf(failure)));
  Logger::error(stackOf(failure));
}

void DataSet::loadAll(bool strict) {
  loadItemTypes(strict);
  // Goes by position, so a table can rely on those with a lower index in OnPostLoadData().
  for (int i = 0; i < size; ++i) {
    try {
      loadTable(i, strict);
    } catch (...) {
      logFailure(loaders()[i]->name());
    }
  }
}

// --- binary sets

std::string DataSet::calcHash() {
  // The digest covers the contents of the files but not their paths, in the order of loaders() and
  // files(), so reordering either changes the hash.
  Md5 digest;
  for (auto& loader : loaders()) {
    if (loader->isOpaque()) continue;
    for (auto& path : loader->files()) digest.add(Data::providers().binary(tableBundle, path));
  }
  return toBase64(digest.finish().bytes);
}

static std::vector<uint8_t> sealed(std::vector<uint8_t> file, bool useFileShield) {
  if (useFileShield) FileShield(Data::shield()).Encode(file);
  return file;
}

// Returns false if the file shield rejects the file.
static bool decrypt(std::vector<uint8_t>& file, std::string_view name, bool useFileShield) {
  return !useFileShield || FileShield(Data::shield()).Decode(file, name);
}

// Writes the hash and then one segment per table in index order. Nothing marks which table a
// segment belongs to, so loadBinary() must read them in the same order, and a missing table is an
// error rather than a gap.
std::vector<uint8_t> DataSet::saveBinary(bool useFileShield) const {
  std::vector<uint8_t> file;
  // 5 MiB up front, which only saves reallocations; larger sets still grow.
  file.reserve(5 << 20);
  SynchronizerMem writer(&file);
  // A set that came from a binary file keeps its hash; otherwise the hash is computed from the raw
  // files as they are now.
  Text head = hash.isEmpty() ? Text(calcHash()) : hash;
  writer.path(head);  // a text without a presence bit
  for (int i = 0; i < size; ++i) {
    if (!tables[i]) throw Error(format("the table {0} is missing", loaders()[i]->name()));
    auto segment = ILoader::saveBinary(*tables[i]);
    writer.value(segment);
  }
  writer.finish();
  return sealed(std::move(file), useFileShield);
}

Ref<DataSet> DataSet::loadBinary(std::vector<uint8_t> file, std::string_view name, bool useFileShield) {
  if (!decrypt(file, name, useFileShield)) return nullptr;
  auto set = make<DataSet>();
  Data::Loading loading(set.get());
  SynchronizerMem reader(make<Buffer>(std::move(file)));
  set->hash = reader.readString();
  for (int i = 0; i < size; ++i) {
    try {
      Segment segment;
      // Takes the whole segment before the table is parsed, so a table that fails to parse doesn't
      // shift the ones after it.
      reader.value(segment);
      auto table = loaders()[i]->loadBinary(segment);
      set->tables[i] = table;
      table->OnPostLoadData(false);
    } catch (...) {
      logFailure(loaders()[i]->name());
      // The empty hash marks the set as failed, but the loop goes on so that the log names each
      // table that fails. A file with an empty hash is refused by the same check.
      set->hash = nullptr;
    }
  }
  return set->hash.isEmpty() ? nullptr : set;
}

// The form for a single table has no hash, just one segment, and can't be read by the loadBinary()
// for whole sets.
std::vector<uint8_t> DataSet::saveBinary(ITableBase& table, bool useFileShield) {
  std::vector<uint8_t> file;
  SynchronizerMem writer(&file);
  auto segment = ILoader::saveBinary(table);
  writer.value(segment);
  writer.finish();
  return sealed(std::move(file), useFileShield);
}

Ref<ITableBase> DataSet::loadBinary(std::vector<uint8_t> file, const ILoader& loader, bool useFileShield) {
  if (!decrypt(file, loader.name(), useFileShield)) return nullptr;
  try {
    SynchronizerMem reader(make<Buffer>(std::move(file)));
    Segment segment;
    reader.value(segment);
    auto table = loader.loadBinary(segment);
    // Runs with whatever Data::current() returns for the caller; loadTable() opens a Loading scope
    // for this.
    table->OnPostLoadData(false);
    return table;
  } catch (const CheckVersionErrorException& e) {  // the file was written by another version of the program
    Logger::warning(format("[{0}] CheckVersionErrorException", loader.name()));
    Logger::warning(e.stack());
  } catch (...) {
    logFailure(loader.name());
  }
  return nullptr;
}

// --- lookups

Ptr<const ChrData> Data::GetChrData(const RaceType& id) { return row<ChrTable>(id); }
// None never reaches the table, so it has no row even if the table lists one.
Ptr<const ItemData> Data::GetItemData(ItemType id) { return id == ItemType::None ? nullptr : row<ItemTable>(id); }
Ptr<const PetData> Data::GetPetData(const Text& id) { return row<PetTable>(id); }
Ptr<const VehicleData> Data::GetVehicleData(const Text& type) { return row<VehicleTable>(type); }

Ptr<const ChrData> Data::GetRandomChrDataByTags(std::string_view tag, MersenneTwister& random) {
  // The candidates keep the order of GetAll(), so the same random state gives the same row only
  // while that order is unchanged.
  List<Ptr<const ChrData>> tagged = empty;
  for (auto [id, chr] : table<ChrTable>()->GetAll())
    if (chr->tags.any([&](auto& own) { return own == tag; })) tagged.add(chr.get());
  return Pick(tagged, random);
}

bool Data::loadBinary(std::string_view bundle, std::string_view path, const std::function<void(ByteView)>& read) {
  try {
    auto bytes = providers().binary(bundle, path);
    // An empty file counts as missing, and `read` isn't called. Exceptions from `read` are logged
    // and also give false.
    if (bytes.empty()) return false;
    read(bytes);
    return true;
  } catch (...) {
    logFailure(path);
    return false;
  }
}

CSVWriter& Data::getWriter(Dict<Text, std::unique_ptr<CSVWriter>>& writers, const Text& path) {
  // The map holds pointers, so the returned reference stays valid when writers for other paths are
  // added.
  return *writers.getOrAdd(path, [&] {
    auto writer = std::make_unique<CSVWriter>();
    std::ifstream file(path.str());
    std::string header;
    if (std::getline(file, header)) writer->raw(trim(header));
    // A missing file gives an empty header line and a file with a first line repeats it. For an
    // existing but empty file getline() fails, so the writer starts without a header line.
    if (!file.is_open() || file) writer->endLine();
    return writer;
  });
}

}  // namespace KelvoBattleLib
