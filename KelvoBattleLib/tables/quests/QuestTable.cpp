/*
 * Loads quests and chapters and answers which quests come first, come next or suit a level. After
 * the rows are read, OnPostLoadData turns them into lists of first quests and a map from a quest
 * to its follower; a binary table brings these along through sync. The lookups then go from stored
 * ids to rows, or scan the whole table. Daily quests also depend on the level, parameter and
 * unlock tables, so these must be loaded before the first call of InitQuests_Daily.
 */
#include "KelvoBattleLib/tables/quests/QuestTable.h"

#include <limits>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/content/ContentsUnlockTable.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/TableLoader.h"
#include "KelvoBattleLib/tables/units/LevelTable.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

RECORDS(QuestTask, QuestChapterData)
TABLES(QuestChapterTable)

template <>
std::unique_ptr<ILoader> loaderOf<QuestTable>() {
  // Quests are spread over the files of a folder, so this table has its own loader.
  return std::make_unique<CsvFolderLoader<QuestTable>>("QuestDatas");
}

// --- tasks

bool QuestTask::needProgress() const {
  using enum QuestTaskType;
  switch (type) {
    case HuntMonster:
    case HuntMonsterItem:
    case Resource:
    case CollectItem:
    case HuntMonsterParty:
    case HuntMonsterItemParty:
      return true;
    default:
      return false;
  }
}

QuestActionType QuestData::GetAction(QuestTaskType type) {
  using Task = QuestTaskType;
  using enum QuestActionType;
  // These values are the same in both enumerations.
  if (Task::CharacterLevelUp <= type && type <= Task::ShowDownSingle) return QuestActionType(type);
  switch (type) {
    case Task::Reward:
      return ReceiveReward;
    case Task::StartFromNpc:
      return StartQuest;
    case Task::VisitNpc:
    case Task::MoveToPos:
    case Task::Operate:
    case Task::WarpToField:
      return VisitNpc;
    case Task::HuntMonster:
    case Task::HuntMonsterItem:
    // A party hunt is an ordinary hunt here; GetPartyAction tells the difference.
    case Task::HuntMonsterParty:
    case Task::HuntMonsterItemParty:
      return HuntMonster;
    case Task::GoToDungeon:
      return GoToDungeon;
    case Task::ClearDungeon:
      return ClearDungeon;
    case Task::Dialog:
      return Dialog;
    case Task::Resource:
      return Resource;
    case Task::Follow:
      return Follow;
    case Task::ClearArea:
      return ClearArea;
    case Task::ItemIdentify:
      return ItemIdentify;
    case Task::BossDungeon:
      return BossDungeon;
    case Task::RegisterLicense:
      return RegisterLicense;
    // Tasks without an action of their own end here, such as StrengthenItem.
    default:
      return None;
  }
}

// Gives a second action beside that of GetAction: HuntMonsterParty is HuntMonster there and
// HuntMonsterParty here.
QuestActionType QuestData::GetPartyAction(QuestTaskType type) {
  bool ofParty = type == QuestTaskType::HuntMonsterParty || type == QuestTaskType::HuntMonsterItemParty;
  return ofParty ? QuestActionType::HuntMonsterParty : QuestActionType::None;
}

// --- quests

void QuestData::sync(ISynchronizer& s) {
  // Just the column form differs from the field list: both level bounds share one cell, and the
  // tasks are on lines of their own.
  if (s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  // The cell "10;20" gives 10 and 20, and a single "15" gives 15 for both.
  Tuple2 levels{levelMin, levelMax};
  auto tasksBelow = lines(tasks);
  s.all("id, category, chapter, tag, reward, preQuest, levels, tasks", id, category, chapter, tag, reward, preQuest,
        levels, tasksBelow);
  // The cell was read into the local pair, so the bounds must be copied back. When writing, this
  // changes nothing.
  levelMin = levels.x;
  levelMax = levels.y;
}

bool QuestData::checkLevel(int level) const {
  // Without the first test, 0;0 would admit level 0 alone. A single 0 is an ordinary bound: 0;5
  // ends at level 5. Both bounds are inclusive.
  return (levelMin == 0 && levelMax == 0) || (levelMin <= level && level <= levelMax);
}

void QuestTable::sync(ISynchronizer& s) {
  s.checkVersion(1);
  DataTable::sync(s);
  // The links are stored behind the rows, so a binary table doesn't have to build them again. The
  // order is part of the format.
  s.all("initQuest_Main, initQuests_Daily, initQuests_Weekly, initQuests_Scroll, nextQuestTable", initQuest_Main_,
        initQuests_Daily_, initQuests_Weekly_, initQuests_Scroll_, nextQuestTable_);
}

void QuestTable::OnPostLoadData(bool fromRawFiles) {
  DataTable::OnPostLoadData(fromRawFiles);
  // This index isn't stored by sync, so it is rebuilt for both kinds of source.
  sortedSpecialQuests_ = empty;
  if (fromRawFiles) {  // otherwise they are read from the binary table
    // Clearing first lets the method run again; otherwise the old links would be reported as
    // duplicates and the lists would hold their ids twice.
    initQuest_Main_ = 0;
    initQuests_Daily_ = initQuests_Weekly_ = initQuests_Scroll_ = empty;
    nextQuestTable_ = empty;
  }
  for (auto [id, quest] : GetAll()) {
    if (fromRawFiles) addToLines(*quest);
    // Special quests are indexed even if they follow another quest.
    if (quest->category == QuestCategory::Special) sortedSpecialQuests_.getOrAdd(quest->chapter).addSorted(id);
  }
}

// Links a quest to the previous one, or registers it as the first quest of its category.
void QuestTable::addToLines(const QuestData& quest) {
  if (quest.preQuest != 0) {
    // A quest can have one follower. If 100 and 101 both name 105, the first one read is linked
    // and the other is logged and left out.
    if (nextQuestTable_.has(quest.preQuest))
      return Logger::error(format("preQuest is duplicated, this is not supported (preQuest:{0}", quest.preQuest));
    // The missing task is just reported; the quest is linked all the same.
    if (!quest.getTask(0)) Logger::error(format("no task in quest {0}", quest.id));
    nextQuestTable_.add(quest.preQuest, quest.id);
    return;
  }
  switch (quest.category) {
    case QuestCategory::Main:
      // The last main quest without a predecessor wins: after 110 and then 105, it is 105. The
      // lists below keep all their quests in table order.
      initQuest_Main_ = quest.id;
      break;
    case QuestCategory::Daily:
      initQuests_Daily_.add(quest.id);
      break;
    case QuestCategory::Weekly:
      initQuests_Weekly_.add(quest.id);
      break;
    case QuestCategory::Scroll:
      initQuests_Scroll_.add(quest.id);
      break;
    // Other categories have no list of first quests; special ones are found by chapter.
    default:
      break;
  }
}

QuestTable::Quests QuestTable::rowsOf(const List<int>& ids) const {
  // Ids without a row are skipped, so the result can be shorter than the list.
  Quests rows = empty;
  for (int id : ids)
    if (auto row = Get(id)) rows.add(row);
  return rows;
}

Ptr<const QuestData> QuestTable::InitQuest_Main() const { return Get(initQuest_Main_); }
QuestTable::Quests QuestTable::InitQuests_Weekly() const { return rowsOf(initQuests_Weekly_); }
QuestTable::Quests QuestTable::InitQuests_Scroll() const { return rowsOf(initQuests_Scroll_); }
const Dict<int, QuestTable::Quests>& QuestTable::InitQuests_Daily() const {
  // If building throws, for example because a table isn't loaded yet, the flag stays unset and the
  // next call tries again. Threads that arrive meanwhile wait for the result.
  std::call_once(dailyBuilt_, [this] { daily_ = BuildDailyQuest(initQuests_Daily_); });
  return daily_;
}

static bool isUnderDevelopment(int chapter) {
  auto unlock = Data::row<ContentsUnlockTable>(ContentTypeUtil::GetContentTypeByQuestChapter(chapter));
  // A chapter without an unlock row counts as finished. One matching parameter is enough to hide
  // it.
  return unlock && unlock->param.any([](auto& param) { return param->type == UnlockParamType::UnderDevelop; });
}

Dict<int, QuestTable::Quests> QuestTable::BuildDailyQuest(const List<int>& initQuestsDaily) const {
  auto quests = rowsOf(initQuestsDaily);
  quests.removeIf([](auto& quest) { return isUnderDevelopment(quest->chapter); });
  int maxLevel = Data::table<LevelTable>()->GetMaxLevel(Data::table<GameParameters>()->monsterExpTableId);
  Dict<int, Quests> byLevel = empty;
  for (int level = 1; level <= maxLevel; ++level) {
    // A level without quests still gets an empty entry, so the keys run from 1 to the maximum
    // without gaps.
    auto& offered = byLevel.add(level, empty);
    for (auto& quest : quests)
      if (quest->checkLevel(level)) offered.add(quest);
  }
  return byLevel;
}

List<int> QuestTable::getWeeklyQuests(int level) const {
  List<int> ids = empty;
  for (auto& quest : InitQuests_Weekly())
    if (quest->checkLevel(level)) ids.add(quest->id);
  return ids;
}

// Scans all rows, so it also finds quests that aren't the first of their line.
QuestTable::Quests QuestTable::getQuestsByChapter(int chapter, QuestCategory category) const {
  Quests quests = empty;
  for (auto [id, quest] : GetAll())
    if (quest->chapter == chapter && quest->category == category) quests.add(quest.get());
  return quests;
}

bool QuestTable::HasQuestsByChapter(int chapter, QuestCategory category) const {
  return !getQuestsByChapter(chapter, category).isEmpty();
}

Ptr<const QuestData> QuestTable::getNextQuest(int questId) const {
  auto* next = nextQuestTable_.find(questId);
  return next ? Get(*next) : nullptr;
}

int QuestTable::GetNextAviliableMainQuest(int questId) const {
  // Rows needn't be in order of their ids, so the scan can't stop at the first match. The quest
  // questId itself counts, and links between quests are ignored.
  int first = std::numeric_limits<int>::max();
  for (auto [id, quest] : GetAll())
    if (quest->category == QuestCategory::Main && id >= questId) first = std::min(first, id);
  return first;
}

// The list is sorted, so its first id is the lowest. An unknown chapter gives an empty list, whose
// missing first element reads as 0.
int QuestTable::getSpecialQuestFirst(int chapter) const { return sortedSpecialQuests_.get(chapter).get(0); }

// --- chapters

List<Ptr<const QuestChapterData>> QuestChapterTable::getChaptersByField(const Text& fieldId) const {
  // The field id must match exactly, including its case.
  List<Ptr<const QuestChapterData>> chapters = empty;
  for (auto [id, chapter] : GetAll())
    if (chapter->fieldId == fieldId) chapters.add(chapter.get());
  return chapters;
}

}  // namespace KelvoBattleLib
