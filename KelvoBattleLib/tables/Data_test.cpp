/*
 * Tests design tables from single rows up to the whole set. The first tests fill small tables in
 * memory and turn them into bytes and back, and the next ones feed loaders with raw files held in
 * a map. The fixture then writes a folder of mostly empty raw files, in which a test changes just
 * the tables it is about. Many tests check the log: take() returns the lines since the previous
 * call, so it is also called to drop the lines of a setup step.
 */
#include "KelvoBattleLib/tables/Data.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/CSVWriter.h"
#include "KelvoBattleLib/tables/DataLoadHelper.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "KelvoBattleLib/tables/items/CraftTables.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "KelvoBattleLib/tables/TableChecks.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "KelvoBattleLib/tables/units/MonsterStateTable.h"
#include "TovakCoreLib/log/LogLines.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::StartsWith;

// A row that counts how often it is decoded, to tell decoding on first access from decoding at
// load. It is valid only if it has a name.
struct Ware : CSVTableData {
  inline static int decoded = 0;
  int id = 0;
  Text name;
  // Neither a column nor a stored field: the loader sets it to the path of the raw file that the
  // row came from.
  Text tblpath;
  bool checkError() const override { return !name.isEmpty(); }
  COLUMNS(id, name)
  FIELD_LIST(fieldList, id, name)
  void sync(ISynchronizer& s) override {
    // This method also runs when a row is written, which must not count.
    if (s.reading()) ++decoded;
    ISynchronizer::visitLists(s, *this);
  }
};
struct WareTable : DataTable<Ware> {
  void OnPostLoadData(bool) override {}  // decodes rows on first access
};
// A table of single values instead of rows. The default of 5 shows whether a value was read from a
// file.
struct Rules : KeyValueTable {
  int limit = 5;
  FIELDS(limit)
};
RECORDS(Rules)

Ref<WareTable> wares(std::initializer_list<int> ids) {
  auto table = make<WareTable>();
  for (int id : ids) {
    auto row = make<Ware>();
    row->id = id;
    row->name = "ware " + std::to_string(id);
    table->Add(row);
  }
  return table;
}

// Decodes all pending rows, because getIds() goes through GetAll().
List<int> order(const WareTable& table) { return table.getIds(); }

TEST(DataTable, DecodesRowsOnFirstAccess) {
  auto bytes = toBytes(*wares({1, 2, 3}));
  WareTable table;
  fromBytes(bytes, table);
  // The counter is shared by all tests, so it starts again here.
  Ware::decoded = 0;
  EXPECT_EQ(table.Count(), 3);
  EXPECT_TRUE(table.ContainsKey(3));
  auto two = table.Get(2);
  EXPECT_EQ(two->name, "ware 2");
  // The second call finds the decoded row, so it returns the same pointer and doesn't count as
  // decoding.
  EXPECT_EQ(table.Get(2), two);
  // Rows 1 and 3 aren't decoded, so they are counted without a check.
  EXPECT_EQ(table.Count([](int id, auto&) { return id == 1; }), 2);
  EXPECT_EQ(Ware::decoded, 1);
  // Removed while still pending, so this row is never decoded.
  table.Remove(3);
  EXPECT_EQ(order(table), (List<int>{2, 1}));  // accessed rows come first
  EXPECT_FALSE(table.Get(9));

  // Reading and writing again gives the same bytes.
  WareTable again;
  fromBytes(bytes, again);
  EXPECT_EQ(toBytes(again), bytes);
}

TEST(DataTable, RemovesARowThatCantBeDecoded) {
  auto table = make<WareTable>();
  auto bytes = toBytes(*wares({1, 2, 3}));
  // The byte before the text belongs to its length. With 0x7f there, the row claims more text than
  // its segment holds, and decoding throws.
  auto name = std::ranges::search(bytes, bytesOf("ware 2"));
  *(name.begin() - 1) = 0x7f;  // length of the text
  fromBytes(bytes, *table);
  // A row leaves pending_ before it is decoded. The failure at row 2 therefore drops that row, and
  // the next call goes on with row 3.
  EXPECT_THROW(table->GetAll(), Error);
  EXPECT_EQ(order(*table), (List<int>{1, 3}));

  for (int highest : {0x7f, 0xff}) {  // a huge and a negative number of rows
    // The 1 is `exist`, and the other four bytes are the count, lowest byte first: 0x7fffffff is
    // 2147483647, and 0xffffffff is -1. The first count fails because no bytes are left for a row,
    // the second because it is negative.
    std::vector<uint8_t> damaged{1, 0xff, 0xff, 0xff, uint8_t(highest)};
    EXPECT_THROW(fromBytes(damaged, *table), Error);
  }
}

// This differs from a table that is in the list but isn't loaded, for which the result is null.
TEST(DataTable, ThrowsForATableMissingFromTheTableList) { EXPECT_THROW(Data::table<WareTable>(), Error); }

// Stores the fields of Ware followed by a price, whose 4 bytes are left over when the row is read
// as a Ware.
struct LongerWare : CSVTableData {
  int id = 0;
  Text name = "";
  int price = 0;
  FIELDS(id, name, price)
};
RECORDS(LongerWare)

TEST(DataTable, LogsAnotherLayoutOnlyOnce) {
  DataTable<LongerWare> longer;
  for (int id : {1, 2}) {
    auto row = make<LongerWare>();
    row->id = id;
    longer.Add(row);
  }
  LogLines log;
  auto table = CsvLoader<WareTable>().loadBinary(Segment::of(toBytes(longer))).as<WareTable>();
  EXPECT_EQ(order(*table), (List<int>{1, 2}));
  // Row 2 has 4 bytes left over as well, but by then the table has set layoutMismatchLogged_.
  EXPECT_THAT(log.take(), ElementsAre(StartsWith("E [WareTable] 1: 4 bytes of the row weren't read")));

  // A table without rows reports leftover bytes for the table as a whole.
  auto rules = toBytes(Rules());
  rules.push_back(0);
  JsonLoader<Rules>().loadBinary(Segment::of(rules));
  EXPECT_THAT(log.take(), ElementsAre(StartsWith("E [Rules] 1 bytes of the table weren't read")));
}

TEST(DataTable, LogsEachInvalidRow) {
  LogLines log;
  auto table = wares({1, 2, 3});
  EXPECT_TRUE(table->CheckTableError());
  // Without a name, both rows fail checkError(). The check goes on after row 1, so row 3 is logged
  // too.
  for (int id : {1, 3}) asMutable(table->Get(id)).name = "";
  EXPECT_FALSE(table->CheckTableError());
  EXPECT_THAT(log.take(), ElementsAre("E [Ware] 1: its values are inconsistent", StartsWith("E [Ware] 3")));
}

TEST(DataTable, AllowsConcurrentReads) {
  auto source = make<WareTable>();
  for (int i = 1; i <= 2000; ++i) {
    auto row = make<Ware>();
    row->id = i;
    source->Add(row);
  }
  // WareTable leaves its rows pending, so the threads below compete to decode them.
  WareTable table;
  fromBytes(toBytes(*source), table);
  std::vector<std::jthread> threads;
  std::atomic<int> wrong = 0;
  for (int t = 0; t < 4; ++t)
    threads.emplace_back([&, t] {
      // Since 7 and 2000 have no common factor, each thread asks for each id exactly once. The
      // threads start 500 ids apart: at i = 1, thread 0 asks for 8 and thread 1 for 508.
      for (int i = 1; i <= 2000; ++i)
        wrong += table.Get((i * 7 + t * 500) % 2000 + 1)->id != (i * 7 + t * 500) % 2000 + 1;
      // Decodes whatever is still pending, possibly while other threads are in Get().
      wrong += table.GetAll().size() != 2000;
    });
  // Destroying a jthread joins it, so all threads have finished before the result is read.
  threads.clear();
  EXPECT_EQ(wrong, 0);
}

// --- raw files

DataProviders provide(std::map<std::string, std::string> files) {
  // The bundle is ignored, and a path that isn't in the map throws, like a file that can't be
  // read.
  auto text = [files](std::string_view, std::string_view path) { return files.at(std::string(path)); };
  auto binary = [files](std::string_view, std::string_view path) {
    auto& content = files.at(std::string(path));
    return std::vector<uint8_t>(content.begin(), content.end());
  };
  auto list = [files](std::string_view, std::string_view folder, std::string_view extension) {
    std::vector<std::string> found;
    // The map is sorted by path, so files are listed in the same order each time.
    for (auto& [path, content] : files)
      if (path.starts_with(folder) && path.ends_with(extension)) found.push_back(path);
    return found;
  };
  return {text, binary, list};
}

TEST(TableLoader, KeepsTheFirstOfEqualKeysAndTheRowsBeforeABadOne) {
  LogLines log;
  auto load = [&](const std::string& csv, bool strict = false) {
    auto table = CsvLoader<WareTable>().loadFromRawFiles(provide({{"WareTable.csv", csv}}), strict).as<WareTable>();
    return std::pair(order(*table), table->broken);
  };
  // An empty file gives an empty table, not a broken one.
  EXPECT_EQ(load(""), std::pair(List<int>(empty), false));
  // The second row with key 1 is logged and dropped, but doesn't make the table broken.
  EXPECT_EQ(load("id,name\n1,a\n1,b\n2,c"), std::pair(List<int>{1, 2}, false));
  EXPECT_THAT(log.take(), ElementsAre("E [WareTable] Key is duplicated 1"));
  // Reading stops at x, which isn't a number, so the good row 3 is missing too.
  EXPECT_EQ(load("id,name\n1,a\nx,b\n3,c\ny,d"), std::pair(List<int>{1}, true));
  EXPECT_THAT(log.take(), ElementsAre(StartsWith("E Ware WareTable.csv Ware 3,A errorValue:x\n\t")));
  // Strict loading goes on after a bad row: row 3 is kept, and both x and y are logged.
  EXPECT_EQ(load("id,name\n1,a\nx,b\n3,c\ny,d", true), std::pair(List<int>{1, 3}, true));
  EXPECT_EQ(log.take().size(), 2u);
}

TEST(TableLoader, ReadsFoldersAndJson) {
  auto files = provide({{"Rewards/a.csv", "id\n1,x"}, {"Rewards/b.csv", "id\n2,y"}, {"Rules.txt", R"({"limit":7})"}});
  auto table = CsvFolderLoader<WareTable>("Rewards").loadFromRawFiles(files, false).as<WareTable>();
  EXPECT_EQ(table->Get(2)->tblpath, "Rewards/b.csv");
  EXPECT_EQ(JsonLoader<Rules>().loadFromRawFiles(files, false).as<Rules>()->limit, 7);

  LogLines log;
  auto broken = JsonLoader<Rules>().loadFromRawFiles(provide({{"Rules.txt", "{"}}), false).as<Rules>();
  // The JSON text ends too early, so the default stays. The table is marked as broken and can't be
  // saved.
  EXPECT_EQ(broken->limit, 5);
  EXPECT_TRUE(broken->broken);
  EXPECT_THROW(ILoader::saveBinary(*broken), Error);

  ShieldSettings settings;
  settings.fileKey = Text("key");
  EncryptedFolderLoader<WareTable> sealed("Fields", [&] { return FileShield(settings); });
  auto fields = sealed.loadFromRawFiles(provide({{"Fields/bad.bytes", "damaged"}}), false);
  EXPECT_TRUE(fields->broken);
  EXPECT_THAT(log.take(), Contains("E ## Error on loading fieldtable : Fields/bad.bytes"));
}

TEST(TableLoader, IsFoundByPath) {
  EXPECT_EQ(DataSet::GetLoader("ItemTable/anything")->name(), "ItemTable");
  // The name ends at the first slash, so "/ItemTable" asks for a table with an empty name.
  for (auto* path : {"", "/ItemTable", "Unknown"}) EXPECT_FALSE(DataSet::GetLoader(path)) << path;
}

// --- the whole set, from a folder of raw files

class DataSetTest : public testing::Test {
 protected:
  void SetUp() override {
    // The process id keeps test processes that run at the same time out of each other's folder.
    folder = testing::TempDir() + "data" + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder + "/table/QuestDatas");
    std::filesystem::create_directories(folder + "/bintable");
    FileSystemDataProvider::addAssetBundleFolder(tableBundle, folder + "/table");
    FileSystemDataProvider::addAssetBundleFolder("customassetbundles/bintable", folder + "/bintable");
    for (auto sub : {"RewardDatas", "FieldDatas"}) std::filesystem::create_directories(folder + "/table/" + sub);
    // A table whose file is missing fails to load, so each one gets at least empty files.
    for (auto& loader : DataSet::loaders())
      if (!loader->isOpaque())
        for (auto& file : loader->files()) write("table/" + file, "");
    write("table/ItemType.csv", "");
    // Values go by position, not by the header, which names only the id. The second one makes
    // Knight a hero, and the seventh holds the tags of Orc, separated by semicolons.
    write("table/ChrTable.csv", "id\nKnight,TRUE\nOrc,FALSE,,,,,big;green\n");
  }
  void TearDown() override {
    std::filesystem::remove_all(folder);
    // The set in use and the stage belong to the whole process, so both are reset for the next
    // test.
    Data::use(nullptr);
    FileSystemDataProvider::setOverrideDir("");
  }
  void write(const std::string& name, std::string_view text) {
    std::ofstream(folder + "/" + name, std::ios::binary) << text;
  }
  std::string folder;
  LogLines log;
};

TEST_F(DataSetTest, RoundTripsAndStaysInUseWhenTheNextSetIsDamaged) {
  auto raw = make<DataSet>();
  raw->loadAll();
  ASSERT_TRUE(raw->isLoaded());
  auto file = raw->saveBinary(false);
  EXPECT_EQ(file[0], 24);  // length of the hash

  auto set = DataSet::loadBinary(file, "set", false);
  ASSERT_TRUE(set);
  // Equal bytes show that nothing is lost by storing and decoding the set.
  EXPECT_EQ(set->saveBinary(false), file);
  Data::use(set);
  auto uid = Data::dataloadedUid();
  auto orc = Data::GetChrData(RaceType("Orc"));
  EXPECT_EQ(orc->tags, (List<Text>{"big", "green"}));
  // An empty race is a null key, for which there is no row.
  EXPECT_FALSE(Data::GetChrData(RaceType()));
  MersenneTwister random(1);
  EXPECT_EQ(Data::GetRandomChrDataByTags("green", random), orc);
  EXPECT_FALSE(Data::GetRandomChrDataByTags("Green", random));

  log.take();
  // The missing bytes belong to the last table in the file, which is therefore the one named in
  // the log.
  file.resize(file.size() - 5);
  EXPECT_FALSE(DataSet::loadBinary(file, "set", false));
  EXPECT_THAT(log.take(), Contains(StartsWith("E [SlotAddProbTable] ")));
  EXPECT_EQ(Data::dataloadedUid(), uid);
  EXPECT_EQ(Data::GetChrData(RaceType("Orc")), orc);

  // This set was parsed separately, so its rows have other addresses than those of the decoded
  // set.
  Data::use(raw);
  EXPECT_NE(Data::GetChrData(RaceType("Orc")), orc);
  EXPECT_EQ(orc->id, RaceType("Orc"));  // rows of the previous set stay valid
}

TEST_F(DataSetTest, RejectsAnEncryptedSetThatWasModified) {
  auto settings = make<ShieldSettings>();
  settings->fileKey = Text("key");
  Data::setShield(settings);
  auto set = make<DataSet>();
  set->loadAll();
  auto file = set->saveBinary(true);
  EXPECT_TRUE(DataSet::loadBinary(file, "npacket-108", true));
  file[10] ^= 1;  // in the stored hash, so the tables could still be read
  log.take();
  EXPECT_FALSE(DataSet::loadBinary(file, "npacket-108", true));
  EXPECT_THAT(log.take(), Contains("E OnErrorFileShield(rule=Checksum, name=npacket-108)"));
  // The shield settings are global and TearDown() doesn't reset them.
  Data::setShield(nullptr);
}

TEST_F(DataSetTest, CantBeStoredWithABrokenTable) {
  // The unknown state makes the table broken, but the table is there. The set thus counts as
  // loaded, yet can't be saved.
  write("table/MonsterStateTable.csv", "id\nNoSuchState\n");
  auto set = make<DataSet>();
  set->loadAll();
  EXPECT_TRUE(set->isLoaded());
  EXPECT_THROW(set->saveBinary(false), Error);
  // With its file missing, the table stays null instead, and the set no longer counts as loaded.
  // Other tables aren't affected.
  std::filesystem::remove(folder + "/table/MonsterStateTable.csv");
  set = make<DataSet>();
  set->loadAll();
  EXPECT_FALSE(set->isLoaded());
  EXPECT_THAT(log.take(), Contains(StartsWith("E [MonsterStateTable] ")));
  EXPECT_THROW(set->saveBinary(false), Error);
  EXPECT_TRUE(set->tables[DataSet::positionOf("ChrTable")]);
}

TEST_F(DataSetTest, CachedRowsAreLookedUpAgainAfterALoad) {
  Data::init();
  CachedData<Ptr<const ChrData>> cached;
  int looked = 0;
  // The comma operator counts the lookup and then returns the row.
  auto load = [&] { return ++looked, Data::GetChrData(RaceType("Knight")); };
  cached.Get(load);
  EXPECT_EQ(cached.Get(load), Data::GetChrData(RaceType("Knight")));
  EXPECT_EQ(looked, 1);
  // The new set changes the uid, so the cached pointer to a row of the previous set is outdated.
  Data::init();
  EXPECT_EQ(cached.Get(load), Data::GetChrData(RaceType("Knight")));
  EXPECT_EQ(looked, 2);

  // Also if the data is replaced during the lookup.
  CachedData<Ptr<const ChrData>> late;
  // CachedData notes the uid before the lookup, and init() changes it during the lookup. The value
  // therefore counts as outdated, and the next Get() looks it up once more.
  late.Get([&] { return Data::init(), load(); });
  looked = 0;
  late.Get(load);
  EXPECT_EQ(looked, 1);
}

TEST_F(DataSetTest, LoadParsesOnlyChangedTables) {
  DataLoadHelper helper(folder + "/bin", "test");
  auto rebuilt = [&] {
    std::vector<std::string> tables;
    // The prefix is 17 characters long, so the rest of the line is the table name.
    for (auto& line : log.take())
      if (line.starts_with("rebuilding bin : ")) tables.push_back(line.substr(17));
    return tables;
  };
  helper.ensureLoaded();
  EXPECT_GT(rebuilt().size(), 5u);
  auto first = Data::current();
  helper.load();
  // With the same stage and hashes, load() finds the set in memory and returns the same object.
  EXPECT_EQ(Data::current(), first);
  EXPECT_THAT(rebuilt(), ElementsAre());
  EXPECT_TRUE(Data::GetChrData(RaceType("Orc")));
  EXPECT_EQ(KelvoVersion::DataHash(), "local test data");

  // After a restart, cached tables still find the rows of changed ones.
  write("table/ChrModelTable.csv", "id,face\nOrc,green\n");
  // Only the changed table is parsed, while ChrTable comes from its cache file.
  helper.load();
  Data::use(nullptr);
  helper.load();
  EXPECT_EQ(Data::GetChrData(RaceType("Orc"))->model().facialAni, "green");
  log.take();

  // Two files change here, and "maybe" isn't a valid truth value, so ChrTable becomes broken.
  write("table/ChrTable.csv", "id\nOrc,maybe\n");
  write("table/MonsterStateTable.csv", "id\nStun\nNoSuchState\n");
  helper.typeSelectLoad<ChrTable>();
  EXPECT_THAT(rebuilt(), ElementsAre("ChrTable"));
  // Taken over from the set that was in use.
  EXPECT_TRUE(Data::table<ChrModelTable>());
  // Loading ChrTable alone kept the old hash of MonsterStateTable, so the difference is found only
  // now.
  helper.load();  // the other change is still pending
  EXPECT_THAT(rebuilt(), Contains("MonsterStateTable"));
  EXPECT_TRUE(Data::row<MonsterStateTable>(MonsterStateType::Stun));  // the rows before the bad one
  helper.load();
  EXPECT_THAT(rebuilt(), Contains("MonsterStateTable"));  // a broken table is rebuilt at each load

  helper.typeSelectLoad<WareTable>();  // no-op, since the set has no such table
  EXPECT_THAT(rebuilt(), ElementsAre());
  Data::use(nullptr);
  // Without a set in use there are no tables to take over, so the others stay null.
  helper.typeSelectLoad<ChrModelTable>();
  EXPECT_TRUE(Data::table<ChrModelTable>()->ContainsKey(RaceType("Orc")));
  EXPECT_FALSE(Data::table<MonsterStateTable>());  // null, not an empty table
}

TEST_F(DataSetTest, TablesAcceptTheItemNamesOfItemTypeCsv) {
  write("table/ItemType.csv", "name,number\nraw_ore,92001\n");
  write("table/ItemTable.csv", "id\nraw_ore\n");
  auto set = make<DataSet>();
  // Strict loading accepts the row only because the names from ItemType.csv are read before the
  // tables. Saving would throw if a table were broken.
  set->loadAll(true);
  EXPECT_NO_THROW(set->saveBinary(false));

  // A material with an unknown name is dropped until ItemType.csv has the name.
  write("table/ExtractTable.csv", "id\ncat,Pet,,,raw_ore,1,late_ore,2\n");
  DataLoadHelper helper(folder + "/bin", "test");
  auto materials = [&] {
    helper.load();
    return Data::table<ExtractTable>()->Get("cat")->materials.size();
  };
  EXPECT_EQ(materials(), 1);
  // ExtractTable.csv itself stays the same. The digest of the item names changes the hash of the
  // table, so it is parsed again and now keeps both materials.
  write("table/ItemType.csv", "name,number\nraw_ore,92001\nlate_ore,92002\n");
  EXPECT_EQ(materials(), 2);
}

TEST_F(DataSetTest, LoadStoredUsesTheSetOfItsBuildStage) {
  DataLoadHelper helper(folder + "/bin", "live");
  // There is no tables_live.bin yet.
  EXPECT_THROW(helper.loadStored(), Error);
  auto set = make<DataSet>();
  set->loadAll();
  auto file = set->saveBinary(false);
  write("bintable/tables_live.bin", textOf(file));
  std::filesystem::remove(folder + "/table/ItemType.csv");  // isn't published with the set
  LogLines log;
  helper.loadStored();
  EXPECT_THAT(log.take(), testing::Not(Contains(testing::HasSubstr("is not exist:"))));
  EXPECT_EQ(KelvoVersion::DataHash(), Data::current()->hash);
  EXPECT_TRUE(Data::GetChrData(RaceType("Knight"))->hero());

  // A set that was loaded before is reused, unless its file has changed.
  auto first = Data::current();
  // The content is the same, but the key in memory includes the stage, so this becomes a set of
  // its own.
  write("bintable/tables_test.bin", textOf(file));
  DataLoadHelper(folder + "/bin", "test").loadStored();
  EXPECT_NE(Data::current(), first);
  helper.loadStored();
  EXPECT_EQ(Data::current(), first);
  write("table/ChrTable.csv", "id\nKnight,TRUE\nElf\n");
  set = make<DataSet>();
  set->loadAll();
  // The file now begins with another hash, so the set in memory no longer matches and the file is
  // decoded.
  write("bintable/tables_live.bin", textOf(set->saveBinary(false)));
  helper.loadStored();
  EXPECT_TRUE(Data::GetChrData(RaceType("Elf")));

  EXPECT_THROW(DataLoadHelper(folder + "/bin", "beta").loadStored(), Error);
  EXPECT_TRUE(Data::GetChrData(RaceType("Knight")));
  EXPECT_EQ(FileSystemDataProvider::overrideDir(), "live");  // unchanged after a failed load, like the data in use
}

TEST_F(DataSetTest, WritersBeginWithTheHeaderOfTheirFile) {
  write("old.csv", "id,name\n1,a\n");
  Dict<Text, std::unique_ptr<CSVWriter>> writers;
  auto& writer = Data::getWriter(writers, folder + "/old.csv");
  EXPECT_EQ(writer.text(), "id,name\n");
  EXPECT_EQ(&Data::getWriter(writers, folder + "/old.csv"), &writer);
  // A missing file gives an empty header line, while an existing empty file, as below, gives no
  // line at all.
  EXPECT_EQ(Data::getWriter(writers, folder + "/new.csv").text(), "\n");
  write("blank.csv", "\n1,a\n");
  // Only the first line counts as the header, even if it is blank.
  EXPECT_EQ(Data::getWriter(writers, folder + "/blank.csv").text(), "\n");
  write("empty.csv", "");
  EXPECT_EQ(Data::getWriter(writers, folder + "/empty.csv").text(), "");
}

}  // namespace
}  // namespace KelvoBattleLib
