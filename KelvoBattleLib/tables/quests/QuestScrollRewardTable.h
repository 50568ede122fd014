#pragma once
#include "KelvoBattleLib/tables/DataTable.h"

namespace KelvoBattleLib {

struct QuestScrollRewardItem : Record {
  int min = 1, max = 1;
  float prob = 0;
  FIELDS(min, max, prob)
};
// The quest scrolls that come with a reward.
struct QuestScrollRewardData : CSVTableDataMultiLine {
  Text id;
  List<Ref<QuestScrollRewardItem>> items = empty;
  FIELDS(id, items)
};
struct QuestScrollRewardTable : DataTable<QuestScrollRewardData> {};

}  // namespace KelvoBattleLib
