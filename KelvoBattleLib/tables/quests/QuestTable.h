/*
 * Describes quests, their tasks and chapters, and the tables that hold them. A quest is one line
 * of text with its tasks on the lines below, and it names its predecessor in preQuest. The table
 * turns these references around, so that callers start from the first quests of a category and
 * move on with getNextQuest. GetAction and GetPartyAction translate a task into what the player
 * has to do.
 */
#pragma once
#include "KelvoBattleLib/tables/AssetPath.h"
#include "KelvoBattleLib/tables/DataTable.h"
#include "KelvoBattleLib/tables/quests/QuestCategory.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

// GetAction casts the values from CharacterLevelUp to ShowDownSingle straight to QuestActionType,
// so a member added in that range needs the same place in both enumerations.
ENUM(QuestTaskType, None, Reward, StartFromNpc, VisitNpc, MoveToPos, HuntMonster, HuntMonsterItem, StrengthenItem,
     GoToDungeon, ClearDungeon, Dialog, Operate, Resource, Follow, ClearArea, CharacterLevelUp = 100, EquipLevelUp,
     EquipStrengthen, EquipPromote, BuyCostume, CollectItem, CraftItem, GeneralDungeon, ExpDungeon, InfTowerDungeon,
     DailyDungeon, DatingDungeon, ArenaWin, Arena, GuildBattleWin, GuildBattle, SkillLevelUp, JobLevelUp, ChaosDungeon,
     ShowDownSingle, ItemIdentify, BossDungeon, HuntMonsterParty, HuntMonsterItemParty, WarpToField = 200,
     RegisterLicense);

// The action that a task requires from the player.
ENUM(QuestActionType, None, StartQuest, ReceiveReward, VisitNpc, HuntMonster, GoToDungeon, ClearDungeon, Dialog,
     Resource, Fishing, Follow, ClearArea, HuntMonsterParty, HuntMonsterItemParty, CharacterLevelUp = 100, EquipLevelUp,
     EquipStrengthen, EquipPromote, BuyCostume, CollectItem, CraftItem, GeneralDungeon, ExpDungeon, InfTowerDungeon,
     DailyDungeon, DatingDungeon, ArenaWin, Arena, GuildBattleWin, GuildBattle, SkillLevelUp, JobLevelUp, ChaosDungeon,
     ShowDownSingle, BossDungeon, PetLevelUp, PetStrengthen, RegisterLicense, MasteryLevelUp, ItemIdentify,
     VehicleLevelUp);

struct QuestTask : Record {
  QuestTaskType type{};
  List<RaceType> raceTypes;  // monsters that count for the task
  TexturePath icon;
  // An empty cell keeps this default, as it does for the probability.
  int reqValue = 1;
  Text fieldId, npcId, dlg, dungeonId;
  float probability = 1;
  List<Text> extraNpcs;
  Text resourceId;
  List<Vector3> path;
  Text failtoast;
  // A line without a type is a null record and adds no task, even if other cells are filled.
  bool isNull() const { return type == QuestTaskType::None; }
  // The columns skip six cells so that a task starts behind the cells of its quest. Together with
  // the leading empty cell or 0, this puts the type in the eighth cell.
  FIELDS(type, raceTypes, icon, reqValue, fieldId, npcId, dlg, dungeonId, probability, extraNpcs, resourceId, path,
         failtoast)
  COLUMNS(unused<6>(), type, raceTypes, icon, reqValue, fieldId, npcId, dlg, dungeonId, probability, extraNpcs,
          resourceId, path, failtoast)

  bool needProgress() const;  // whether a count is displayed
};

struct QuestData : CSVTableDataMultiLine {
  int id = 0;
  // Quests with an empty category cell are special quests.
  QuestCategory category = QuestCategory::Special;
  int chapter = 0;
  Text tag;
  List<Text> reward;
  int preQuest = 0;                // the previous quest; 0 if there is none
  int levelMin = 0, levelMax = 0;  // both 0 for all levels
  // The index of a task is its position among the valid lines; getTask gives null outside that
  // range.
  List<Ref<const QuestTask>> tasks = empty;
  FIELDS(id, category, chapter, tag, reward, preQuest, levelMin, levelMax, tasks)

  Ptr<const QuestTask> getTask(int taskIdx) const { return tasks.get(taskIdx).get(); }
  bool checkLevel(int level) const;
  static QuestActionType GetAction(QuestTaskType type);
  static QuestActionType GetPartyAction(QuestTaskType type);
};

class QuestTable : public DataTable<QuestData> {
 public:
  using Quests = List<Ptr<const QuestData>>;

  void sync(ISynchronizer& s) override;
  // Must run after the rows are read and before the lookups by category, follower or special
  // chapter, which depend on what it builds.
  void OnPostLoadData(bool fromRawFiles) override;

  // If several main quests have no predecessor, this is the last one in the table.
  Ptr<const QuestData> InitQuest_Main() const;        // the first main quest
  // Needs the level, parameter and unlock tables and throws while the levels can't be read. Later
  // calls return the same dictionary.
  const Dict<int, Quests>& InitQuests_Daily() const;  // by character level
  // Does the work for InitQuests_Daily without keeping the result, and leaves out chapters under
  // development.
  Dict<int, Quests> BuildDailyQuest(const List<int>& initQuestsDaily) const;
  Quests InitQuests_Weekly() const;
  Quests InitQuests_Scroll() const;
  List<int> getWeeklyQuests(int level) const;
  Quests getQuestsByChapter(int chapter, QuestCategory category) const;
  bool HasQuestsByChapter(int chapter, QuestCategory category) const;
  // Null if no quest follows.
  Ptr<const QuestData> getNextQuest(int questId) const;
  int GetNextAviliableMainQuest(int questId) const;  // the lowest id from questId; the highest int if there is none
  int getSpecialQuestFirst(int chapter) const;       // 0 if there is none

 private:
  void addToLines(const QuestData& quest);
  Quests rowsOf(const List<int>& ids) const;

  // Holds ids of quests without a predecessor, as do the three lists below.
  int initQuest_Main_ = 0;
  List<int> initQuests_Daily_ = empty, initQuests_Weekly_ = empty, initQuests_Scroll_ = empty;
  // Maps a quest to the one quest that follows it.
  Dict<int, int> nextQuestTable_ = empty;
  Dict<int, List<int>> sortedSpecialQuests_ = empty;  // ids in ascending order, by chapter

  // Created on first use, since the maximum level is in tables that are loaded later.
  mutable std::once_flag dailyBuilt_;
  // Filled from a const method, hence mutable, and guarded by the flag above. A once_flag can't be
  // copied or moved, so the table can't be either.
  mutable Dict<int, Quests> daily_;
};

struct QuestChapterData : CSVTableData {
  // Ids above 50000 mark the chapters of NPC quests; 50000 itself is an ordinary one.
  int id = 0;
  Text fieldId;
  Text reward;
  FIELDS(id, fieldId, reward)

  bool IsNpcQuestChapter() const { return id > 50000; }
};
struct QuestChapterTable : DataTable<QuestChapterData> {
  // Returns the chapters in table order, or an empty list if the field has none.
  List<Ptr<const QuestChapterData>> getChaptersByField(const Text& fieldId) const;
};

}  // namespace KelvoBattleLib
