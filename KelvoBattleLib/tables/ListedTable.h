#pragma once
#include "KelvoBattleLib/tables/DataTable.h"

namespace KelvoBattleLib {

// A table that also returns its rows by index, for lists on the screen.
template <class Row>
class ListedTable : public DataTable<Row> {
 public:
  void OnPostLoadData(bool fromRawFiles) override {
    DataTable<Row>::OnPostLoadData(fromRawFiles);
    list_ = empty;
    for (auto [id, row] : this->GetAll()) list_.add(row.get());
  }

  Ptr<const Row> getAt(int idx) const { return list_[idx]; }  // throws if idx is out of range

 private:
  List<Ptr<const Row>> list_ = empty;
};

}  // namespace KelvoBattleLib
