#pragma once
#include "KelvoBattleLib/tables/Data.h"

namespace KelvoBattleLib {

// Loads the design data of one build stage, whose files may override the common ones.
class DataLoadHelper {
 public:
  // `baseDir` is the folder where load() caches parsed tables.
  DataLoadHelper(std::string baseDir, std::string stage) : baseDir_(std::move(baseDir)), stage_(std::move(stage)) {}

  // For players and servers: loads the stored set. If it is missing or damaged, throws and keeps the data in use.
  void loadStored() const;

  // For developers: parses the raw files, but takes tables whose files haven't changed from the cache. A table that
  // can't be read is logged and left empty.
  void load(bool forcedRebuild = false) const { loadTables(forcedRebuild, std::nullopt); }
  // Loads only this table, if the set has it, and keeps the others.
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
