#pragma once
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo::QuestDescTool {

Text BuildTitle(const QuestData& quest);  // says so when it takes a party
Text BuildTitle(int questId);

}  // namespace Kelvo::QuestDescTool
