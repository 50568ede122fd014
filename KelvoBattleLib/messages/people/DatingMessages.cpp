/*
 * Lists the dating messages, and includes the reward and team records that the message header only
 * forward-declares.
 */
#include "KelvoBattleLib/messages/people/DatingMessages.h"

#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(datingMessages, DatingRequestRecommends, DatingRequestRecommends::Result, DatingInvite, DatingInvite::Notify,
         DatingAccept, DatingAccept::Notify, DatingDungeon_Result)

}  // namespace KelvoBattleLib
