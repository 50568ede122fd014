/*
 * Lists the messages for chat, blocking and reports; BadUserReport has no result, and
 * ChatChannelNotify is a push without a request.
 */
#include "KelvoBattleLib/messages/people/ChatMessages.h"

#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(chatMessages, ChatPublic, ChatPublic::Result, ChatWorld, ChatWorld::Result, ChatWhisper, ChatWhisper::Result,
         PartyChat, PartyChat::Result, ChatChannelNotify, BlockUserAdd, BlockUserAdd::Result, BlockUserRemove,
         BlockUserRemove::Result, BadUserReport)

}  // namespace KelvoBattleLib
