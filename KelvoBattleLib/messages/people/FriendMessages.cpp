/*
 * Lists the messages for the friend list, the friend party and the social group; of the requests,
 * only FriendListChangeType and SocialMembers have a Result.
 */
#include "KelvoBattleLib/messages/people/FriendMessages.h"

#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(friendMessages, FriendListAddRequest, FriendListRemoveRequest, FriendListAddNotify, FriendListRemoveNotify,
         FriendListChangeType, FriendListChangeType::Result, FriendPartyEnterNotify, FriendPartyLeaveNotify,
         FriendPartyMemberStateNotify, SocialMembers, SocialMembers::Result, SocialMemberEnterNotify,
         SocialMemberLeaveNotify, SocialMemberBattleStateNotify)

}  // namespace KelvoBattleLib
