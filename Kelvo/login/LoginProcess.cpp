/*
 * Carries out the single steps of the sign-in: the platform account, the login server, the choice
 * of a game server and the login there, the list of characters, the chosen character and finally
 * the battle. A step sends its request in doProcess(), and its reply ends in setResult(),
 * setError() or requestProcessAgain(). Steps hand data on through the results kept by LoginModule,
 * as LogInToGameServer does when it reads user(), so their order matters. Replies that come in
 * several parts or more than once are handled in OnMsg() instead of a reply handler.
 */
#include "Kelvo/login/LoginProcess.h"

#include "engine/platform/Services.h"
#include "engine/Settings.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/login/FishingGame.h"
#include "Kelvo/login/LoginMappingKey.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/net/SyncedTickProvider.h"
#include "Kelvo/platform/AdModuleMgr.h"
#include "Kelvo/platform/BatterySaver.h"
#include "Kelvo/platform/NotificationSystem.h"
#include "Kelvo/screens/social/mail/MailStock.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "KelvoBattleLib/battle/BattleParam.h"
#include "KelvoBattleLib/model/progress/FieldGuideInfo.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/protocol/Shields.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/KelvoVersion.h"
#include "KelvoBattleLib/tables/presentation/HelpTables.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"
#include "TovakCoreLib/util/Uid.h"

namespace Kelvo::LoginProcess {

static void log(std::string_view line) { MYLOG::Log("Login", line); }

// --- the platform

// Key in the settings for the account found by the check.
static constexpr std::string_view precheckedNid = "PlatformPreCheckNid";

// Takes one of four ways. Without a service the sign-in is local, and a guest is checked at once
// with the guest key. Another account is first looked up by checkFirst(), until
// storeCheckedAccount() has noted that this is no longer required; from then on it is checked
// directly and without the key.
void LogInToPlatformServer::doProcess(Live<GameClient>) {
  Session::init();
  // The step can run again after requestProcessAgain(), so a lock that is still held is released
  // before a new one takes its place.
  unlock();
  lockUI_ = LockUI::Lock(5, true);
  auto address = VersionCheckModule::Instance ? VersionCheckModule::Instance->platformServerAddr() : nullptr;
  if (address.isEmpty()) return signInLocally();
  services().crashes->setKey("platform", address);
  if (accountType == int(AccountType::Guest))
    check(true);
  else if (settings().get(checkRequired, 1) != 1)
    check(false);
  else
    checkFirst();
}

// Without a platform service, the account id determines the user id.
void LogInToPlatformServer::signInLocally() {
  // The detour over int64_t keeps the sign of the hash, so -1 becomes 18446744073709551615 and not
  // a 32-bit number. The same account id gives the same user each time.
  finish(uint64_t(int64_t(Uid::getDeterministicHashCode(accountId.reveal()))), 0);
  unlock();
}

// Asks only whether the account exists, before a guest key is sent. The answer decides in
// OnPrecheck() whether check() may include the key.
void LogInToPlatformServer::checkFirst() {
  auto request =
      WebPlatformRequest::ofAccount(WebPlatformRequest::Url_AccountCheckValid, accountType, accountId, idToken);
  WebPlatformClient::Instance->PostForm<PacketPlatformPrecheck>(request, {*this, &LogInToPlatformServer::OnPrecheck},
                                                                {*this, &LogInToPlatformServer::OnNetworkFailure});
}

void LogInToPlatformServer::OnPrecheck(PacketPlatformPrecheck& reply) {
  if (reply.resultCode != 0) {
    unlock();
    return OnLoginFail(LoginErrorType::Error, "");
  }
  // A user id of 0 means that the service doesn't know the account yet. Otherwise the id is
  // stored, for example as "5", and storeCheckedAccount() later compares it with the account that
  // was really signed in.
  bool known = reply.userNid != 0;
  settings().set(precheckedNid, Text(known ? std::to_string(reply.userNid) : ""));
  settings().flush();
  if (!known) AdModuleMgr::eventPlatformFirstLogin(accountType);
  check(!known);  // a new account may take over the guest's data
}

// Sends the account together with details of the device. The answer arrives in OnChecked(), or in
// OnNetworkFailure() if there is none.
void LogInToPlatformServer::check(bool useGuestKey) {
  auto request = WebPlatformRequest::ofAccount(WebPlatformRequest::Url_AccountCheck, accountType, accountId, idToken);
  request.insertParam("osType", std::to_string(int(VersionCheckModule::platform())));
  request.insertParam("deviceId", GameClient::deviceId().reveal());
  auto push = NotificationSystem::Instance;
  request.insertParam("pushToken", push ? push->curPushToken().reveal() : "");
  // The parameter is sent in both cases and is empty if the key must not be used. An existing
  // account must not receive the guest's data, which is why the key is withheld from it.
  request.insertParam("guestKey", useGuestKey ? guestKey.reveal() : "");
  WebPlatformClient::Instance->PostForm<PacketPlatformLogin>(request, {*this, &LogInToPlatformServer::OnChecked},
                                                             {*this, &LogInToPlatformServer::OnNetworkFailure});
}

void LogInToPlatformServer::OnChecked(PacketPlatformLogin& reply) {
  unlock();
  if (reply.resultCode != 0) {
    auto detail = reply.message.str();
    // The minutes are not split into hours: 75 seconds become 01:15, and 3700 become 61:40.
    if (reply.remainSec > 0) detail += '\n' + format("{0:00}:{1:00}", reply.remainSec / 60, reply.remainSec % 60);
    return OnLoginFail(LoginErrorType::OperationMsg, detail);
  }
  // The same condition as in doProcess(), so it holds just for accounts that went through
  // checkFirst(). Guests have no stored id to compare with.
  if (accountType != int(AccountType::Guest) && settings().get(checkRequired, 1) == 1)
    storeCheckedAccount(reply.userNid);
  LoginMappingKeyDisplayPopUp::SetMapping(reply.mappingKey, reply.mappingDate);
  finish(reply.userNid, reply.userOtp);
}

// Ends the need for a precheck if the account is the announced one. If "6" was stored and 5 has
// signed in, everything stays as it is and the next sign-in is prechecked again. An empty entry
// means a new account, which has received the guest key; that key is then removed, so that the
// next guest doesn't share the account's data.
void LogInToPlatformServer::storeCheckedAccount(uint64_t userNid) {
  auto found = settings().get(precheckedNid, Text(""));
  if (!found.isEmpty() && found != std::to_string(userNid)) return;
  if (found.isEmpty() && LoginModule::Instance) LoginModule::Instance->removeGuestKey();
  settings().set(checkRequired, 0);
  settings().set(precheckedNid, Text(""));
  settings().flush();
}

void LogInToPlatformServer::OnNetworkFailure(Text failure) {
  unlock();
  OnLoginFail(LoginErrorType::Error, failure);
}

// Stores the result and starts the step for the login server, with the same user id and password.
// Both the local sign-in and the one through the service end here.
void LogInToPlatformServer::finish(uint64_t userNid, Secret<int64_t> otp) {
  if (errType() != LoginErrorType::None) return;  // the step has failed meanwhile
  services().crashes->setKey("accountType", std::to_string(accountType));
  services().crashes->setKey("userNid", std::to_string(userNid));
  auto step = make<LoginStep::PlatformSvr>();
  step->accountType = accountType;
  step->accountId = accountId;
  step->idToken = idToken;
  step->userNid = userNid;
  step->platformOtp = otp;
  setResult(step);
  auto next = make<LogInToLoginServer>(accountType, userNid, otp, reconnecting_);
  next->onCompleted = platformLoginSuccess;
  // Process() replaces the steps that are still waiting, so steps queued behind this one would be
  // dropped here. Those for the game server have to be started later.
  LoginModule::Instance->Process({next});
}

// During a reconnect a failure only asks for another attempt: no error is set and
// platformLoginFail isn't called. In a normal sign-in the error is set first, and the callback
// runs after it.
void LogInToPlatformServer::OnLoginFail(LoginErrorType type, const Text& detail) {
  if (reconnecting_) return requestProcessAgain(detail);
  setError(type, "platformserver.failed", detail);
  if (platformLoginFail) platformLoginFail(type, detail);
}

void LogInToPlatformServer::unlock() {
  // The member is emptied before the lock is disposed of, so further calls do nothing. Several
  // paths rely on this, since they unlock without knowing whether a lock is held.
  if (auto held = std::exchange(lockUI_, nullptr)) held->Dispose();
}

// --- the login server

LogInToLoginServer::LogInToLoginServer(int accountType, uint64_t userNid, Secret<int64_t> platformOtp,
                                       bool reconnecting)
    : accountType_(accountType), userNid_(userNid), platformOtp_(std::move(platformOtp)), reconnecting_(reconnecting) {
  services().crashes->setUser(userNid);
}

void LogInToLoginServer::doProcess(Live<GameClient> client) {
  Session::init();
  auto request = make<Auth>();
  request->userNid = userNid_;
  // Moves the password into the request, so that this step keeps no copy after sending it.
  request->platformOtp = std::exchange(platformOtp_, {});
  request->clientver = VersionCheckModule::appVersion();
  request->packetver = KelvoVersion::packetver();
  request->datahash = KelvoVersion::DataHash();
  Request(request, client, *this, &LogInToLoginServer::OnReply);
}

// Returns null if there is no reason or no text for it, and OnReply() then shows the server's
// result instead. With an end date, the local date and time stand in the line above the text; an
// end date of 0 gives the text alone.
static Text accountLockText(const Auth::Result& reply) {
  auto key = format("loginlockreason.{0}", reply.loginLockReason);
  if (reply.loginLockReason == 0 || !LocalStringMgr::hasString("errormsgs", key)) return nullptr;
  auto text = LocalStringMgr::getString("errormsgs", key).str();
  if (reply.loginLockEndDate == 0) return text;
  return toText(toLocal(TimeUtil::FromUSec(reply.loginLockEndDate)).clock()) + '\n' + text;
}

// Servers without a row in ServerOrderTable come last.
static int rankOf(const Ref<GameServerStatus>& server) {
  auto row = Data::row<ServerOrderTable>(server->idx);
  // Server 1 without a row gets 10001. This puts it behind the listed servers as long as the
  // orders in the table stay below 10000.
  return row ? row->order : server->idx + 10000;
}

static Ref<LoginStep::User> userOf(const Auth::Result& reply, int accountType) {
  auto user = make<LoginStep::User>();
  user->result = reply.result;
  user->accountType = accountType;
  user->userNid = reply.userNid;
  user->otp = reply.otp;
  user->loginLockType = reply.loginLockType;
  user->loginLockEndDate = reply.loginLockEndDate;
  user->loginLockReason = reply.loginLockReason;
  user->gameServerList = reply.gameServerList;
  user->characterList = reply.myCharacters;
  user->isManager = reply.isManager;

  // A negative index means that no server is stored, and only then does the last character decide.
  // A stored server that no longer exists leads straight to the recommended one, even if there are
  // characters on others.
  int chosen = user->selectedGameServerIdx();
  if (chosen < 0 && !user->characterList.isEmpty()) chosen = user->characterList.last()->serverIdx;
  bool there = user->gameServerList.any([&](auto& server) { return server->idx == chosen; });
  user->setSelectedGameServerIdx(there ? chosen : reply.recommendServerIdx);
  // The sort is stable, so servers of equal rank keep the order in which the login server sent
  // them.
  std::stable_sort(user->gameServerList.begin(), user->gameServerList.end(),
                   [](auto& a, auto& b) { return rankOf(a) < rankOf(b); });
  return user;
}

// A refusal either has a text of its own for the lock, shown as a message with that detail, or is
// reported by the plain result. A user id of 0 counts as a failure even without a result text.
void LogInToLoginServer::OnReply(Auth::Result& reply) {
  if (!reply.result.isEmpty()) {
    auto text = accountLockText(reply);
    return text.isEmpty() ? setError(LoginErrorType::Error, reply.result)
                          : setError(LoginErrorType::OperationMsg, "loginLockMsg", text);
  }
  if (reply.userNid == 0) return setError(LoginErrorType::Error, "login fail");
  AdModuleMgr::eventLogin();
  auto module = LoginModule::Instance;
  setResult(userOf(reply, accountType_));
  // Comes after setResult(), so that the step is already done when its connection ends. Without a
  // reconnect the connection stays open here, and SelectGameServer closes the one it used itself.
  if (reconnecting_ && module->loginClient) module->loginClient->Disconnect(DisconnectType::Graceful);
}

// --- selecting a game server

void SelectGameServer::doProcess(Live<GameClient> client) {
  log("SelectGameServer");
  client_ = client;
  auto request = make<KelvoBattleLib::SelectGameServer>();
  request->gameServerIdx = gameServerIdx_;
  // OnMsg() handles the reply, which is repeated whenever the place in line changes.
  Request(request, client, *this, nullptr);
}

// Only sends the wish to leave the line; the step isn't ended here. The callback is kept until
// OnMsg() receives the confirmation, so it doesn't run if the connection is lost before that.
void SelectGameServer::CancelProcess(GameClient& client, Callback<> callback) {
  log("Cancel server select");
  onCancelled_ = std::move(callback);
  NetMsgExtension::Request(make<CancelSelectGameServer>(), nullptr, nullptr, 0, client);
}

void SelectGameServer::OnMsg(const Ref<NetMsgResult>& message) {
  if (auto result = message.as<KelvoBattleLib::SelectGameServer::Result>()) return OnResult(*result);
  if (!message.as<CancelSelectGameServer::Result>()) return;
  log("successfully canceled server selection");
  if (onCancelled_) onCancelled_();
}

void SelectGameServer::OnResult(const KelvoBattleLib::SelectGameServer::Result& result) {
  if (!result.error.isEmpty()) return setError(LoginErrorType::Error, result.error);
  // No address means that the player is still waiting. The step reports the place and stays open
  // for the next result, which may come any number of times.
  if (result.gameServerAddr.isEmpty()) {
    if (onWaitingOrder_) onWaitingOrder_(result.waitingOrder);
    return;
  }
  // An address can still arrive while the confirmation of a cancel is on its way, or after the
  // step has ended. Using it would take a player who has left the line to a game server.
  if (IsDone() || LoginModule::Instance->IsCancelLoginProcess()) return;
  setResult(make<LoginStep::SelectedGameServer>(result.gameServerAddr));
  // The result is set before this, so the end of the connection no longer falls into a running
  // step.
  if (client_) client_->Disconnect(DisconnectType::Graceful);
}

// Needs the result of LogInToLoginServer: user() is read without a check, so this step must not be
// queued before that one has succeeded or a User was set.
void LogInToGameServer::doProcess(Live<GameClient> client) {
  log("AuthToGameServer");
  client_ = client;
  auto user = LoginModule::Instance->user();
  auto request = make<AuthToGameServer>();
  request->accountType = user->accountType;
  request->accountId = "";
  request->userNid = user->userNid;
  request->otp = user->otp;
  request->clientver = VersionCheckModule::appVersion();
  request->packetver = KelvoVersion::packetver();
  request->datahash = KelvoVersion::DataHash();
  Request(request, client, *this, &LogInToGameServer::OnReply);
}

void LogInToGameServer::OnReply(AuthToGameServer::Result& reply) {
  // A key of zero is the sign of a refusal. If the account is still online, the step is asked to
  // run again, since that can pass by itself; another refusal ends it with the server's text or,
  // if there is none, "login fail".
  if (reply.authKey.reveal() == 0) {
    // The server may not have noticed yet that the previous connection was lost.
    if (reply.errmsg == "eWRAP_QUERY_RESULT_FAIL_USER_DUPLICATE_LOGIN") return requestProcessAgain(reply.errmsg);
    return setError(LoginErrorType::Error, reply.errmsg.isEmpty() ? "login fail" : reply.errmsg);
  }
  log("AuthToGameServer.Result accepted");
  // The connection gets its key before setResult() ends the step, so that it is in place for the
  // requests of the steps that follow.
  if (client_) client_->setAuthKey(reply.authKey);
  auto step = make<LoginStep::GameServerAuth>();
  step->AuthKey = reply.authKey;
  step->LocaleType = reply.ServerLocaleType;
  step->ServerIdx = reply.ServerIdx;
  setResult(step);
}

// --- selecting a character

void GetTeamList::doProcess(Live<GameClient> client) {
  log("GetTeamList");
  Request(make<KelvoBattleLib::GetTeamList>(), client, *this, &GetTeamList::OnReply);
}

void GetTeamList::OnReply(KelvoBattleLib::GetTeamList::Result& reply) {
  log("GetTeamList.Result");
  auto step = make<LoginStep::TeamList>();
  // Set() may change the order of the characters, so the selected one is kept by its id and not by
  // its position.
  step->Set(reply.teamlist);
  step->selectedTeamId = reply.selectedTeamId;
  setResult(step);
}

void SelectTeam::doProcess(Live<GameClient> client) {
  log("SelectTeam");
  // The step may run more than once. Pieces of an earlier attempt would stand before the new ones,
  // and readState() would reject the whole.
  state_ = empty;
  auto request = make<KelvoBattleLib::SelectTeam>();
  request->teamId = teamId_;
  request->platform = VersionCheckModule::marketType();
  request->fishingPoint = FishingGame::accumgold;
  Request(request, client, *this, &SelectTeam::OnReply);
}

// Collects what the server sends ahead of its reply. The pieces are appended as they come, without
// numbers to sort them by, so a complete state depends on their order. The season is kept until
// OnReply() has a character to apply it to.
void SelectTeam::OnMsg(const Ref<NetMsgResult>& message) {
  if (auto piece = message.as<KelvoBattleLib::SelectTeam::ResultTeamInfo>()) state_.addAll(piece->buf);
  if (auto season = message.as<FieldguideStateNotify>()) fieldguideSeason_ = {season->phase, season->phaseEndSec};
}

// Checks the result, since duplicate or misordered pieces may still be readable.
Ref<TeamInfo> SelectTeam::readState() const {
  SynchronizerMem reader((ByteView(state_)));
  auto team = make<TeamInfo>();
  team->sync(reader);
  // A repeated piece leaves bytes behind the state, and swapped pieces can give a wrong id.
  // OnReply() catches the exception and turns it into an error of the step.
  if (!reader.atEnd() || team->team->Id != teamId_) throw Error("the character's state is damaged");
  return team;
}

// Used twice: with the season that was announced while the character was loading, and again from
// applyClock() once the server's time is known. Without a field guide there is nothing to do.
static void startFieldGuideWeek(TeamInfo& team, const FieldGuideInfo::SeasonInfo& season) {
  if (!team.fieldGuideInfo) return;
  team.fieldGuideInfo->UpdateSeasonInfo(season);
  FieldGuideInfo::UpdateSeedData(season.phase, team.fieldguideStartLevel());  // for the badges
}

void SelectTeam::OnReply(KelvoBattleLib::SelectTeam::Result& reply) {
  log("SelectTeam.Result");
  // The request has already carried this amount, so it is cleared before anything can fail.
  // Otherwise the next character selected would send the same gold again.
  FishingGame::accumgold = 0;
  auto step = make<LoginStep::SelectedTeamInfo>();
  try {
    step->teamInfo = readState();
  } catch (...) {
    Logger::exception("When reading the character's state");
    return setError(LoginErrorType::Error, "UnknownError");
  }
  startFieldGuideWeek(*step->teamInfo, fieldguideSeason_);
  // Reached only with a readable state, so a character that failed to load isn't remembered as the
  // last one used.
  LoginModule::Instance->SetLastLoginTeam(teamId_);
  services().crashes->setKey("teamId", std::to_string(teamId_));
  step->eventUserInfo = reply.eventUserInfo;
  step->guildJoinState = reply.guildJoinState;
  step->friends = reply.friends;
  step->userPurchases = reply.userPurchases;
  setResult(step);
}

// --- entering a field

static constexpr int clockExchanges = 3, clockAttempts = 5, clockTimeout = 2000;

void EnterBattleState::doProcess(Live<GameClient> client) {
  client_ = client;
  doTimeSync();
}

// One exchange: the request carries the local tick, and applyClock() pairs the server's tick with
// the client's tick in the answer. OnMsg() starts the next exchange, and OnTimeSyncFailed()
// repeats one that got no answer in time.
void EnterBattleState::doTimeSync() {
  auto request = make<TimeSync>();
  request->count = syncCount_;
  request->clienttick = GameTime::getLocalTick();
  // OnMsg() handles the replies, so that late ones count, too.
  NetMsgExtension::Request(request, *this, nullptr, &EnterBattleState::OnTimeSyncFailed, clockTimeout, client_);
}

void EnterBattleState::OnTimeSyncFailed(const ReqError&) {
  // A late answer to another request may have completed the clock before this timeout, and then no
  // more exchanges are needed.
  if (sentEnter_ || IsDone()) return;
  // OnMsg() sets the count back to 0, so only failures in a row add up. Four timeouts, an answer
  // and four more timeouts don't end the step.
  if (++unanswered_ == clockAttempts) return setError(LoginErrorType::Error, "timeout");
  doTimeSync();
}

// Runs for each answer, also for one that comes after the field was requested. The ticks and the
// date are set first, because the idle time and the week of the field guide below depend on them.
void EnterBattleState::applyClock(const TimeSync::Result& answer) {
  GameTime::setServerTick(answer.servertick + answer.testTick, answer.clienttick);
  auto provider = SyncedTickProvider::Instance;
  if (!provider) return;
  provider->Init(answer.servertick, answer.testTick);
  TimeUtil::Init(provider->ticks(), DateKind::Utc, answer.timebasis);
  // If the device's clock was behind, the difference doesn't count as idle time.
  if (auto saver = BatterySaver::Instance) saver->resetBatterSaver();
  // Until now, the week was that of the device's clock.
  auto team = Session::getTeamInfo();
  // The character was loaded under the device's clock. If its weeks don't fit the server's time,
  // the field guide is started again with the season it already has.
  if (team && team->fieldGuideInfo && !team->checkFieldGuideWeeks())
    startFieldGuideWeek(*team, team->fieldGuideInfo->seasonInfo);
}

void EnterBattleState::OnMsg(const Ref<NetMsgResult>& message) {
  auto answer = message.as<TimeSync::Result>();
  if (!answer) return;
  applyClock(*answer);
  unanswered_ = 0;
  // The first and second answers start another exchange, and the third goes on to request the
  // field. A fourth, late one makes the count 4 and reaches the next line.
  if (++syncCount_ < clockExchanges) return doTimeSync();
  // Lets the request pass once. Later answers have still corrected the clock above, but must not
  // enter the field a second time.
  if (std::exchange(sentEnter_, true)) return;
  log("EnterBattleState");
  Request(make<KelvoBattleLib::EnterBattleState>(), client_, *this, &EnterBattleState::OnReply);
}

void EnterBattleState::OnReply(KelvoBattleLib::EnterBattleState::Result& reply) {
  log(format("EnterBattleState.Result : channel={0}", reply.channelNumber));
  auto step = make<LoginStep::BattleStateInfo>();
  // A failure here is only logged, since it leaves battleParam null. The check below then handles
  // it together with a parameter of another type and a missing snapshot.
  try {
    auto bytes = reply.param();
    step->battleParam =
        SerializerHelper::decode(TypeSet::BattleParams, bytes, &client_->packetShield()).as<BattleParam>();
  } catch (...) {
    Logger::exception("When reading the battle");
  }
  if (!step->battleParam || !reply.snapshot) return setError(LoginErrorType::Error, "UnknownError");
  step->battleSnapshot = reply.snapshot;
  setResult(step);
  // The screen is touched only after the result is complete, so a battle that can't be read leaves
  // the shown channel as it was.
  MainUI::setChannelNumber(reply.channelNumber);
  MailStock::refreshMailStatus();
}

}  // namespace Kelvo::LoginProcess
