/*
 * Looks up the localized texts for quests, tasks, categories and chapters, and picks the colour of
 * a category. Names and messages of quests share one table, with keys built from the ids: "12" is
 * a quest, "12-0" its first task and "12-0.fail" a message of that task.
 */
#include "Kelvo/quests/QuestDescTool.h"

#include "Kelvo/core/data/LocalStringMgr.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo::QuestDescTool {

static Text nameOf(int questId) { return LocalStringMgr::getString("questnames", std::to_string(questId)); }
static Text nameOf(int questId, int taskIdx) {
  return LocalStringMgr::getString("questnames", format("{0}-{1}", questId, taskIdx));
}
// The last argument makes a missing message come back as an absent text, which callers can test
// for.
static Text messageOf(int questId, int taskIdx, std::string_view kind) {
  return LocalStringMgr::getString("questnames", format("{0}-{1}.{2}", questId, taskIdx, kind), true);
}

static bool takesParty(const QuestTask& task) { return QuestData::GetPartyAction(task.type) != QuestActionType::None; }
static Text forParty(const Text& name) { return LocalStringMgr::getString("quests", "partytask") + name.str(); }

// One task for a party is enough to mark the whole quest.
Text BuildTitle(const QuestData& quest) {
  bool party = quest.tasks.any([](auto& task) { return takesParty(*task); });
  return party ? forParty(nameOf(quest.id)) : nameOf(quest.id);
}
// An id without a row still gets its name, but no party mark, since its tasks are unknown.
Text BuildTitle(int questId) {
  auto quest = Data::row<QuestTable>(questId);
  return quest ? BuildTitle(*quest) : nameOf(questId);
}

// An index without a task gives the plain name.
Text BuildTask(const QuestData& quest, int taskIdx) {
  auto task = quest.getTask(taskIdx);
  auto name = nameOf(quest.id, taskIdx);
  return task && takesParty(*task) ? forParty(name) : name;
}
// The reward task is recognized by its type and not by its position.
Text BuildTaskTitle(const QuestInfo& quest) {
  auto task = quest.task();
  bool isLast = task && task->type == QuestTaskType::Reward;
  return isLast ? LocalStringMgr::getString("quests", "rewardtask") : nameOf(quest.questId, quest.taskIdx);
}
// Uses the task's own name even for a reward task, unlike the version for a QuestInfo.
Text BuildTaskTitle(const QuestData& quest, int taskIdx) { return nameOf(quest.id, taskIdx); }

Text BuildTaskSuccessMsg(const QuestInfo& quest) { return messageOf(quest.questId, quest.taskIdx, "success"); }
Text BuildTaskFailMsg(const QuestInfo& quest) { return BuildTaskFailMsg(quest.questId, quest.taskIdx); }
Text BuildTaskFailMsg(int questId, int taskIdx) { return messageOf(questId, taskIdx, "fail"); }
Text BuildTaskOperateMsg(const QuestInfo& quest) { return BuildTaskOperateMsg(quest.questId, quest.taskIdx); }
Text BuildTaskOperateMsg(int questId, int taskIdx) { return messageOf(questId, taskIdx, "operate"); }

Text BuildCategory(const QuestData& quest) { return BuildCategory(quest.category); }
Text BuildCategory(QuestCategory category) { return LocalStringMgr::getString("questcategories", toText(category)); }
Text BuildChapter(int chapter) { return LocalStringMgr::getString("chapternames", std::to_string(chapter)); }

Colour getColor(QuestCategory category) {
  // Scales channels from 0..255 to 0..1, so 51 becomes 0.2. Dividing by a float matters, as
  // integers would give 0 for all values below 255.
  auto of = [](int red, int green, int blue) { return Colour{red / 255.f, green / 255.f, blue / 255.f}; };
  switch (category) {
    case QuestCategory::Main:
      return of(254, 176, 39);
    case QuestCategory::Daily:
      return of(51, 204, 255);
    case QuestCategory::Weekly:
      return of(39, 197, 57);
    case QuestCategory::Scroll:
      return of(39, 176, 254);
    default:
      return {};
  }
}

}  // namespace Kelvo::QuestDescTool
