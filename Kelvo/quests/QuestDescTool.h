#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/math/Colour.h"

// Names and descriptions of quests and their tasks.
namespace Kelvo::QuestDescTool {

// These two mark quests and tasks that require a party.
Text BuildTitle(const QuestData& quest);
Text BuildTitle(int questId);
Text BuildTask(const QuestData& quest, int taskIdx);

Text BuildTaskTitle(const QuestInfo& quest);  // the final reward task has the same title in all quests
Text BuildTaskTitle(const QuestData& quest, int taskIdx);

// These return an absent text if the task has no such message.
Text BuildTaskSuccessMsg(const QuestInfo& quest);
Text BuildTaskFailMsg(const QuestInfo& quest);
Text BuildTaskFailMsg(int questId, int taskIdx);
Text BuildTaskOperateMsg(const QuestInfo& quest);  // shown while the hero performs the task
Text BuildTaskOperateMsg(int questId, int taskIdx);

Text BuildCategory(const QuestData& quest);
Text BuildCategory(QuestCategory category);
Text BuildChapter(int chapter);
Colour getColor(QuestCategory category);

}  // namespace Kelvo::QuestDescTool
