#include "Kelvo/core/Session.h"

#include "engine/scene/Scene.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {

void Session::init() {
  release();
  instance = create("Session").add<Session>();
  keepAcrossScenes(instance->node());
}

void Session::release() {
  if (instance) destroy(instance->node());
}

Ref<TeamInfo> Session::getTeamInfo() { return instance ? instance->teamInfo_ : nullptr; }
uint64_t Session::teamId() { return {}; }
uint64_t Session::userNid() { return {}; }
RaceType Session::raceType() { return {}; }
bool Session::IsManager() { return {}; }
void Session::SetManager(bool) {}
Text Session::CurrentServerName() { return {}; }
void Session::setCurrentServerName(const Text&) {}
void Session::setTeamInfo(Ref<TeamInfo> teamInfo, Ref<EventUserInfo>, Ref<GuildJoinStateSchema>, List<Ref<FriendInfo>>,
                          List<Ref<UserPurchaseSchema>>) {
  teamInfo_ = teamInfo;
}
void Session::Logout() { teamInfo_ = nullptr; }
void Session::setSocialGroup(Ref<SocialGroupInfo>) {}
Text Session::UserId() const { return {}; }
Text Session::teamName() const { return {}; }
uint64_t Session::guildId() const { return {}; }
int Session::getHeroLevel() const { return {}; }
Text Session::raceTypeVarient() const { return {}; }
Ref<AvatarGuildSchema> Session::getAvatarGuild() const { return {}; }
Ref<RewardInfo> Session::applyReward(Ref<RewardInfo>, bool, bool, bool) { return {}; }
void Session::pauseApp() {}
void Session::resumeApp() {}

}  // namespace Kelvo
