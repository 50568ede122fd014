/*
 * Lists the showdown messages with the records they carry, and builds the queue ID for test
 * battles.
 */
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"

#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/model/progress/RankingRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

// These two are listed as records because they travel inside ShowDownSingle_StateNotify, as its
// param and the members of that param.
RECORDS(ShowDownSingleBattleParam, ShowDownSingleBattleParam::Member)
MESSAGES(showDownMessages, ShowDownSingle_GetInfo, ShowDownSingle_GetInfo::Result, ShowDownSingle_Enqueue,
         ShowDownSingle_Enqueue::Result, ShowDownSingle_Dequeue, ShowDownSingle_Dequeue::Result,
         ShowDownSingle_TestBattle, ShowDownSingle_TestBattle::Result, ShowDownSingle_ClaimReward,
         ShowDownSingle_ClaimReward::Result, ShowDownSingle_StateNotify, ShowDownSingle_StormDamage,
         ShowDownSingle_Result, ShowDownSingleSeasonStateNotify, ShowDownSingleStateNotify, GetShowDownSingleRanking,
         GetShowDownSingleRanking::Result)

std::string ShowDownSingle_TestBattle::makeQueueId(std::string_view fieldId, int difficulty) {
  // The field "cave" with difficulty 2 gives "bossdungeon.queue.cave.2".
  // GuildPvP_TestBattle::makeQueueId gives the same ID for these arguments, so the ID alone
  // doesn't tell the two kinds of battle apart.
  return format("bossdungeon.queue.{0}.{1}", fieldId, difficulty);
}

}  // namespace KelvoBattleLib
