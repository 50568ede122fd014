#pragma once
#include <atomic>
#include <mutex>

#include "KelvoBattleLib/tables/TableData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

namespace detail {
Segment storedRow(const Record& row);
// Returns the number of bytes left over.
int readStoredRow(const Segment& segment, RefBase& row, const RecordType& type);
void logLayoutMismatch(std::string_view table, const FormatValue& key, int bytesLeft);
// Logs an error if the row is invalid.
bool checkRow(const CSVTableData& row, std::string_view type, const FormatValue& key);
}  // namespace detail

// The rows of a design table by key:
//
//   struct PetTable : DataTable<PetData> {};  // and TABLES(PetTable) in the .cpp file, see TableLoader.h
//
// OnPostLoadData() decodes all rows of a table loaded from its binary form. A table that overrides it can leave them to
// be decoded on first access; iteration then returns the rows accessed so far before the others.
//
// Reading is thread-safe. Only the table itself changes its rows, while it is being loaded: see mutableRows(). Add()
// and Remove() are only for the code that fills the table.
template <class Row>
class DataTable : public ITableBase {
 public:
  using RowType = Row;
  using Key = decltype(keyOf(std::declval<const Row&>()));

  // Returns null if there is no such row. Throws if its bytes can't be decoded, and removes the row.
  Ptr<const Row> Get(const Key& key) const {
    if (isKeyNull(key)) return nullptr;
    auto lock = lockIfNeeded();
    if (auto* row = rows_.find(key)) return row->get();
    auto* bytes = pending_.find(key);
    if (!bytes) return nullptr;
    auto stored = *bytes;
    pending_.remove(key);
    return decode(stored);
  }
  const Dict<Key, Ref<const Row>>& GetAll() const {
    auto lock = lockIfNeeded();
    for (auto [key, bytes] : pending_) {
      Key id = key;
      auto stored = bytes;
      pending_.remove(id);
      decode(stored);
    }
    allDecoded_.store(true, std::memory_order_release);
    return rows_;
  }
  List<Key> getIds() const {
    List<Key> ids = empty;
    for (auto [id, row] : GetAll()) ids.add(id);
    return ids;
  }
  int Count() const {
    auto lock = lockIfNeeded();
    return rows_.size() + pending_.size();
  }
  // Counts the rows for which `holds` returns true. Rows that aren't decoded yet are counted without calling it.
  template <class Holds>
  int Count(Holds holds) const {
    auto lock = lockIfNeeded();
    int count = pending_.size();
    for (auto [key, row] : rows_) count += bool(holds(key, *row));
    return count;
  }
  bool ContainsKey(const Key& key) const {
    auto lock = lockIfNeeded();
    return rows_.has(key) || pending_.has(key);
  }

  void Add(Ref<Row> row) {  // throws if the key is repeated
    auto key = keyOf(*row);
    rows_.add(std::move(key), std::move(row));
  }
  void Remove(const Key& key) {
    rows_.remove(key);
    pending_.remove(key);
  }

  // Decodes all rows, so that a battle on many cores doesn't have to lock the table. Override this with an empty
  // function to decode rows on first access.
  void OnPostLoadData(bool /*fromRawFiles*/) override { GetAll(); }

  bool CheckTableError() override {
    bool good = true;
    for (auto [key, row] : GetAll()) good &= detail::checkRow(*row, typeName<Row>(), key);
    return good;
  }

  void sync(ISynchronizer& s) override {
    bool exist = true;
    s("exist", exist);
    if (s.reading()) {
      rows_ = empty;
      pending_ = empty;
      allDecoded_ = false;
      if (exist) readRows(s);
    } else {
      writeRows(s);
    }
  }

 protected:
  // Mutable rows, only for the table's own OnPostLoadData().
  List<Ref<Row>> mutableRows() {
    List<Ref<Row>> rows = empty;
    for (auto [key, row] : GetAll()) rows.add(const_cast<Row*>(row.get()));
    return rows;
  }
  Ref<Row> mutableRow(const Key& key) { return const_cast<Row*>(Get(key).get()); }

 private:
  // Once all rows are decoded, the table doesn't change any more, and needs no lock.
  std::unique_lock<std::recursive_mutex> lockIfNeeded() const {
    if (allDecoded_.load(std::memory_order_acquire)) return {};
    return std::unique_lock(mutex_);
  }
  const Row* decode(const Segment& stored) const {
    Ref<Row> row;
    int left = detail::readStoredRow(stored, row, recordType<Row>());
    if (!row) throw Error("the row is null");
    auto key = keyOf(*row);
    if (left > 0 && !std::exchange(layoutMismatchLogged_, true)) detail::logLayoutMismatch(name, key, left);
    return rows_.add(std::move(key), std::move(row)).get();
  }
  void readRows(ISynchronizer& s) {
    int count = 0;
    s("count", count);
    if (count < 0) throw Error("negative number of rows");
    for (int i = 0; i < count; ++i) {
      Key key{};
      std::optional<Segment> buf;
      s.all("key, buf", key, buf);
      pending_.add(std::move(key), buf.value_or(Segment()));
    }
  }
  void writeRows(ISynchronizer& s) {
    int count = GetAll().size();
    s("count", count);
    for (auto [rowKey, row] : rows_) {
      Key key = rowKey;
      std::optional<Segment> buf = detail::storedRow(*row);
      s.all("key, buf", key, buf);
    }
  }

  mutable Dict<Key, Ref<const Row>> rows_ = empty;
  mutable Dict<Key, Segment> pending_ = empty;  // binary rows that aren't decoded yet
  mutable std::recursive_mutex mutex_;          // recursive, since decoding a row may look up others
  mutable std::atomic<bool> allDecoded_ = false;
  mutable bool layoutMismatchLogged_ = false;  // set once a row with another layout was logged
};

}  // namespace KelvoBattleLib
