#include "Kelvo/quests/QuestDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo::QuestDescTool {

static Text nameOf(int questId) { return LocalStringMgr::getString("questnames", std::to_string(questId)); }

static bool takesParty(const QuestTask& task) {
  return task.type == QuestTaskType::HuntMonsterParty || task.type == QuestTaskType::HuntMonsterItemParty;
}

Text BuildTitle(const QuestData& quest) {
  bool party = quest.tasks.any([](auto& task) { return takesParty(*task); });
  return (party ? LocalStringMgr::getString("quests", "partytask") : Text("")) + nameOf(quest.id).str();
}

Text BuildTitle(int questId) {
  auto quest = Data::row<QuestTable>(questId);
  return quest ? BuildTitle(*quest) : nameOf(questId);
}

Text BuildTaskOperateMsg(int questId, int taskIdx) {
  return LocalStringMgr::getString("questnames", format("{0}-{1}.operate", questId, taskIdx), true);
}

Text BuildTaskFailMsg(int questId, int taskIdx) {
  return LocalStringMgr::getString("questnames", format("{0}-{1}.fail", questId, taskIdx), true);
}

Text BuildTaskTitle(const QuestInfo& quest) {
  return LocalStringMgr::getString("questnames", format("{0}-{1}", quest.questId, quest.taskIdx));
}
Text BuildCategory(QuestCategory category) { return LocalStringMgr::getString("questcategories", toText(category)); }
Text BuildChapter(int chapter) { return LocalStringMgr::getString("chapternames", std::to_string(chapter)); }

}  // namespace Kelvo::QuestDescTool
