/*
 * Lists the party messages; the three invitation requests have a Notify, PartyJoin and PartyFollow
 * have a Result, and the remaining requests have neither.
 */
#include "KelvoBattleLib/messages/people/PartyMessages.h"

#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(partyMessages, PartyCreate, PartyInvite, PartyInvite::Notify, PartyInviteCancel, PartyInviteCancel::Notify,
         PartyInviteRejectUser, PartyInviteRejectUser::Notify, PartyJoin, PartyJoin::Result, PartyLeave, PartyBan,
         PartySetMaster, PartyFollow, PartyFollow::Result, PartyStateNotify, PartyMemberStateNotify,
         PartyMemberLeaveNotify)

}  // namespace KelvoBattleLib
