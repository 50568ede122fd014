/*
 * Puts the messages about rankings, battle damage and player kills into rankMessages; only
 * Rank_GetInfo has a nested result to list.
 */
#include "KelvoBattleLib/messages/arena/RankMessages.h"

#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(rankMessages, Rank_GetInfo, Rank_GetInfo::Result, DamageRanking, PvpStateNotify, SetPKState)

}  // namespace KelvoBattleLib
