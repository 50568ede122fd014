#pragma once
#include <array>

#include "KelvoBattleLib/model/Schemas.h"
#include "KelvoBattleLib/tables/quests/QuestCategory.h"

namespace KelvoBattleLib {

struct QuestData;
struct QuestTask;

// The quest task that a character is working on.
struct QuestInfo : Record {
  static constexpr int customTaskQuestId = 99999999;  // a quest that the client creates from the tasks of a battle area

  int questId = 0;
  int taskIdx = 0;
  int cur = 0;
  FIELDS(questId, taskIdx, cur)

  QuestInfo() = default;
  QuestInfo(int quest, int task, int count) : questId(quest), taskIdx(task), cur(count) {}
  explicit QuestInfo(Ref<const QuestData> quest);
  QuestInfo(const QuestInfo& quest, int task);  // another task of the same quest

  Ptr<const QuestData> data() const;  // null for an unknown quest
  Ptr<const QuestTask> task() const;  // null after the last task
  QuestCategory category() const;     // NotUse for an unknown quest
  bool completed() const;             // also true if there is no task
  void setPreCompletedQuest();        // sets the count to the required value
  static int compare(const QuestInfo& l, const QuestInfo& r);

 private:
  Ref<const QuestData> made_;  // row of a quest that isn't in the table
};

// The active quests, as the server stores them. The id of an empty slot is 0.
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

// The number of scrolls for the quest subId. -1 marks a daily quest as completed.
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
  Set<int> completeds = empty;  // daily quests completed in this period
  FIELDS(quests, completeds)

  QuestTotalInfo() = default;
  QuestTotalInfo(const QuestSchema& schema, const List<Ref<QuestScrollSchema>>& scrolls);
  void initQuest();  // starts the first main quest, as for a new character

  void AddQuest(int questId, int task, int cur);  // ignores unknown quests
  void AddCompleted(int questId) { completeds.add(questId); }
  void setQuestList(List<Ref<QuestInfo>> list);
  void setQuest(const Ref<QuestInfo>& info);  // updates the count, or adds the entry if its task is new
  Ref<QuestInfo> removeQuest(int questId);

  int mainQuestId() const;  // the highest id; 0 if there is no main quest
  Ref<QuestInfo> mainQuest() const;
  int getSpecialQuestId(int chapterId) const;  // the same for the special quests of a chapter
  Ref<QuestInfo> findQuest(int id) const;
  Ref<QuestInfo> findQuest(int id, int taskIdx) const;
  bool HasDailyQuest() const { return countDailyQuests() > 0; }
  bool HasSpecialQuest() const;
  int countDailyQuests() const;
  bool HasCleared(const QuestData& quest) const;
  bool IsSpecialQuestAble(const QuestData& quest) const;  // only one per chapter can be active
};

// The quest scrolls that the character owns.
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
