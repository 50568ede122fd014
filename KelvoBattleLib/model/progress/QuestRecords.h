#pragma once
#include "KelvoBattleLib/model/Schemas.h"

namespace KelvoBattleLib {

// One quest task that the character works on.
struct QuestInfo : Record {
  static constexpr int customTaskQuestId = 99999999;  // a quest that the client makes of a battle area's tasks

  int questId = 0;
  int taskIdx = 0;
  int cur = 0;
  FIELDS(questId, taskIdx, cur)
};

struct QuestTotalInfo : Record {
  List<Ref<QuestInfo>> quests = empty;
  Set<int> completeds = empty;  // daily quests finished in this period
  FIELDS(quests, completeds)

  int mainQuestId() const;  // the furthest one; 0 without a main quest
  Ref<QuestInfo> mainQuest() const;
};

// Scrolls of the quest subId; -1 marks a daily quest as finished.
struct QuestScrollSchema : TeamCombinedElementSchemaBase {
  TYPE_CODE(356)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
  int num = 0;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), num)
};

struct ScrollQuestInfo : Record {
  uint64_t teamId = 0;
  List<Ref<QuestScrollSchema>> list = empty;
  FIELDS(list)
};

struct WeeklyQuestInfo : Record {
  int week = 0;
  int totalCompleted = 0;
  List<int> presentReceived;
  List<int> received;
  List<int> completed;
  FIELDS(week, totalCompleted, presentReceived, received, completed)
};

}  // namespace KelvoBattleLib
