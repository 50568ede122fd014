/*
 * Lists the messages about guild unions, and the chat record they use, for the macros.
 */
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"

#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

// The union chat line is a record of its own, although it derives from GuildChatItem, because it
// adds a field.
RECORDS(GuildUnionChatItem)
MESSAGES(guildUnionMessages, GuildUnionList, GuildUnionList::Result, GuildUnionReuqestInfo,
         GuildUnionReuqestInfo::Result, GuildUnionRequest, GuildUnionRequest::Result, GuildUnionRequestCancel,
         GuildUnionRequestCancel::Result, GuildUnionRequestReject, GuildUnionRequestReject::Result,
         GuildUnionReuqestAutoCancel, GuildUnionReuqestAutoCancel::Result, GuildUnionComplete,
         GuildUnionComplete::Result, GuildUnionDestroy, GuildUnionDestroy::Result, GuildUnionChat,
         GuildUnionChat::Result)

}  // namespace KelvoBattleLib
