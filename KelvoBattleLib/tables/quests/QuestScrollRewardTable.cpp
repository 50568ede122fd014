/*
 * Generates through macros the shared code for the quest scroll records and their table.
 */
#include "KelvoBattleLib/tables/quests/QuestScrollRewardTable.h"

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/TableLoader.h"

namespace KelvoBattleLib {

RECORDS(QuestScrollRewardItem, QuestScrollRewardData, QuestScrollProb)
TABLES(QuestScrollRewardTable)

}  // namespace KelvoBattleLib
