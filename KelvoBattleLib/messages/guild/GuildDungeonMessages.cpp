/*
 * Lists the requests, replies and notices of guild raids and experience dungeons for the MESSAGES
 * macro.
 */
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"

#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

// There is no RECORDS line because the header defines no record of its own, it just refers to
// forward-declared ones. A Result is named beside its request because it is a separate message
// with its own number.
MESSAGES(guildDungeonMessages, GetGuildRaidList, GetGuildRaidList::Result, GetGuildRaidDetail,
         GetGuildRaidDetail::Result, CreateGuildRaid, CreateGuildRaid::Result, GuildParticipateRaid,
         GuildParticipateRaid::Result, EnterGuildRaidBattle, EnterGuildRaidBattle::Result, LeaveGuildRaidBattle,
         LeaveGuildRaidBattle::Result, GuildRaidPlayerDied, GuildRaidBattleResult, ReceiveGuildRaidReward,
         ReceiveGuildRaidReward::Result, GetGuildExpDungeonList, GetGuildExpDungeonList::Result, CreateGuildExpDungeon,
         CreateGuildExpDungeon::Result, EnterGuildExpDungeonBattle, EnterGuildExpDungeonBattle::Result,
         LeaveGuildExpDungeonBattle, LeaveGuildExpDungeonBattle::Result, GuildExpDungeonResult)

}  // namespace KelvoBattleLib
