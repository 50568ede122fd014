#pragma once
#include "KelvoBattleLib/tables/DataTable.h"

namespace KelvoBattleLib {

// A table whose rows a screen lists by their places.
template <class Row>
class ListedTable : public DataTable<Row> {
 public:
  void OnPostLoadData(bool fromRawFiles) override {
    DataTable<Row>::OnPostLoadData(fromRawFiles);
    list_ = empty;
    for (auto [id, row] : this->GetAll()) list_.add(row.get());
  }

  Ptr<const Row> getAt(int idx) const { return list_[idx]; }  // throws outside of 0 to Count() - 1

 private:
  List<Ptr<const Row>> list_ = empty;
};

}  // namespace KelvoBattleLib
