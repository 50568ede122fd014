#include "KelvoBattleLib/tables/quests/QuestTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(QuestTask, QuestData, QuestChapterData)
TABLES(QuestChapterTable)

template <>
std::unique_ptr<ILoader> loaderOf<QuestTable>() {
  return std::make_unique<CsvFolderLoader<QuestTable>>("QuestDatas");
}

[[noreturn]] static void notBuilt() { throw Error("not built"); }

bool QuestTask::needProgress() const { notBuilt(); }

bool QuestData::checkLevel(int) const { notBuilt(); }
QuestActionType QuestData::GetAction(QuestTaskType) { notBuilt(); }
QuestActionType QuestData::GetPartyAction(QuestTaskType) { notBuilt(); }

Ptr<const QuestData> QuestTable::InitQuest_Main() const { notBuilt(); }
const Dict<int, QuestTable::Quests>& QuestTable::InitQuests_Daily() const { notBuilt(); }
QuestTable::Quests QuestTable::InitQuests_Weekly() const { notBuilt(); }
QuestTable::Quests QuestTable::InitQuests_Scroll() const { notBuilt(); }
List<int> QuestTable::getWeeklyQuests(int) const { notBuilt(); }
QuestTable::Quests QuestTable::getQuestsByChapter(int, QuestCategory) const { notBuilt(); }
bool QuestTable::HasQuestsByChapter(int, QuestCategory) const { notBuilt(); }
Ptr<const QuestData> QuestTable::getNextQuest(int) const { notBuilt(); }
int QuestTable::GetNextAviliableMainQuest(int) const { notBuilt(); }
int QuestTable::getSpecialQuestFirst(int) const { notBuilt(); }

List<Ptr<const QuestChapterData>> QuestChapterTable::getChaptersByField(const Text&) const { notBuilt(); }

}  // namespace KelvoBattleLib
