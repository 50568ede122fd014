#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/CSVTable.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"

namespace Kelvo {

// Loads a table in the player's language: on devices from its binary file, for authors from the raw files, which
// contain all languages.
class LocalDataLoader : public ILoader {
 public:
  using ILoader::ILoader;
  static constexpr std::string_view binFolder = "customassetbundles/binlocaldata";

  LanguageType nation() const { return nation_; }  // last language loaded from raw files
  virtual std::string_view bundlename() const { return "customassetbundles/localdata"; }
  virtual std::string_view binbundlename() const { return binFolder; }
  std::string MakeBinFileName(LanguageType nation) const;

  Ref<ITableBase> LoadDataFromAssetBundle(LanguageType nation) const;  // throws if the file is missing
  Ref<ITableBase> LoadFromRawFiles(LanguageType nation);
  Dict<LanguageType, Ref<ITableBase>> LoadFromRawFiles(const List<LanguageType>& nations);
  void UpdateFromRawText(ITableBase& table, const Text& csvPath, std::string_view csvText) const;
  Text calcHash() const;  // hash of the language and the raw files, which devices don't have

  // Loads the raw files in the language that nation() returns.
  Ref<ITableBase> loadFromRawFiles(const DataProviders& from, bool strict) const override;

 protected:
  virtual void addRows(ITableBase& table, std::string_view csvPath, std::string_view csvText) const = 0;

 private:
  LanguageType nation_{};
};

void reportBadRow(const TableException& failure);

template <class Table, class RawData = typename Table::RowType>
class LocalTableLoader : public LocalDataLoader {
 public:
  LocalTableLoader() : LocalDataLoader(typeName<Table>()) {}
  Ref<ITableBase> makeEmpty() const override { return make<Table>(); }

 protected:
  void addRows(ITableBase& table, std::string_view csvPath, std::string_view csvText) const override {
    eachRow<RawData>(csvText, csvPath, reportBadRow, {},
                     [&](const Ref<RawData>& row) { static_cast<Table&>(table).SetFromRawData(*row); });
  }
};

// Loads the game's texts from all CSV files of a folder.
class LocalStringLoader : public LocalTableLoader<LocalStringTable, LocalStringRawData> {
 public:
  std::string_view bundlename() const override { return "customassetbundles/localstring"; }
  std::string_view binbundlename() const override { return "customassetbundles/binlocalstring"; }
  std::vector<std::string> files() const override;
};

}  // namespace Kelvo
