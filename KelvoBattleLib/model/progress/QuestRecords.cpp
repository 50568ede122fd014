#include "KelvoBattleLib/model/progress/QuestRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(QuestInfo, QuestTotalInfo, QuestScrollSchema, ScrollQuestInfo, WeeklyQuestInfo)

}  // namespace KelvoBattleLib
