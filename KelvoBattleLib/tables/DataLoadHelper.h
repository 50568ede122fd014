#pragma once
#include "KelvoBattleLib/tables/Data.h"

namespace KelvoBattleLib {

// Loads the design data of one build stage, whose files may stand in for the common ones.
class DataLoadHelper {
 public:
  // `baseDir` is where the developer's road keeps what it has parsed.
  DataLoadHelper(std::string baseDir, std::string stage) : baseDir_(std::move(baseDir)), stage_(std::move(stage)) {}

  // The player's road: the stored set. Throws when it is missing or damaged; the data in use stay then.
  void loadStored() const;

  // The developer's road: raw files. Tables whose files haven't changed come from their stored form. One that can't be
  // read is logged and stays empty.
  void load(bool forcedRebuild = false) const { loadTables(forcedRebuild, std::nullopt); }
  // Just this table, if the set has it; the others stay as they are in use.
  template <class Table>
  void typeSelectLoad(bool forcedRebuild = false) const {
    loadTables(forcedRebuild, DataSet::positionOf(typeName<Table>()));
  }
  void ensureLoaded() const {
    if (!Data::current()) load();
  }

 private:
  void loadTables(bool forcedRebuild, std::optional<int> only) const;
  Dict<Text, Text> storedHashes() const;
  std::string hashTable() const { return baseDir_ + "/hashtable_" + stage_ + ".txt"; }
  std::string cacheFile(std::string_view table) const {
    return baseDir_ + "/" + stage_ + "/" + std::string(table) + ".bin";
  }
  bool fromCache(DataSet& set, int position) const;
  void build(DataSet& set, int position) const;

  const std::string baseDir_, stage_;
};

}  // namespace KelvoBattleLib
