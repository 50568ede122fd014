#include "Kelvo/login/LoginStep.h"

#include <algorithm>

#include "engine/platform/Services.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/battle/BattleSnapshot.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/Data.h"

namespace Kelvo {

int LoginStep::User::selectedGameServerIdx() const { return ClientSaveData::SelectedGameServerIdx.get(); }
void LoginStep::User::setSelectedGameServerIdx(int idx) { ClientSaveData::SelectedGameServerIdx.set(idx); }

LoginStep::SelectedGameServer::SelectedGameServer(Text address) : addr(std::move(address)) {
  services().crashes->setKey("SelectedGameServer", addr);
}

Text LoginStep::SelectedGameServer::ipAddress() const { return addr.view().substr(0, addr.view().find(':')); }

Ref<SimpleTeamInfo> LoginStep::TeamList::lastLoggedInTeam() const {
  return teamlist.isEmpty() ? nullptr : teamlist.maxBy(&SimpleTeamInfo::lastLoginTime);
}

// Keeps the order of the list, unless there are more characters than slots. Then the last one played comes first, and
// the others are sorted by level.
void LoginStep::TeamList::Set(List<Ref<SimpleTeamInfo>> list) {
  teamlist = std::move(list);
  if (teamlist.size() <= Data::table<GameParameters>()->maxTeamCount) return;
  std::stable_sort(teamlist.begin(), teamlist.end(), [](auto& a, auto& b) { return a->level > b->level; });
  auto last = lastLoggedInTeam();
  teamlist.remove(last);
  teamlist.insert(0, last);
}

void LoginStep::TeamList::Replace(Ref<SimpleTeamInfo> team) {
  teamlist.replaceOrAdd(team, [&](auto& one) { return one->teamId == team->teamId; });
}

}  // namespace Kelvo
