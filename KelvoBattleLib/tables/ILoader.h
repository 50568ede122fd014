#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "KelvoBattleLib/tables/TableData.h"

namespace KelvoBattleLib {

// Sources of raw files: folders, or the archives of a client.
struct DataProviders {
  std::function<std::string(std::string_view bundle, std::string_view path)> text;
  std::function<std::vector<uint8_t>(std::string_view bundle, std::string_view path)> binary;
  std::function<std::vector<std::string>(std::string_view bundle, std::string_view folder, std::string_view extension)>
      list;
};
constexpr std::string_view tableBundle = "customassetbundles/table";

// Knows one table: the raw files that it is made of, and its stored form.
class ILoader {
 public:
  explicit ILoader(std::string_view name) : name_(name) {}
  virtual ~ILoader() = default;

  std::string_view name() const { return name_; }
  virtual std::vector<std::string> files() const { return {std::string(name_) + ".csv"}; }
  std::string calcHash() const;  // of all files

  // A part that can't be read is logged and left out, and the table says that it is broken. With `thorough` it reports
  // every fault, not just the first one, and takes no unknown name for 0.
  virtual Ref<ITableBase> loadFromRawFiles(const DataProviders& from, bool thorough) const = 0;
  virtual Ref<ITableBase> makeEmpty() const = 0;
  virtual bool isOpaque() const { return false; }
  // Adds the rows of a table as JSON, a line each; with a key only that one. A table without rows is one line.
  virtual void print(const ITableBase& /*table*/, std::string_view /*key*/, std::string& /*text*/) const {}
  Ref<ITableBase> loadBinary(const Segment& segment) const;  // throws
  static Segment saveBinary(ITableBase& table);              // throws for a broken one

 private:
  std::string_view name_;
};

// The loader of a table, compiled by TABLES(Name) in the table's own .cpp; see TableLoader.h.
template <class Table>
std::unique_ptr<ILoader> loaderOf();

// A table that this program doesn't read: its stored bytes pass through as they are.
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
