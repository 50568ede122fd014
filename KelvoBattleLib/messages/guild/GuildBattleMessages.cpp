/*
 * Lists the guild battle types for the RECORDS and MESSAGES macros and builds the queue ID of a
 * test battle. The header only forward-declares the records that its Ref fields point to, so the
 * model headers are included here.
 */
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"

#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {

// A type derived from Record goes here. Requests, replies and pushes go into MESSAGES, where a
// nested Result needs an entry of its own.
RECORDS(GuildPvPRankingInfo)
MESSAGES(guildBattleMessages, GuildPvPStateNotify, GetGuildPvPRanking, GetGuildPvPRanking::Result,
         ReceiveGuildPvPRankingReward, ReceiveGuildPvPRankingReward::Result, GuildPvPQueue_Dequeue,
         GuildPvPQueue_Dequeue::Result, GuildPvP_TestBattle, GuildPvP_TestBattle::Result, GuildPvPBattle_StateNotify,
         GuildPvPBattle_Result, GuildBattleField_GetStatus, GuildBattleField_GetStatus::Result,
         GuildBattleField_StartBattle, GuildBattleField_StartBattle::Result, GuildBattleField_Leave,
         GuildBattleField_Leave::Result, GuildBattleField_StartingNotify, GuildBattleField_SkyLightTowerStateNotify,
         GuildBattleField_SkyLightTowerRewardNotify, GuildBattleField_Result)

GuildPvPRankingInfo::GuildPvPRankingInfo(Ref<GuildSimpleInfo> guild, int points, uint32_t rank)
    : guildInfo(std::move(guild)), point(points), ranking(rank) {}

// Field "f1" at difficulty 2 gives "bossdungeon.queue.f1.2", so two difficulties of a field never
// share an ID.
std::string GuildPvP_TestBattle::makeQueueId(std::string_view fieldId, int difficulty) {
  return format("bossdungeon.queue.{0}.{1}", fieldId, difficulty);
}

}  // namespace KelvoBattleLib
