/*
 * Registers the messages for listing, selecting, creating and deleting teams, for showing team
 * details, for going back to character selection or login, and for lobby animations, as the set
 * characterMessages.
 */
#include "KelvoBattleLib/messages/CharacterMessages.h"

#include "KelvoBattleLib/model/EventRecords.h"
#include "KelvoBattleLib/model/Family.h"
#include "KelvoBattleLib/model/GuildRecords.h"
#include "KelvoBattleLib/model/SocialRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

// Requests and the messages that answer them are separate entries. SelectTeam has two of these:
// the push ResultTeamInfo, which carries a byte buffer, and the reply Result.
MESSAGES(characterMessages, GetTeamList, GetTeamList::Result, SelectTeam, SelectTeam::ResultTeamInfo,
         SelectTeam::Result, CreateTeam, CreateTeam::Result, DeleteTeam, DeleteTeam::Result, GetDetailTeamInfo,
         GetDetailTeamInfo::Result, GoToSelectChr, GoToSelectChr::Result, GoToLogin, GoToLogin::Result, LobbyAnimation,
         LobbyAnimation::Result)

}  // namespace KelvoBattleLib
