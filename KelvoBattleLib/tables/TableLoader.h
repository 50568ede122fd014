#pragma once
#include "KelvoBattleLib/protocol/JsonSerialize.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/tables/CSVTable.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/ILoader.h"
#include "TovakCoreLib/base/ForEach.h"
#include "TovakCoreLib/base/Format.h"

// Compiles the loaders of these tables. Use it in the .cpp file of the tables: TABLES(PetTable, VehicleTable). Each
// table also needs a line in TableList.cpp.
#define TABLES(...) FOR_EACH(TABLE_LOADER, __VA_ARGS__)
#define TABLE_LOADER(Name) template std::unique_ptr<ILoader> loaderOf<Name>();

namespace KelvoBattleLib {

namespace detail {
void logRowFailure(const TableException& failure, bool strict);
void logRepeatedKey(std::string_view table, std::string_view key);
// Reads JSON and treats unknown members as errors. Logs all errors, and returns false if there are any.
bool readStrictly(std::string_view path, std::string_view json, Record& record);
Ref<Record> readEncrypted(std::string_view path, const std::vector<uint8_t>& bytes, const FileShield& shield);
void logLoadFailure(std::string_view path);

// Adds the rows of a CSV text. If a key is repeated, keeps the first row and logs an error. With `strict`, repeated
// keys also mark the table as broken.
template <class Table>
void addRows(Table& table, std::string_view name, std::string_view csv, std::string_view path, bool strict) {
  using Row = typename Table::RowType;
  auto onFailure = [&](const TableException& failure) {
    table.broken = true;
    logRowFailure(failure, strict);
  };
  eachRow<Row>(csv, path, onFailure, {.strict = strict}, [&](const Ref<Row>& row) {
    if constexpr (requires { row->tblpath; }) row->tblpath = Text(path);
    auto key = keyOf(*row);
    if (!table.ContainsKey(key))
      table.Add(row);
    else if (strict)
      throw Error("the key is repeated");
    else
      logRepeatedKey(name, FormatValue(key).text(""));
  });
}

void printRow(const Record& row, const FormatValue& key, std::string_view wanted, std::string& text);

template <class Table>
class LoaderOf : public ILoader {
 public:
  LoaderOf() : ILoader(typeName<Table>()) {}
  Ref<ITableBase> makeEmpty() const override { return make<Table>(); }
  void print(const ITableBase& table, std::string_view wanted, std::string& text) const override {
    auto& own = static_cast<const Table&>(table);
    if constexpr (requires { own.GetAll(); }) {
      for (auto [key, row] : own.GetAll()) printRow(*row, key, wanted, text);
    } else {
      printRow(own, "", "", text);
    }
  }
};
}  // namespace detail

// Loads a table from Name.csv.
template <class Table>
struct CsvLoader : detail::LoaderOf<Table> {
  Ref<ITableBase> loadFromRawFiles(const DataProviders& from, bool strict) const override {
    auto table = make<Table>();
    std::string file = this->files()[0];
    detail::addRows(*table, this->name(), from.text(tableBundle, file), file, strict);
    return table;
  }
};

// Loads a table from Name.txt, which contains JSON.
template <class Table>
struct JsonLoader : detail::LoaderOf<Table> {
  std::vector<std::string> files() const override { return {std::string(this->name()) + ".txt"}; }
  Ref<ITableBase> loadFromRawFiles(const DataProviders& from, bool strict) const override {
    auto text = from.text(tableBundle, files()[0]);
    auto table = make<Table>();
    if (text.empty()) return table;
    if (strict) {
      table->broken = !detail::readStrictly(files()[0], text, *table);
      return table;
    }
    if (auto read = JsonSerialize::deserializeFromJson<Table>(text)) return read;
    table->broken = true;
    return table;
  }
};

std::vector<std::string> filesOfFolder(std::string_view folder);

// Loads a table from all CSV files of a folder.
template <class Table>
struct CsvFolderLoader : detail::LoaderOf<Table> {
  explicit CsvFolderLoader(std::string_view f) : folder(f) {}
  std::vector<std::string> files() const override { return filesOfFolder(folder); }
  Ref<ITableBase> loadFromRawFiles(const DataProviders& from, bool strict) const override {
    auto table = make<Table>();
    for (auto& path : from.list(tableBundle, folder, ".csv"))
      detail::addRows(*table, this->name(), from.text(tableBundle, path), path, strict);
    return table;
  }
  std::string_view folder;
};

// Loads a table from the encrypted files of a folder, one row per file.
template <class Table>
struct EncryptedFolderLoader : detail::LoaderOf<Table> {
  EncryptedFolderLoader(std::string_view f, std::function<FileShield()> s) : folder(f), shield(std::move(s)) {}
  std::vector<std::string> files() const override { return filesOfFolder(folder); }
  Ref<ITableBase> loadFromRawFiles(const DataProviders& from, bool) const override {
    auto table = make<Table>();
    for (auto& path : from.list(tableBundle, folder, ".bytes")) {
      try {
        auto row = detail::readEncrypted(path, from.binary(tableBundle, path), shield());
        table->Add(&dynamic_cast<typename Table::RowType&>(*row));
      } catch (...) {
        table->broken = true;
        detail::logLoadFailure(path);
      }
    }
    return table;
  }
  std::string_view folder;
  std::function<FileShield()> shield;
};

// Specialize this in the .cpp file of a table that needs another loader.
template <class Table>
std::unique_ptr<ILoader> loaderOf() {
  if constexpr (std::is_base_of_v<KeyValueTable, Table>)
    return std::make_unique<JsonLoader<Table>>();
  else
    return std::make_unique<CsvLoader<Table>>();
}

}  // namespace KelvoBattleLib
