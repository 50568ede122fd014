/*
 * Defines rewards made of quest scrolls, with the items on the lines below the reward's id.
 */
#pragma once
#include "KelvoBattleLib/tables/DataTable.h"

namespace KelvoBattleLib {

struct QuestScrollRewardItem : Record {
  // These defaults are for new records. An empty cell gives 0 instead, as the columns say.
  int min = 1, max = 1;
  float prob = 0;
  FIELDS(min, max, prob)
  COLUMNS(orElse(prob, 0), orElse(min, 0), orElse(max, 0))
};
// The quest scrolls that are part of a reward.
struct QuestScrollRewardData : CSVTableDataMultiLine {
  Text id;
  List<Ref<const QuestScrollRewardItem>> items = empty;
  FIELDS(id, items)
  COLUMNS(id, lines(items))
};
struct QuestScrollRewardTable : DataTable<QuestScrollRewardData> {};

struct QuestScrollProb : Record {
  int id = 0;
  float prob = 0;
  FIELDS(id, prob)
};

}  // namespace KelvoBattleLib
