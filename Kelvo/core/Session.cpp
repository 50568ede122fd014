/*
 * Holds the data of the signed-in character and keeps it current. `setTeamInfo` fills it at
 * sign-in and then informs the modules; `Logout` informs them first and then drops the character.
 * In between, `onFrame` reports expired items and updates fatigue. The static getters return null,
 * zero or empty values without a session or character, so callers needn't check for one. Pausing
 * and resuming the app is reported to the server, and a connection lost meanwhile leads to a
 * reconnect or back to the login scene.
 */
#include "Kelvo/core/Session.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/scene/Scene.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/core/contents/ShortcutSlotDataMgr.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/data/FamilyList.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/KelvoWebWindow.h"
#include "Kelvo/screens/social/chat/WhisperManager.h"
#include "Kelvo/screens/social/FriendList.h"
#include "Kelvo/screens/social/party/PartyManager.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/guild/GuildUnionMessages.h"
#include "KelvoBattleLib/messages/items/ItemMessages.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/TempInventory.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/people/SocialRecords.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/model/StoreRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/content/StoreTypes.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

Session::Session() : familyList_(make<FamilyList>()) {}

void Session::init() {
  // Calling this again replaces the session, and with it the data of the old one.
  release();
  instance = create("Session").add<Session>();
  keepAcrossScenes(instance->node());
}

void Session::release() {
  if (instance) destroy(instance->node());
  // Cleared at once, so that the static getters fall back to their empty values.
  instance = nullptr;
}

void Session::onWake() {
  // Both callbacks are tied to this object and get it as `self`.
  Engine::get().onPause.add(*this, [](Session& self, bool paused) { paused ? self.pauseApp() : self.resumeApp(); });
  onModifiedInventory.add(*this, [](Session&) {
    for (auto badge : {NotifierManager::NotifyType::Combine, NotifierManager::NotifyType::Craft,
                       NotifierManager::NotifyType::Collection})
      NotifierManager::Notify(badge);
  });
}

// --- signed-in character

Ref<TeamInfo> Session::getTeamInfo() { return instance ? instance->teamInfo_ : nullptr; }
// 0 stands for no character here, as in `userNid`, `guildId` and `getHeroLevel`.
uint64_t Session::teamId() { return getTeamInfo() ? getTeamInfo()->Id() : 0; }
uint64_t Session::userNid() { return getTeamInfo() ? getTeamInfo()->team->userNid : 0; }
RaceType Session::raceType() { return getTeamInfo() ? getTeamInfo()->raceType : RaceType(); }
uint64_t Session::guildId() { return guildJoinState() ? guildJoinState()->guildId : 0; }
Text Session::teamName() { return getTeamInfo() ? getTeamInfo()->Name() : Text(""); }
int Session::getHeroLevel() { return getTeamInfo() ? getTeamInfo()->level() : 0; }
// The race in lower case after an underscore, or an empty text without a character, so that it can
// be appended to a name in either case.
Text Session::raceTypeVarient() {
  return getTeamInfo() ? "_" + lower(Text(getTeamInfo()->raceType.rtype())) : std::string();
}
Ref<AvatarGuildSchema> Session::getAvatarGuild() {
  // Builds a new object at each call from the current team and guild state, so callers should not
  // expect to get the same one twice.
  return getTeamInfo() ? make<AvatarGuildSchema>(*getTeamInfo()->team, guildJoinState()) : nullptr;
}
std::unique_ptr<MonsterAbilityContext> Session::GetAbilityContext() {
  return getTeamInfo() ? std::make_unique<MonsterAbilityContext>(getTeamInfo()->CreateHero(nullptr)) : nullptr;
}

bool Session::IsManager() {
  auto user = LoginModule::Instance ? LoginModule::Instance->user() : nullptr;
  // Either source is enough: SetManager(false) doesn't take the rank from a user whose account has
  // it.
  return isManager_ || (user && user->isManager);
}
void Session::SetManager(bool manager) { isManager_ = manager; }
Text Session::CurrentServerName() { return ClientSaveData::LastServerName(); }
void Session::setCurrentServerName(const Text& name) { ClientSaveData::setLastServerName(name); }

Ref<EventUserInfo> Session::eventUserInfo() { return instance ? instance->eventUserInfo_ : nullptr; }
Ref<GuildJoinStateSchema> Session::guildJoinState() { return instance ? instance->guildJoinState_ : nullptr; }
Ref<BlockUserInfo> Session::blockUserInfo() { return instance ? instance->blockUserInfo_ : nullptr; }
Ref<SocialGroupInfo> Session::socialGroup() { return instance ? instance->socialGroup_ : nullptr; }
Ref<FamilyList> Session::familyList() { return instance ? instance->familyList_ : nullptr; }

Text Session::UserId() const { return teamInfo_ ? "UN" + std::to_string(teamInfo_->team->Id) : Text("UN0"); }

void Session::setSocialGroup(Ref<SocialGroupInfo> group) {
  socialGroup_ = std::move(group);
  Logger::log("socialGroup initialized!!!!");
}

void Session::setTeamInfo(Ref<TeamInfo> teamInfo, Ref<EventUserInfo> eventUserInfo,
                          Ref<GuildJoinStateSchema> guildJoinState, List<Ref<FriendInfo>> friends,
                          List<Ref<UserPurchaseSchema>> userPurchases) {
  KickFromServer = false;  // may be set from the previous sign-in
  // Counts as not adult if the version check module doesn't exist.
  teamInfo->isAdult = VersionCheckModule::Instance && VersionCheckModule::Instance->IsAdult();
  // From here on `onFrame` works on this character. `teamInfo` must not be null, as it is used
  // without a check.
  teamInfo_ = teamInfo;
  eventUserInfo_ = std::move(eventUserInfo);
  guildJoinState_ = std::move(guildJoinState);
  FriendList::set(make<FriendList>(std::move(friends)));
  blockUserInfo_ = teamInfo->blockUserInfo;
  userPurchases_ = std::move(userPurchases);
  pauseUpdateTempInventory_ = false;  // a report sent over the previous connection won't be answered
  if (teamInfo->tempInventory) teamInfo->tempInventory->refreshBelongs();
  if (WhisperManager::instance) WhisperManager::instance->init();
  Notifier::teamId = teamInfo->Id();
  if (auto shortcuts = ShortcutSlotDataMgr::Instance) {
    shortcuts->LoadSkillPreset();
    shortcuts->initShortcutList(teamInfo->shortcuts);
  }
  if (auto events = EventDataManager::Instance) events->checkStarterPackAble();
  // Needs `guildJoinState_`, which was set above.
  requestGuildState();
  // Comes last, so that modules find the session's new data complete when their OnLogIn runs.
  ModuleManager::OnLogIn(teamInfo);
}

// The DataStore receives the replies.
void Session::requestGuildState() {
  // Nothing is requested for a player who hasn't joined a guild at least as a member.
  if (!GuildJoinStateSchema::hasJoinedGuild(guildJoinState_, GuildJoinStateSchema::MemberType::Member)) return;
  auto guild = make<GuildGetBasicInfo>();
  guild->id = guildJoinState_->guildId;
  NetMsgExtension::Request(guild);
  NetMsgExtension::Request(make<GetGuildRaidList>());
  if (!ContentsLockManager::isLocked(ContentLockType::GuildUnion, false))
    NetMsgExtension::Request(make<GuildUnionList>());
}

void Session::Logout() {
  auto teams = LoginModule::Instance ? LoginModule::Instance->teamList() : nullptr;
  // Gives the login module's team list a new summary of the character with its current equipment.
  // This has to happen while `teamInfo_` is still set.
  if (teamInfo_ && teams) teams->Replace(SimpleTeamInfo::create(*teamInfo_->team, teamInfo_->inventory->equips));
  // Called before the data is dropped, so modules can still read the character in OnLogOut.
  ModuleManager::OnLogOut();
  // Also stops the work in `onFrame`.
  teamInfo_ = nullptr;
  guildJoinState_ = nullptr;
  socialGroup_ = nullptr;
  PacketCount = 0;
  if (PartyManager::instance) PartyManager::instance->ClearFieldPartyMembers();
  GameTime::Logout();
}

// --- per-frame update

void Session::onFrame() {
  if (!teamInfo_) return;
  updateTempInventory();
  updateFatigue();
}

// Removes expired items from the character and reports them to the server. One report is under way
// at a time.
void Session::updateTempInventory() {
  constexpr int timeout = 30'000;
  if (!teamInfo_->tempInventory || !GameTime::isSynced()) return;  // the device's clock may be wrong
  auto& waiting = *teamInfo_->tempInventory;
  auto next = waiting.getExpirationTime();
  // Cheap test that ends most frames early: a report is pending, no item has an expiration time
  // (0), or the next one is still to come. Times are in microseconds.
  if (pauseUpdateTempInventory_ || next == 0 || next > TimeUtil::GetCurrentUSec()) return;
  auto expired = waiting.getExpiredAll();
  if (expired.isEmpty()) return;
  teamInfo_->expiredTempInventory(expired);
  // Set before the request is sent and cleared by the reply or the error, so that later frames
  // don't send another report meanwhile. Items that expire during the wait are handled after it.
  pauseUpdateTempInventory_ = true;
  auto report = make<TempItemExpired>();
  report->itemId = expired;
  auto onReply = [](Session& self, auto&) {
    WindowManager::Invalidate();
    self.pauseUpdateTempInventory_ = false;
  };
  // A failed report is not repeated for these items, but the next ones can be sent.
  auto onError = [](Session& self, auto&) { self.pauseUpdateTempInventory_ = false; };
  NetMsgExtension::Request(report, *this, onReply, onError, timeout);
}

void Session::updateFatigue() {
  auto rules = Data::table<GameParameters>();
  // Without the rules there is no upper limit to apply, so the values stay as they are.
  if (!rules) return;
  auto grow = [&](float& value, float speed) {
    // Scaled by the frame time, so the growth doesn't depend on the frame rate. With a limit of
    // 10, a value of 9.9, a speed of 1 and a frame of 0.5 give 10.4, which is cut to 10. A
    // negative speed stops at 0.
    value = std::clamp(value + frameTime.delta * speed, 0.0f, rules->fatigueMax);
  };
  grow(teamInfo_->team->battleFatigue, battleFatigueSpeed);
  grow(teamInfo_->team->resrcFatigue, resrcFatigueSpeed);
}

// --- purchases

Ref<UserPurchaseSchema> Session::findUserPurchase(const Text& storeId) const {
  auto found = userPurchases_.find([&](auto& purchase) { return purchase->storeId == storeId; });
  // Null if nothing has been bought under this id, which both callers handle.
  return found ? *found : nullptr;
}

int Session::GetUserPurchaseCount(const Text& storeId, StoreRestrictResetType restrictResetType) const {
  auto purchase = findUserPurchase(storeId);
  if (!purchase) return 0;
  // A purchase from before the last reset no longer counts. The stored entry itself is cleared, so
  // this getter can change data although it is const.
  if (isLimitReset(restrictResetType, purchase->time)) purchase->clear();
  return purchase->count;
}

Ref<UserPurchaseSchema> Session::AddUserPurchase(const Text& storeId, StoreRestrictResetType restrictResetType,
                                                 int count) {
  auto purchase = findUserPurchase(storeId);
  if (!purchase) purchase = userPurchases_.add(make<UserPurchaseSchema>(storeId));
  // The old count is read while `time` still holds the previous purchase, since that time decides
  // whether the limit was reset. Setting the new time first would keep an outdated count. With 2
  // bought in the current period, adding 3 gives 5.
  purchase->count = GetUserPurchaseCount(storeId, restrictResetType) + count;
  purchase->time = TimeUtil::GetCurrentUSec();
  return purchase;
}

// --- pausing and resuming the app

static bool isConnected() {
  auto client = GameClient::Instance();
  // No client counts as not connected.
  return client && client->IsConnected(false);
}

static void sendPause(bool paused, bool switching) {
  auto state = make<AppPauseState>();
  state->pauseStatus = paused;
  state->switchingApp = switching;
  NetMsgExtension::Request(state);
}

void Session::pauseApp() {
  PausingApp = true;
  // Skipped without a connection, as there is nobody to tell.
  if (isConnected()) sendPause(true, SwitchingApp);
  if (!SwitchingApp) pausedTime = localNow();
}

// Reconnects after a short absence, so that the player can continue. After a long one, returns to the login scene.
void Session::resumeApp() {
  // The limit itself counts as long: after exactly 5 minutes the player returns to the login
  // scene, after 4:59 the game tries to reconnect.
  constexpr int64_t longAbsence = 5 * ticksPerMinute;
  PausingApp = false;
  // Asked once, so that the report and the decision below rest on the same answer.
  bool connected = isConnected();
  if (connected) sendPause(false, false);
  // Holds for one pause only; the next one counts as ordinary unless the flag is set again.
  SwitchingApp = false;
  if (connected) return;
  if (localNow() - pausedTime >= longAbsence) {
    // Given up before the login scene loads, as the old connection won't be resumed.
    ReconnectWindow::Abandon();
    // A graceful disconnect shows no reconnect window.
    if (auto client = GameClient::Instance()) client->Disconnect(DisconnectType::Graceful);
    return SceneLoader::instance().Load(SceneType::LoginScene);
  }
  Logger::log("Network is not connected");
  ReconnectWindow::Show();
  if (KelvoWebWindow::instance) KelvoWebWindow::instance->Close();
}

}  // namespace Kelvo
