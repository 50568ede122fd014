/*
 * Puts the arena requests and their nested results into one list, arenaMessages, and includes the
 * record headers, since the message header only forward-declares the types it holds by Ref.
 */
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"

#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(arenaMessages, Arena_GetInfo, Arena_GetInfo::Result, ArenaQueue_Enqueue, ArenaQueue_Enqueue::Result,
         ArenaQueue_Dequeue, ArenaQueue_Dequeue::Result, Arena_EndBattle, Arena_EndBattle::Result, ArenaInfo_History,
         ArenaInfo_History::Result, ArenaInfo_GetTopRanks, ArenaInfo_GetTopRanks::Result, ArenaInfo_ClaimReward,
         ArenaInfo_ClaimReward::Result)

}  // namespace KelvoBattleLib
