#include "KelvoBattleLib/messages/session/CharacterMessages.h"

#include "KelvoBattleLib/model/people/Family.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

MESSAGES(characterMessages, GetTeamList, GetTeamList::Result, SelectTeam, SelectTeam::ResultTeamInfo,
         SelectTeam::Result, CreateTeam, CreateTeam::Result, DeleteTeam, DeleteTeam::Result, GetDetailTeamInfo,
         GetDetailTeamInfo::Result, GoToSelectChr, GoToSelectChr::Result, GoToLogin, GoToLogin::Result, LobbyAnimation,
         LobbyAnimation::Result)

}  // namespace KelvoBattleLib
