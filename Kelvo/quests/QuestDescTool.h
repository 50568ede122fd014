#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/math/Colour.h"

// Names and descriptions of quests and their tasks.
namespace Kelvo::QuestDescTool {

// These two say so when it takes a party.
Text BuildTitle(const QuestData& quest);
Text BuildTitle(int questId);
Text BuildTask(const QuestData& quest, int taskIdx);

Text BuildTaskTitle(const QuestInfo& quest);  // its last task has the same title in all quests
Text BuildTaskTitle(const QuestData& quest, int taskIdx);

// Absent for a task that has none.
Text BuildTaskSuccessMsg(const QuestInfo& quest);
Text BuildTaskFailMsg(const QuestInfo& quest);
Text BuildTaskFailMsg(int questId, int taskIdx);
Text BuildTaskOperateMsg(const QuestInfo& quest);  // while the hero works on it
Text BuildTaskOperateMsg(int questId, int taskIdx);

Text BuildCategory(const QuestData& quest);
Text BuildCategory(QuestCategory category);
Text BuildChapter(int chapter);
Colour getColor(QuestCategory category);

}  // namespace Kelvo::QuestDescTool
