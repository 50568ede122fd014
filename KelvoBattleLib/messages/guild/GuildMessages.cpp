/*
 * Lists the messages for founding, joining and running a guild for the MESSAGES macro.
 */
#include "KelvoBattleLib/messages/guild/GuildMessages.h"

#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

// GuildRequestJoin has two entries besides its own, as it nests a Notify next to its Result. A new
// nested message needs its own entry too.
MESSAGES(guildMessages, GuildCreate, GuildCreate::Result, GuildDestroy, GuildDestroy::Result, GuildGetList,
         GuildGetList::Result, GuildGetBasicInfo, GuildGetBasicInfo::Result, GuildGetMemberInfo,
         GuildGetMemberInfo::Result, GetAvatarGuild, GetAvatarGuild::Result, GuildRequestJoin, GuildRequestJoin::Result,
         GuildRequestJoin::Notify, GuildChangeMemberClassType, GuildChangeMemberClassType::Result, GuildBanMember,
         GuildBanMember::Result, GuildLeave, GuildLeave::Result, GuildInfoChangedNotify, GuildChangeOption,
         GuildChangeOption::Result, GuildChangeMark, GuildChangeMark::Result)

}  // namespace KelvoBattleLib
