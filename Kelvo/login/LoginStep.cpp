#include "Kelvo/login/LoginStep.h"

#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleSnapshot.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {

int LoginStep::User::selectedGameServerIdx() const { return {}; }
void LoginStep::User::setSelectedGameServerIdx(int) {}
Text LoginStep::SelectedGameServer::ipAddress() const { return {}; }
Ref<SimpleTeamInfo> LoginStep::TeamList::lastLoggedInTeam() const { return {}; }
void LoginStep::TeamList::Set(List<Ref<SimpleTeamInfo>>) {}
void LoginStep::TeamList::Replace(Ref<SimpleTeamInfo>) {}

}  // namespace Kelvo
