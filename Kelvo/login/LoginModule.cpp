#include "Kelvo/login/LoginModule.h"

#include <algorithm>
#include <random>

#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/play/ShowRandom.h"
#include "engine/Settings.h"
#include "Kelvo/core/data/ClientSaveData.h"
#include "Kelvo/core/KelvoBuildSetting.h"
#include "Kelvo/core/scenes/SceneLoader.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/login/LoginProcess.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "Kelvo/ui/windows/MessageWindow.h"
#include "KelvoBattleLib/messages/Message.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

using LoginErrorType = ILoginProcess::LoginErrorType;
using ConnectionType = ILoginProcess::ConnectionType;

static constexpr double connectTimeout = 10;  // seconds for all attempts
static constexpr int connectAttempts = 3;
// Seconds between the attempts of a reconnect. While the server restarts or the phone changes networks, attempts fail
// at once. The pauses are random, since a server loses all its players at the same moment.
static constexpr float minPause = 2.5f, maxPause = 4;
// Seconds without a message for the current step; a pause of the game counts as one second.
static constexpr float messageTimeout = 30;

Routine LoginModule::Init() {
  loginClient = addClient();
  gameClient = addClient();
  co_return;
}

GameClient& LoginModule::addClient() {
  auto& client = node().add<GameClient>();
  client.Init();
  return client;
}

void LoginModule::TestDisconnected() {
  if (gameClient) destroy(*gameClient);
  gameClient = addClient();
}

// --- the queue

void LoginModule::Process(List<Ref<ILoginProcess>> processes) {
  isCancelServerSelect_ = false;  // ends an earlier cancellation, even if its reply has never arrived
  // A late reply of the account service must not continue an abandoned sign-in.
  if (processing_ && !processing_->IsDone() && processing_->errType() == LoginErrorType::None)
    processing_->setError(LoginErrorType::Error, "cancelled");
  queue_ = std::move(processes);
  doNextProcess();
}

void LoginModule::doNextProcess() {
  Ref<ILoginProcess> next;
  if (!queue_.isEmpty()) {
    next = queue_.first();
    queue_.removeAt(0);
  }
  bool changes = bool(processing_) != bool(next);
  processing_ = next;
  secondsLeft_.reset();
  if (changes)
    eventHandlers_.forEach([&](auto& handler) {
      if (handler) handler->OnProcessStateChanged(bool(next));
    });
  if (next && next == processing_) runProcess(next);
}

void LoginModule::runProcess(const Ref<ILoginProcess>& process) {
  secondsSinceMessage_ = 0;
  if (process->connectionType() == ConnectionType::None) return process->Process(nullptr);
  auto client = clientOf(*process);
  if (!client || !client->IsConnected(false)) {
    start(connectAndRun(client, process));
    return;
  }
  client->addReceiveFilter(*this);  // Connect() may have ended before it added the filter
  process->Process(client);
}

// Looks up the current step each time, since completing a step may have started others.
void LoginModule::onFrame() {
  auto current = processing_;
  if (!current || reconnecting_) return;
  if (current->errType() != LoginErrorType::None)
    onError(current->errType(), current->err(), current->errArg());
  else if (current->processAgain())
    tryAgain(current);
  else if (current->IsDone()) {
    if (current.as<LoginProcess::EnterBattleState>()) triedReconnect_ = false;
    doNextProcess();
  } else if ((secondsSinceMessage_ += std::min(frameTime.unscaledDelta, 1.f)) > messageTimeout)
    giveUp();
}

// Closes the connections, since a late reply would continue the sign-in behind the player's back.
void LoginModule::giveUp() {
  processing_->setError(LoginErrorType::Error, "timeout");
  onError(LoginErrorType::Error, "timeout", "");
  CloseConnections();
}

// Steps of the platform's web service are repeated after a pause, and all others at once.
void LoginModule::tryAgain(const Ref<ILoginProcess>& process) {
  if (process->connectionType() == ConnectionType::None) {
    int left = std::max(int(process->getProcessEndAbleTime() - TimeUtil::GetCurrentUSec()), 0);
    if (secondsLeft_ && *secondsLeft_ != left) {
      auto status = format("Try ({0}/{1}), Reconnecting ({2})", process->getReconnectingTryCount(),
                           process->getReconnectingMaxCount(), left);
      eventHandlers_.forEach([&](auto& handler) {
        if (handler) handler->OnProcessStatus(status);
      });
    }
    secondsLeft_ = left;
    if (left > 0) return;
    secondsLeft_.reset();
  }
  process->setProcessAgain(false);
  if (process->needReconnect())
    start(reconnectAndRun(process));
  else
    runProcess(process);
}

void LoginModule::onError(LoginErrorType type, const Text& err, const Text& errArg) {
  bool isEntry = bool(processing_.as<LoginProcess::EnterBattleState>());
  bool hasChosen = isEntry || processing_.as<LoginProcess::SelectTeam>();  // a character has been selected
  bool shown = false;
  eventHandlers_.forEach([&](auto& handler) { shown |= handler && handler->OnProcessError(type, err, errArg); });
  Process(empty);
  bool reconnects = err == "disconnected" && ReconnectWindow::CheckReconnectable();
  if (shown || reconnects) return;
  if (isEntry && !triedReconnect_ && ReconnectWindow::CheckReconnectable() && ReconnectWindow::Show()) {
    triedReconnect_ = true;
    return;
  }
  auto onOk = [hasChosen](MessageWindowResultType) {
    hasChosen ? SceneLoader::instance().Load(SceneType::LoginScene) : AppHelper::Quit();
  };
  MessageWindow::ShowOk("errormsgs", err, onOk, {errArg});
}

// --- connections

Live<GameClient> LoginModule::clientOf(const ILoginProcess& process) const {
  return process.connectionType() == ConnectionType::LoginSvr ? loginClient : gameClient;
}

Text LoginModule::addressOf(const ILoginProcess& process) const {
  if (process.connectionType() == ConnectionType::LoginSvr)
    return VersionCheckModule::Instance ? VersionCheckModule::Instance->loginServerAddr() : nullptr;
  auto server = selectedGameSvr();
  return server ? server->addr : nullptr;
}

Routine LoginModule::connectAndRun(Live<GameClient> client, Ref<ILoginProcess> process) {
  co_await Connect(client, false, addressOf(*process), process);
  if (client && client->IsConnected(false) && process == processing_) process->Process(client);
}

Routine LoginModule::reconnectAndRun(Ref<ILoginProcess> process) {
  reconnecting_ = true;
  auto client = clientOf(*process);
  client->Disconnect(DisconnectType::Graceful);
  do co_await seconds(1);
  while (process == processing_ && client && client->IsConnected(false));
  reconnecting_ = false;
  if (process == processing_) runProcess(process);
}

Routine LoginModule::Connect(Live<GameClient> client, bool globalServer, Text address, Ref<ILoginProcess> process) {
  auto isStillNeeded = [&] { return client && (!process || process == processing_); };
  // A failed attempt must not count as a lost connection.
  if (client && !globalServer) client->removeReceiveFilter(*this);
  double begun = frameTime.sinceStart;
  for (int attempt = 0; attempt < connectAttempts && isStillNeeded() && !client->IsConnected(globalServer); ++attempt) {
    bool hasTime = frameTime.sinceStart - begun < connectTimeout;
    if (attempt > 0 && hasTime && ReconnectWindow::isOpen()) {
      co_await seconds(showRandom().Next(minPause, maxPause));
      if (!isStillNeeded()) break;
    }
    MYLOG::Log("Login", "connecting to Server: " + address.str());
    client->Connect(globalServer, address);
    while (isStillNeeded() && !client->IsConnected(globalServer) && client->IsConnecting(globalServer) &&
           frameTime.sinceStart - begun <= connectTimeout)
      co_await nextFrame();
  }
  if (!client) co_return;
  if (client->IsConnected(globalServer)) {
    MYLOG::Log("Login", "connected to: " + address.str());
    client->addReceiveFilter(*this);
    co_return;
  }
  if (!isStillNeeded()) co_return;
  auto error = client->GetLastError(globalServer);
  if (error.isEmpty()) error = frameTime.sinceStart - begun > connectTimeout ? "connect.timeout" : "connect.failed";
  onError(LoginErrorType::Error, error, "");
}

Routine LoginModule::ConnectToGlobalServer(Text address) {
  return Connect(gameClient, true, std::move(address), nullptr);
}

void LoginModule::CloseConnections() {
  for (auto& client : {loginClient, gameClient})
    // Otherwise Disconnect() would only drop the requests that wait for a connection.
    if (client && (client->IsConnected(false) || client->IsConnecting(false)))
      client->Disconnect(DisconnectType::Graceful);
}

// Without the login server, requests fail by themselves. But a player in the waiting line has none pending.
void LoginModule::OnDisconnected(GameClient& client, Network&) {
  auto inLine = processing_.as<LoginProcess::SelectGameServer>();
  bool matters =
      gameClient == client ? !reconnecting_ && (processing_ || !queue_.isEmpty()) : inLine && !inLine->IsDone();
  if (matters) onError(LoginErrorType::Error, "disconnected", "");
}

void LoginModule::OnMsg(const Ref<NetMsgResult>& message) {
  auto current = processing_;
  if (!current) return;
  // A reply to a ping only proves that the connection works. In the waiting line, there are no other messages.
  if (!message.as<Ping::Result>() || current.as<LoginProcess::SelectGameServer>()) secondsSinceMessage_ = 0;
  current->OnMsg(message);
}

// --- cancelling the waiting line

void LoginModule::CancelServerSelectProcess(Callback<> afterCallback) {
  MYLOG::Log("Login", "CancelLoginProcess");
  auto selection = processing_.as<LoginProcess::SelectGameServer>();
  if (!selection || selection->IsDone()) return;  // too late to cancel
  isCancelServerSelect_ = true;
  if (selection->isRequestSent() && loginClient->IsConnected(false))
    selection->CancelProcess(*loginClient, std::move(afterCallback));
  else if (afterCallback)
    afterCallback();  // no request has been sent yet
}

void LoginModule::ClearCancelProcess() {
  queue_ = empty;
  processing_ = nullptr;
  isCancelServerSelect_ = false;
}

// --- results of the steps

void LoginModule::SetStep(Ref<LoginStep> step) {
  int idx = int(step->Idx());
  for (int before = 0; before < idx; ++before)
    if (!steps_.get(before))
      Logger::error(
          format("Previous LoginStep is missing.  missing:{0} cur:{1}", LoginStep::StepIdx(before), step->Idx()));
  steps_.set(idx, std::move(step));
}

void LoginModule::SetLastLoginTeam(uint64_t teamId) {
  auto list = teamList() ? teamList()->teamlist : nullptr;
  if (auto team = list.getIf([&](auto& one) { return one->teamId == teamId; }))
    team->lastLoginTime = TimeUtil::GetCurrentUSec();
}

// Returns 8-4-4-4-12 hexadecimal digits.
static Text newGuid() {
  std::random_device device;
  std::string guid = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
  for (char& place : guid)
    if (place == 'x') place = "0123456789abcdef"[device() % 16];
  return guid;
}

static constexpr std::string_view guestKey = "PlatformGuestKey";

void LoginModule::removeGuestKey() { ClientSaveData::RemoveKey(guestKey); }

Secret<Text> LoginModule::getGuestKey() {
  static constexpr std::string_view file = "deviceid.txt";
  if (files::exists(file)) return Text(files::readText(file));
  auto key = ClientSaveData::GetString(guestKey);
  if (key.isEmpty()) {
    key = settings().get(guestKey, Text(""));  // earlier versions have stored it unencrypted
    if (key.isEmpty()) key = newGuid();
    ClientSaveData::SetString(guestKey, key);
  }
  if (settings().has(guestKey)) {
    settings().remove(guestKey);
    settings().flush();
  }
  return key;
}

}  // namespace Kelvo
