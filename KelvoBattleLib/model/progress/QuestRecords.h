#pragma once
#include <array>

#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/quests/QuestCategory.h"

namespace KelvoBattleLib {

struct QuestData;
struct QuestTask;

// Quest task that the character works on.
struct QuestInfo : Record {
  static constexpr int customTaskQuestId = 99999999;  // a quest that the client makes of a battle area's tasks

  int questId = 0;
  int taskIdx = 0;
  int cur = 0;
  FIELDS(questId, taskIdx, cur)

  QuestInfo() = default;
  QuestInfo(int quest, int task, int count) : questId(quest), taskIdx(task), cur(count) {}
  explicit QuestInfo(Ref<const QuestData> quest);
  QuestInfo(const QuestInfo& quest, int task);  // another task of the same quest

  Ptr<const QuestData> data() const;  // none for a quest that the design data lacks
  Ptr<const QuestTask> task() const;  // none behind the last one
  QuestCategory category() const;     // NotUse without a row
  bool completed() const;             // also when there is no task
  void setPreCompletedQuest();        // as if everything were done
  static int compare(const QuestInfo& l, const QuestInfo& r);

 private:
  Ref<const QuestData> made_;  // the row of a quest that no table has
};

// Quests at work, as the server stores them. A slot without a quest holds 0.
struct QuestSchema : TeamComponentSchemaBase {
  TYPE_CODE(360)
  using TeamComponentSchemaBase::TeamComponentSchemaBase;
  struct DailyQuest {
    int id = 0;
    int task = 0;
    int progress = 0;
    uint32_t expired = 0;
  };

  int mainQuestId = 0;
  int mainQuestTask = 0;
  int mainQuestCur = 0;
  std::array<DailyQuest, 3> daily;
  FIELDS(base<TeamComponentSchemaBase>(this), mainQuestId, mainQuestTask, mainQuestCur,
         named("dailyQuestId0", daily[0].id), named("dailyQuestTask0", daily[0].task),
         named("dailyQuestProgress0", daily[0].progress), named("dailyQuestExpired0", daily[0].expired),
         named("dailyQuestId1", daily[1].id), named("dailyQuestTask1", daily[1].task),
         named("dailyQuestProgress1", daily[1].progress), named("dailyQuestExpired1", daily[1].expired),
         named("dailyQuestId2", daily[2].id), named("dailyQuestTask2", daily[2].task),
         named("dailyQuestProgress2", daily[2].progress), named("dailyQuestExpired2", daily[2].expired))

  void Clear() { *this = QuestSchema(teamId); }
};

// Scrolls of the quest subId; -1 marks a daily quest as finished.
struct QuestScrollSchema : TeamCombinedElementSchemaBase {
  TYPE_CODE(356)
  using TeamCombinedElementSchemaBase::TeamCombinedElementSchemaBase;
  int num = 0;
  FIELDS(base<TeamCombinedElementSchemaBase>(this), num)

  void SetCompletedDailyQuest() { num = -1; }
  bool IsCompletedDailyQuest() const { return num == -1; }
};

struct QuestTotalInfo : Record {
  List<Ref<QuestInfo>> quests = empty;
  Set<int> completeds = empty;  // daily quests finished in this period
  FIELDS(quests, completeds)

  QuestTotalInfo() = default;
  QuestTotalInfo(const QuestSchema& schema, const List<Ref<QuestScrollSchema>>& scrolls);
  void initQuest();  // as a new character begins

  void AddQuest(int questId, int task, int cur);  // nothing for a quest without a row
  void AddCompleted(int questId) { completeds.add(questId); }
  void setQuestList(List<Ref<QuestInfo>> list);
  void setQuest(const Ref<QuestInfo>& info);  // its count, or the whole entry when the task is new
  Ref<QuestInfo> removeQuest(int questId);

  int mainQuestId() const;  // the furthest one; 0 without a main quest
  Ref<QuestInfo> mainQuest() const;
  int getSpecialQuestId(int chapterId) const;  // the same for the special quests of a chapter
  Ref<QuestInfo> findQuest(int id) const;
  Ref<QuestInfo> findQuest(int id, int taskIdx) const;
  bool HasDailyQuest() const { return countDailyQuests() > 0; }
  bool HasSpecialQuest() const;
  int countDailyQuests() const;
  bool HasCleared(const QuestData& quest) const;
  bool IsSpecialQuestAble(const QuestData& quest) const;  // one at a time in each chapter
};

// The scrolls that the character holds.
struct ScrollQuestInfo : Record {
  uint64_t teamId = 0;
  List<Ref<QuestScrollSchema>> list = empty;
  FIELDS(list)

  ScrollQuestInfo() = default;
  ScrollQuestInfo(uint64_t team, const List<Ref<QuestScrollSchema>>& scrolls);
  void Add(int type, int num);
  void Reduce(int type, int num);
  int GetCount(int type) const;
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
