#include "Kelvo/core/data/LocalDataLoader.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Base64.h"
#include "TovakCoreLib/util/Hash.h"

namespace Kelvo {

static ILocalTableBase& localPart(ITableBase& table) { return dynamic_cast<ILocalTableBase&>(table); }

void reportBadRow(const TableException& failure) { Logger::error(toText(failure)); }

std::string LocalDataLoader::MakeBinFileName(LanguageType nation) const {
  return std::string(name()) + "_" + lower(toText(nation)) + ".bin";
}

Ref<ITableBase> LocalDataLoader::LoadDataFromAssetBundle(LanguageType nation) const {
  auto file = MakeBinFileName(nation);
  auto bytes = FileSystemDataProvider::loadBinary(binbundlename(), file);
  auto table = bytes.empty() ? nullptr : DataSet::loadBinary(std::move(bytes), *this, false);
  if (!table) throw Error(file + " doesn't exist");
  localPart(*table).nation = nation;
  return table;
}

void LocalDataLoader::UpdateFromRawText(ITableBase& table, const Text& csvPath, std::string_view csvText) const {
  localPart(table).OnStartSetFromRawData(csvPath);
  addRows(table, csvPath, csvText);
}

Ref<ITableBase> LocalDataLoader::loadFromRawFiles(const DataProviders& from, bool) const {
  auto table = makeEmpty();
  localPart(*table).nation = nation_;
  for (auto& file : files()) UpdateFromRawText(*table, file, from.text(bundlename(), file));
  return table;
}

Ref<ITableBase> LocalDataLoader::LoadFromRawFiles(LanguageType nation) {
  return LoadFromRawFiles(List<LanguageType>{nation}).get(nation);
}

Dict<LanguageType, Ref<ITableBase>> LocalDataLoader::LoadFromRawFiles(const List<LanguageType>& nations) {
  Dict<LanguageType, Ref<ITableBase>> tables = empty;
  Text hash;
  for (auto nation : nations) {
    nation_ = nation;
    if (hash.isAbsent()) hash = calcHash();
    auto table = loadFromRawFiles(Data::providers(), false);
    localPart(*table).hash = hash;
    table->OnPostLoadData(true);
    tables.add(nation, table);
  }
  return tables;
}

Text LocalDataLoader::calcHash() const {
  auto paths = files();
  std::ranges::sort(paths, {}, [](auto& path) { return lower(path); });
  Bytes digests = empty;
  for (auto& path : paths) {
    if (path.ends_with(".meta") || path.ends_with(".xlsx")) continue;
    for (auto byte : md5(FileSystemDataProvider::loadBinary(bundlename(), path)).bytes) digests.add(byte);
  }
  return std::string(toText(nation_)) + toBase64(digests);
}

std::vector<std::string> LocalStringLoader::files() const {
  return FileSystemDataProvider::listFiles(bundlename(), "", ".csv");
}

}  // namespace Kelvo
