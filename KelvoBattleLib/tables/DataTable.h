#pragma once
#include "KelvoBattleLib/tables/TableData.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

namespace detail {
Segment storedRow(Ref<Record> row);
void readStoredRow(const Segment& segment, RefBase& row, const RecordType& type);
}  // namespace detail

// The rows of a design table by their keys, in the order of the table.
template <class Row>
class DataTable : public ITableBase {
 public:
  using RowType = Row;
  using Key = decltype(keyOf(std::declval<const Row&>()));

  Ptr<const Row> Get(const Key& key) const {
    if (isKeyNull(key)) return nullptr;
    auto* row = rows_.find(key);
    return row ? row->get() : nullptr;
  }
  const Dict<Key, Ref<Row>>& GetAll() const { return rows_; }
  int Count() const { return rows_.size(); }
  bool ContainsKey(const Key& key) const { return rows_.has(key); }
  void Add(Ref<Row> row) {  // throws for a repeated key
    auto key = keyOf(*row);
    rows_.add(std::move(key), std::move(row));
  }
  void Remove(const Key& key) { rows_.remove(key); }

  bool CheckTableError() override {
    bool good = true;
    for (auto [key, row] : rows_) good &= row->checkError();
    return good;
  }

  void sync(ISynchronizer& s) override {
    bool exist = true;
    int count = rows_.size();
    s("exist", exist);
    if (s.reading()) rows_ = empty;
    if (!exist) return;
    s("count", count);
    if (s.reading()) {
      for (int i = 0; i < count; ++i) {
        Key key{};
        std::optional<Segment> buf;
        s.all("key, buf", key, buf);
        Ref<Row> row;
        if (buf) detail::readStoredRow(*buf, row, recordType<Row>());
        if (!row) throw Error("a row without content");
        Add(std::move(row));
      }
    } else {
      for (auto [rowKey, row] : rows_) {
        Key key = rowKey;
        std::optional<Segment> buf = detail::storedRow(row);
        s.all("key, buf", key, buf);
      }
    }
  }

 protected:
  Dict<Key, Ref<Row>> rows_ = empty;
};

}  // namespace KelvoBattleLib
