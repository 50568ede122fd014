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
  static const ILoader* GetLoader(std::string_view datapath);  // "ItemTable" or "ItemTable/anything"; may be none
  static int positionOf(std::string_view table);               // -1 for a name that no class has
  template <class Table>
  static int positionOf() {
    static const int position = positionOf(typeName<Table>());
    if (position < 0) throwMissingLine(typeName<Table>());
    return position;
  }

  std::array<Ref<ITableBase>, size> tables;
  Text hash;  // of the raw files that the set was built from

  bool isLoaded() const;  // with every table
  // Parses the raw files of one table, and throws when that fails.
  void loadTable(int position, bool thorough = false);
  // Takes it from a file with this one table. False, and a line in the log, when it can't be read.
  bool loadTable(int position, std::vector<uint8_t> file);
  // All of them. One that fails is logged and stays absent.
  void loadAll(bool thorough = false);

  // The whole set as one file: the hash, then the tables, each behind its length. Throws for a missing or broken table.
  std::vector<uint8_t> saveBinary(bool useFileShield) const;
  // None when the shield refuses the file or a table can't be read; every such table is logged.
  static Ref<DataSet> loadBinary(std::vector<uint8_t> file, std::string_view name, bool useFileShield);
  static std::string calcHash();

  // The same for a file with one table, which may be none of the set's. None, and a line in the log, for one that
  // can't be read.
  static std::vector<uint8_t> saveBinary(ITableBase& table, bool useFileShield);
  static Ref<ITableBase> loadBinary(std::vector<uint8_t> file, const ILoader& loader, bool useFileShield);

 private:
  [[noreturn]] static void throwMissingLine(std::string_view table);
};

// The design data in use: Data::row<ChrTable>(id). A set that was in use once lives as long as the process, so
// everybody may keep pointers to its rows.
class Data {
 public:
  // None while it isn't loaded.
  template <class Table>
  static Ptr<const Table> table() {
    int position = DataSet::positionOf<Table>();
    auto* set = current();
    return set ? static_cast<const Table*>(set->tables[position].get()) : nullptr;
  }

  // The row of a key; none also while the table isn't loaded.
  template <class Table>
  static Ptr<const typename Table::RowType> row(const typename Table::Key& key) {
    auto from = table<Table>();
    return from ? from->Get(key) : nullptr;
  }

  static DataSet* current();  // null before the first load; while a set is being loaded, its thread sees that one
  static void use(Ref<DataSet> set);  // from here on; none to have no data
  // Another number for each set that came into use. Who keeps rows for later asks whether it is still the same.
  static uint64_t dataloadedUid();

  // Raw files come from folders until somebody names another source.
  static void setProviders(DataProviders providers);
  static const DataProviders& providers();
  static void setShield(Ref<ShieldSettings> settings);  // for sealed files
  static const ShieldSettings& shield();

  // Loads everything from raw files and uses what could be read.
  static void init();

  // --- look-ups that many share

  static Ptr<const ChrData> GetChrData(const RaceType& id);
  static Ptr<const ItemData> GetItemData(ItemType id);
  static Ptr<const PetData> GetPetData(const Text& id);
  static Ptr<const VehicleData> GetVehicleData(const Text& type);
  static Ptr<const ChrData> GetRandomChrDataByTags(std::string_view tag, TovakCoreLib::MersenneTwister& random);

  // Hands the bytes of a file to the reader. False, and a line in the log, when it fails; false for a missing file.
  static bool loadBinary(std::string_view bundle, std::string_view path, const std::function<void(ByteView)>& read);
  // The writer of a file, which begins with the file's header line.
  static CSVWriter& getWriter(Dict<Text, std::unique_ptr<CSVWriter>>& writers, const Text& path);

 private:
  friend class DataSet;
  class Loading;
};

// A row, or whatever else comes from the design data, that its owner looks up once and again after each load. For one
// thread.
template <class Value>
class CachedData {
 public:
  template <class Load>
  const Value& Get(Load load) const {
    if (!value_ || uid_ != Data::dataloadedUid()) {
      uid_ = Data::dataloadedUid();  // first, since the data may change meanwhile
      value_ = load();
    }
    return value_;
  }

 private:
  mutable Value value_{};
  mutable uint64_t uid_ = 0;
};

}  // namespace KelvoBattleLib
