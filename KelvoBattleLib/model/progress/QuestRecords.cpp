#include "KelvoBattleLib/model/progress/QuestRecords.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(QuestInfo, QuestTotalInfo, QuestScrollSchema, ScrollQuestInfo, WeeklyQuestInfo)

int QuestTotalInfo::mainQuestId() const {
  int furthest = 0;
  for (auto& quest : quests) {
    auto row = Data::row<QuestTable>(quest->questId);
    if (row && row->category == QuestCategory::Main) furthest = std::max(furthest, quest->questId);
  }
  return furthest;
}

Ref<QuestInfo> QuestTotalInfo::mainQuest() const {
  int id = mainQuestId();
  return id ? quests.getIf([&](auto& quest) { return quest->questId == id; }) : nullptr;
}

}  // namespace KelvoBattleLib
