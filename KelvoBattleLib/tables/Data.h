#pragma once
#include <array>
#include <functional>
#include <memory>

#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/TableData.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/ByteView.h"

namespace TovakCoreLib {
class MersenneTwister;
}

namespace KelvoBattleLib {

class CSVWriter;
class ILoader;
struct ChrData;
struct DataProviders;
struct ItemData;
struct PetData;
struct ShieldSettings;
struct VehicleData;

// Set of all design tables, in the order in which they are loaded and stored.
class DataSet : public Object {
 public:
  static constexpr int size = 108;
  static const std::array<std::unique_ptr<ILoader>, size>& loaders();
  // Accepts "ItemTable" or "ItemTable/anything"; null if there is no such table.
  static const ILoader* GetLoader(std::string_view datapath);
  static int positionOf(std::string_view table);  // -1 if there is no such table
  template <class Table>
  static int positionOf() {
    static const int position = positionOf(typeName<Table>());
    if (position < 0) throwMissingLine(typeName<Table>());
    return position;
  }

  std::array<Ref<ITableBase>, size> tables;
  Text hash;  // hash of the raw files that the set was built from

  bool isLoaded() const;  // whether all tables are loaded
  // Parses the raw files of one table. Throws on failure.
  void loadTable(int position, bool strict = false);
  // Loads one table from a binary file of its own. Logs an error and returns false if the file can't be read.
  bool loadTable(int position, std::vector<uint8_t> file);
  // Parses the raw files of all tables. A table that fails is logged and stays null.
  void loadAll(bool strict = false);

  // Returns the whole set as one file: the hash, then each table, preceded by its length. Throws if a table is missing
  // or broken.
  std::vector<uint8_t> saveBinary(bool useFileShield) const;
  // Returns null if the file shield rejects the file or a table can't be read. Each such table is logged.
  static Ref<DataSet> loadBinary(std::vector<uint8_t> file, std::string_view name, bool useFileShield);
  static std::string calcHash();

  // The same for a file with a single table, which needn't belong to the set. loadBinary() logs an error and returns
  // null if the table can't be read.
  static std::vector<uint8_t> saveBinary(ITableBase& table, bool useFileShield);
  static Ref<ITableBase> loadBinary(std::vector<uint8_t> file, const ILoader& loader, bool useFileShield);

 private:
  [[noreturn]] static void throwMissingLine(std::string_view table);
};

// Access to the current design data, such as Data::row<ChrTable>(id). A set that has been in use is never freed, so
// pointers to its rows stay valid.
class Data {
 public:
  // Returns null if the table isn't loaded.
  template <class Table>
  static Ptr<const Table> table() {
    int position = DataSet::positionOf<Table>();
    auto* set = current();
    return set ? static_cast<const Table*>(set->tables[position].get()) : nullptr;
  }

  // Returns null if there is no such row or the table isn't loaded.
  template <class Table>
  static Ptr<const typename Table::RowType> row(const typename Table::Key& key) {
    auto from = table<Table>();
    return from ? from->Get(key) : nullptr;
  }

  // The set in use, or null before the first load. On a thread that is loading a set, returns that set.
  static DataSet* current();
  static void use(Ref<DataSet> set);  // replaces the set in use; null removes it
  // Returns a number that changes with each call of use(), to detect that cached rows are outdated.
  static uint64_t dataloadedUid();

  // Sets where raw files are read from. By default, they are read from folders.
  static void setProviders(DataProviders providers);
  static const DataProviders& providers();
  static void setShield(Ref<ShieldSettings> settings);  // settings for encrypted files
  static const ShieldSettings& shield();

  // Loads all tables from raw files and makes them the set in use, even if some of them failed. Finds no fields in
  // data/, because tools/world has to convert these first.
  static void init();

  // --- common lookups

  static Ptr<const ChrData> GetChrData(const RaceType& id);
  static Ptr<const ItemData> GetItemData(ItemType id);
  static Ptr<const PetData> GetPetData(const Text& id);
  static Ptr<const VehicleData> GetVehicleData(const Text& type);
  static Ptr<const ChrData> GetRandomChrDataByTags(std::string_view tag, TovakCoreLib::MersenneTwister& random);

  // Passes the content of a file to `read`. Returns false if the file is missing or empty, or if `read` throws, which
  // is logged.
  static bool loadBinary(std::string_view bundle, std::string_view path, const std::function<void(ByteView)>& read);
  // Returns the writer of a file. A new one starts with the header line of the existing file.
  static CSVWriter& getWriter(Dict<Text, std::unique_ptr<CSVWriter>>& writers, const Text& path);

 private:
  friend class DataSet;
  class Loading;
};

// Caches a row or another value from the design data, and looks it up again after each load. Not thread-safe.
template <class Value>
class CachedData {
 public:
  template <class Load>
  const Value& Get(Load load) const {
    if (!value_ || uid_ != Data::dataloadedUid()) {
      uid_ = Data::dataloadedUid();  // set before load(), which may itself replace the data
      value_ = load();
    }
    return value_;
  }

 private:
  mutable Value value_{};
  mutable uint64_t uid_ = 0;
};

}  // namespace KelvoBattleLib
