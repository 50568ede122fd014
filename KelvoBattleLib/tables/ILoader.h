#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "KelvoBattleLib/tables/TableData.h"

namespace KelvoBattleLib {

// Where raw files are read from: folders, or the archives of a client.
struct DataProviders {
  std::function<std::string(std::string_view bundle, std::string_view path)> text;
  std::function<std::vector<uint8_t>(std::string_view bundle, std::string_view path)> binary;
  std::function<std::vector<std::string>(std::string_view bundle, std::string_view folder, std::string_view extension)>
      list;
};
constexpr std::string_view tableBundle = "customassetbundles/table";

// Loads and saves one design table, from raw files or in binary form.
class ILoader {
 public:
  explicit ILoader(std::string_view name) : name_(name) {}
  virtual ~ILoader() = default;

  std::string_view name() const { return name_; }
  virtual std::vector<std::string> files() const { return {std::string(name_) + ".csv"}; }
  std::string calcHash() const;  // hash of all raw files

  // Logs and omits the parts that can't be read, and marks the table as broken. With `strict`, reports all errors
  // instead of only the first, and treats unknown names as errors instead of 0.
  virtual Ref<ITableBase> loadFromRawFiles(const DataProviders& from, bool strict) const = 0;
  virtual Ref<ITableBase> makeEmpty() const = 0;
  virtual bool isOpaque() const { return false; }
  // Appends the rows of a table to the text as JSON, one per line, or only the row with this key if it isn't empty. A
  // table without rows is a single line.
  virtual void print(const ITableBase& /*table*/, std::string_view /*key*/, std::string& /*text*/) const {}
  Ref<ITableBase> loadBinary(const Segment& segment) const;  // throws if the bytes can't be read
  static Segment saveBinary(ITableBase& table);              // throws if the table is broken

 private:
  std::string_view name_;
};

// Creates the loader of a table. Compiled by TABLES(Name) in the table's own .cpp file; see TableLoader.h.
template <class Table>
std::unique_ptr<ILoader> loaderOf();

// A table that this program doesn't use. Its stored bytes are kept unchanged.
struct OpaqueTable : ITableBase {
  void sync(ISynchronizer&) override {}
  Segment bytes;
};
struct OpaqueLoader : ILoader {
  OpaqueLoader() : ILoader("") {}
  bool isOpaque() const override { return true; }
  Ref<ITableBase> makeEmpty() const override { return make<OpaqueTable>(); }
  Ref<ITableBase> loadFromRawFiles(const DataProviders&, bool) const override { return makeEmpty(); }
};
template <>
inline std::unique_ptr<ILoader> loaderOf<OpaqueTable>() {
  return std::make_unique<OpaqueLoader>();
}

}  // namespace KelvoBattleLib
