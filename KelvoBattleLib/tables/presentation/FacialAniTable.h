/*
 * Gives access to facial animations by group and then by name, through an index that is filled
 * after loading.
 */
#pragma once
#include "KelvoBattleLib/tables/content/SeqTable.h"

namespace KelvoBattleLib {

class FacialAniTable : public DataTable<FacialAni> {
 public:
  using Group = Dict<Text, Ptr<const FacialAni>>;  // by name

  void OnPostLoadData(bool fromRawFiles) override;
  // Null if no indexed row has this group.
  Ptr<const Group> FindGroup(const Text& group) const { return tableByGroup_.find(group); }

 private:
  Dict<Text, Group> tableByGroup_ = empty;
};

}  // namespace KelvoBattleLib
