#include "KelvoBattleLib/model/people/GuildRecords.h"

#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(GuildSchema, GuildUnionSchema, GuildSimpleInfo, GuildJoinStateSchema, GuildMemberInfo, GuildNewsSchema,
        GuildDonateHistory, GuildRaidSchema, GuildExpDungeonSchema, GuildRaidParticipant, GuildHistoryInfo,
        CastleBattleBid, CastleBattleBidDetail)

}  // namespace KelvoBattleLib
