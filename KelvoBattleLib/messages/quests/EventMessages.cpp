#include "KelvoBattleLib/messages/quests/EventMessages.h"

#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

RECORDS(EventDataReward)
MESSAGES(eventMessages, GetEventDataList, GetEventDataList::Result, GetEventDataList::Result_EventData,
         EventData_NewData, EventData_DeleteData, EventDataRewardRequest, EventDataRewardRequest::Result)

}  // namespace KelvoBattleLib
