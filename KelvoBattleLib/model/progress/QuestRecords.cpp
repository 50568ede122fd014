/*
 * Keeps the active quests of a character, the daily quests already completed and the scrolls
 * owned. The stored quest row and the scroll rows are split when loading: scroll rows marked as
 * completed become entries of completeds, the others go to the scroll list. Category and required
 * count aren't stored in a quest entry but looked up through QuestInfo::data() each time. Whether
 * a main or special quest was cleared is derived from the highest active id, so quest ids have to
 * rise in the order of play.
 */
#include "KelvoBattleLib/model/progress/QuestRecords.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(QuestInfo, QuestSchema, QuestScrollSchema, QuestTotalInfo, ScrollQuestInfo, WeeklyQuestInfo)

// --- QuestInfo

QuestInfo::QuestInfo(Ref<const QuestData> quest) : questId(quest->id), made_(std::move(quest)) {}
// The count isn't copied, as it belongs to the old task. The made row is, since a quest outside
// the table couldn't find its tasks otherwise.
QuestInfo::QuestInfo(const QuestInfo& quest, int task) : questId(quest.questId), taskIdx(task), made_(quest.made_) {}

Ptr<const QuestData> QuestInfo::data() const {
  if (questId == 0) return nullptr;
  // The table takes precedence over the made row. That row is used only while its id still
  // matches, because questId can be changed after construction.
  if (auto row = Data::row<QuestTable>(questId)) return row;
  return made_ && made_->id == questId ? made_.get() : nullptr;
}

Ptr<const QuestTask> QuestInfo::task() const {
  auto quest = data();
  return quest ? quest->getTask(taskIdx) : nullptr;
}

QuestCategory QuestInfo::category() const {
  auto quest = data();
  return quest ? quest->category : QuestCategory::NotUse;
}

bool QuestInfo::completed() const {
  auto current = task();
  // A count above the required value is completed too.
  return !current || cur >= current->reqValue;
}

void QuestInfo::setPreCompletedQuest() {
  if (auto current = task()) cur = current->reqValue;
}

// Orders by category, then by id. The task isn't part of the key, so two tasks of one quest
// compare as equal.
int QuestInfo::compare(const QuestInfo& l, const QuestInfo& r) {
  auto key = [](const QuestInfo& quest) { return std::pair(quest.category(), quest.questId); };
  auto order = key(l) <=> key(r);
  return order < 0 ? -1 : order > 0;
}

// --- QuestTotalInfo

QuestTotalInfo::QuestTotalInfo(const QuestSchema& schema, const List<Ref<QuestScrollSchema>>& scrolls) {
  for (auto& scroll : scrolls)
    if (scroll->IsCompletedDailyQuest()) AddCompleted(scroll->subId);
  AddQuest(schema.mainQuestId, schema.mainQuestTask, schema.mainQuestCur);
  for (auto& slot : schema.daily) AddQuest(slot.id, slot.task, slot.progress);
}

void QuestTotalInfo::initQuest() {
  // Emptied first, so the list stays empty if there is no table or no first main quest.
  quests = empty;
  auto table = Data::table<QuestTable>();
  if (auto first = table ? table->InitQuest_Main() : nullptr) AddQuest(first->id, 0, 0);
}

void QuestTotalInfo::AddQuest(int questId, int task, int cur) {
  // Id 0 is an empty slot. Unlike setQuest(), this drops quests without a row.
  if (questId != 0 && Data::row<QuestTable>(questId)) quests.add(make<QuestInfo>(questId, task, cur));
}

void QuestTotalInfo::setQuestList(List<Ref<QuestInfo>> list) {
  quests = std::move(list);
  // The sort must be stable: entries for several tasks of one quest compare as equal and would
  // otherwise change places, and findQuest(id) returns the first of them.
  std::stable_sort(quests.begin(), quests.end(), [](auto& l, auto& r) { return QuestInfo::compare(*l, *r) < 0; });
}

void QuestTotalInfo::setQuest(const Ref<QuestInfo>& info) {
  bool isNew = true;
  for (auto& quest : quests) {
    // Quest and task together identify an entry. A new task of a known quest is therefore added
    // beside the old one and doesn't replace it.
    if (quest->questId != info->questId || quest->taskIdx != info->taskIdx) continue;
    quest->cur = info->cur;
    isNew = false;
  }
  if (isNew) quests.add(info);
  setQuestList(std::move(quests));
}

// Removes only the first entry with this id; entries for other tasks of the quest stay. Returns
// null if there was none.
Ref<QuestInfo> QuestTotalInfo::removeQuest(int questId) {
  auto quest = findQuest(questId);
  if (quest) quests.remove(quest);
  return quest;
}

template <class Test>
static int furthest(const List<Ref<QuestInfo>>& quests, Test test) {
  int id = 0;
  for (auto& quest : quests) {
    auto row = quest->data();
    if (row && test(*row)) id = std::max(id, quest->questId);
  }
  return id;
}

int QuestTotalInfo::mainQuestId() const {
  return furthest(quests, [](auto& row) { return row.category == QuestCategory::Main; });
}

Ref<QuestInfo> QuestTotalInfo::mainQuest() const {
  int id = mainQuestId();
  return id ? findQuest(id) : nullptr;
}

int QuestTotalInfo::getSpecialQuestId(int chapterId) const {
  return furthest(quests,
                  [&](auto& row) { return row.category == QuestCategory::Special && row.chapter == chapterId; });
}

Ref<QuestInfo> QuestTotalInfo::findQuest(int id) const {
  return quests.getIf([&](auto& quest) { return quest->questId == id; });
}
Ref<QuestInfo> QuestTotalInfo::findQuest(int id, int taskIdx) const {
  return quests.getIf([&](auto& quest) { return quest->questId == id && quest->taskIdx == taskIdx; });
}

bool QuestTotalInfo::HasSpecialQuest() const {
  return quests.any([](auto& quest) { return quest->category() == QuestCategory::Special; });
}
int QuestTotalInfo::countDailyQuests() const {
  return quests.count([](auto& quest) { return quest->category() == QuestCategory::Daily; });
}

// Main and special quests count as cleared if a later one is active: with 1020 active, 1015 is
// cleared and 1020 isn't. With none active the highest id is 0, so nothing is cleared. Daily
// quests have no such order and are looked up in completeds.
bool QuestTotalInfo::HasCleared(const QuestData& quest) const {
  switch (quest.category) {
    case QuestCategory::Main:
      return quest.id < mainQuestId();
    case QuestCategory::Daily:
      return completeds.has(quest.id);
    case QuestCategory::Special:
      return quest.id < getSpecialQuestId(quest.chapter);
    default:
      return false;
  }
}

bool QuestTotalInfo::IsSpecialQuestAble(const QuestData& quest) const {
  return quest.category == QuestCategory::Special && getSpecialQuestId(quest.chapter) == 0;
}

// --- scrolls

ScrollQuestInfo::ScrollQuestInfo(uint64_t team, const List<Ref<QuestScrollSchema>>& scrolls) : teamId(team) {
  for (auto& scroll : scrolls)
    if (!scroll->IsCompletedDailyQuest()) list.add(scroll);
}

static Ref<QuestScrollSchema> scrollOf(const List<Ref<QuestScrollSchema>>& list, int type) {
  return list.getIf([&](auto& scroll) { return scroll->subId == type; });
}

void ScrollQuestInfo::Add(int type, int num) {
  auto scroll = scrollOf(list, type);
  // The new entry starts at 0, so the addition below serves both cases.
  if (!scroll) scroll = list.add(make<QuestScrollSchema>(teamId, type));
  scroll->num += num;
}

void ScrollQuestInfo::Reduce(int type, int num) {
  auto scroll = scrollOf(list, type);
  if (!scroll) return;
  scroll->num -= num;
  // Used-up entries have to go: 1 scroll reduced by 2 would leave -1, which marks a completed
  // daily quest.
  if (scroll->num < 1) list.remove(scroll);
}

int ScrollQuestInfo::GetCount(int type) const {
  auto scroll = scrollOf(list, type);
  return scroll ? scroll->num : 0;
}

}  // namespace KelvoBattleLib
