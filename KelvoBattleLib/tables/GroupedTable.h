#pragma once
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"

namespace KelvoBattleLib {

// A table of pets or vehicles. Its rows have a grade and belong to groups, from which summons and exchanges pick.
template <class Row>
class GroupedTable : public DataTable<Row> {
 public:
  using Rows = List<Ptr<const Row>>;

  void OnPostLoadData(bool fromRawFiles) override {
    DataTable<Row>::OnPostLoadData(fromRawFiles);
    groupList_ = empty;
    for (auto [id, row] : this->GetAll())
      for (auto& group : row->groups) groupList_.getOrAdd(group).add(row.get());
  }

  Rows getListsByGroup(std::string_view group) const { return groupList_.get(group); }  // empty for an unknown group
  Rows getListByGrade(GradeType grade, bool onlyInGroups, Ptr<const Row> except) const {
    Rows rows = empty;
    for (auto [id, row] : this->GetAll())
      if (row->grade == grade && row.get() != except.get() && !(onlyInGroups && row->groups.isEmpty()))
        rows.add(row.get());
    return rows;
  }
  // Returns whether there is another row of the same grade for which an owned pet or vehicle could be exchanged.
  bool IsReboughtable(const auto& owned) const {
    auto row = this->Get(owned.type);
    return row && !getListByGrade(row->grade, true, row).isEmpty();
  }

 private:
  Dict<Text, Rows> groupList_ = empty;
};

}  // namespace KelvoBattleLib
