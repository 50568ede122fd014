#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace KelvoBattleLib {
struct QuestInfo;
}

namespace Kelvo::QuestDescTool {

Text BuildTitle(const QuestData& quest);  // says so when it takes a party
Text BuildTitle(int questId);
Text BuildTaskOperateMsg(int questId, int taskIdx);  // while the hero works on it; none when there is none
Text BuildTaskFailMsg(int questId, int taskIdx);     // why that can't be done; none when there is none

Text BuildTaskTitle(const QuestInfo& quest);
Text BuildCategory(QuestCategory category);
Text BuildChapter(int chapter);

}  // namespace Kelvo::QuestDescTool
