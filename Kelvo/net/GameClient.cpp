/*
 * Sends requests to the servers and brings each answer back to its caller. Request() numbers a
 * message and queues it, and sendWaiting() sends the queue in order once the game server is
 * connected. A request that expects a reply stays in pendingRequests_ until a reply, an error, a
 * timeout or the end of its connection removes it. onFrame() drives this: it dispatches both
 * networks, then sends and checks timeouts. Callbacks may send new requests, so a request leaves
 * the list before its callback runs.
 */
#include "Kelvo/net/GameClient.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/scene/Scene.h"
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/data/LocalStringMgr.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/login/LoginModule.h"
#include "Kelvo/login/ReconnectWindow.h"
#include "Kelvo/net/BuiltInPushes.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/platform/LogWriter.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/session/ConnectionMessages.h"
#include "KelvoBattleLib/messages/session/SystemMessages.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/GameTime.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {

static constexpr float pingPause = 10;

// A standalone client takes precedence over the one of the login module. Null if there is neither.
Live<GameClient> GameClient::Instance() {
  if (standalone_) return standalone_;
  return LoginModule::Instance ? LoginModule::Instance->gameClient : nullptr;
}

GameClient& GameClient::CreateTestGameClient() {
  auto& node = create("gameclient");
  keepAcrossScenes(node);
  auto& client = node.add<GameClient>();
  standalone_ = client;
  return client;
}

void GameClient::onWake() {
  // OnDisconnected() needs this to tell a loss during a pause from one the player should see.
  Engine::get().onPause.add(*this, [](GameClient& self, bool paused) { self.paused_ = paused; });
}

// Pending requests keep their callers in memory, which may include this client.
void GameClient::onDestroy() { std::exchange(pendingRequests_, {}).clear(); }

// Asks the session, not the networks: while the application is being switched or paused, this is
// false even if a connection still stands.
bool GameClient::isOnline() const {
  auto session = Session::instance;
  return session && session->IsReady() && !session->SwitchingApp && !session->PausingApp;
}

static Secret<Text>& heldDeviceId() {
  static Secret<Text> id;
  return id;
}
// The file takes precedence over the ID of the device. The result is kept, so a later change of
// the file has no effect until setDeviceId() passes an absent ID.
const Secret<Text>& GameClient::deviceId() {
  static constexpr auto file = "deviceid.txt";
  auto& id = heldDeviceId();
  if (id.reveal().isAbsent()) id = files::exists(file) ? Secret<Text>(files::readText(file)) : device().id();
  return id;
}
void GameClient::setDeviceId(Secret<Text> id) { heldDeviceId() = std::move(id); }

// --- connections

void GameClient::Connect(bool globalServer, const Text& address) {
  MYLOG::Log("Net", "Connecting");
  isDisconnecting_ = false;
  // The port follows the last colon: "host:9000" gives "host" and 9000. Without a readable port,
  // the call ends before it touches the old connection or its requests.
  auto colon = address.view().rfind(':');
  int port = 0;
  if (colon == std::string_view::npos || !tryParse(address.view().substr(colon + 1), port))
    return Logger::error("Invalid server address: " + address.str());
  auto& network = globalServer ? global_ : game_;
  if (!globalServer) stop(std::exchange(ping_, {}));
  // The previous connection ends without a notification. Its requests won't be answered, and unsent ones would reach a
  // server where the player hasn't signed in yet. So all of them fail.
  std::vector<Ref<NetMsgBase>> unsent;
  // Emptied before connecting, so that requests made from now on, such as by the error callbacks
  // below, wait for the new connection.
  if (!globalServer) unsent.swap(unsent_);
  network.Connect(address.view().substr(0, colon), port);
  if (globalServer && disconnectingGlobalServer_) return dropRequestsOf(network);
  // Sent requests are found by their connection. Unsent ones have none yet, so they are compared
  // with the old queue.
  failRequests(ReqError::Type::TimeOut, [&](auto& request) {
    return request.sentOn == &network || std::ranges::find(unsent, request.netmsg) != unsent.end();
  });
}

// Forgets all requests without calling their error callbacks. Only a graceful end sets the flag
// that keeps the reconnect window away.
void GameClient::Disconnect(DisconnectType type) {
  MYLOG::Log("Net", format("Disconnecting {0}", type));
  pendingRequests_.clear();
  unsent_.clear();
  if (type == DisconnectType::Graceful) isDisconnecting_ = true;
  game_.Disconnect();
}

void GameClient::addReceiveFilter(Live<IReceiveFilter> filter) {
  if (!receiverFilters_.contains(filter)) receiverFilters_.add(filter);
}

// Also calls filters that are added meanwhile, but none twice.
template <class Call>
void GameClient::eachFilter(Call call) {
  // A call may add or remove filters, so the search restarts at 0 each time and passes over those
  // already called. If A removes itself from the list A, B, then B moves to index 0, where a step
  // to index 1 would miss it.
  List<Live<IReceiveFilter>> called = empty;
  for (int i = 0; i < receiverFilters_.size();) {
    auto filter = receiverFilters_[i];
    if (!filter) {
      receiverFilters_.removeAt(i);
      continue;
    }
    if (called.contains(filter)) {
      ++i;
      continue;
    }
    called.add(filter);
    // One failing filter must not keep the others from being called.
    try {
      call(*filter);
    } catch (...) {
      Logger::exception("In a receive filter");
    }
    i = 0;  // the filter may have changed the list
  }
}

void GameClient::OnConnected(Network& network) {
  // The filters come first, so their requests are queued ahead of the first ping.
  eachFilter([&](IReceiveFilter& filter) { filter.OnConnected(*this, network); });
  if (&network == &game_) ping_ = start(pings());
}

void GameClient::OnDisconnected(Network& network) {
  MYLOG::Log("Net", format("OnDisconnected {0}", isDisconnecting_));
  // The end of a global connection that is being closed on purpose is no error: no filter, error
  // callback or window hears of it.
  bool expected = disconnectingGlobalServer_ && &network == &global_;
  if (!expected) eachFilter([&](IReceiveFilter& filter) { filter.OnDisconnected(*this, network); });
  if (expected) return dropRequestsOf(network);
  failRequests(ReqError::Type::TimeOut, [&](auto& request) { return request.sentOn == &network; });
  if (&network == &game_) stop(std::exchange(ping_, {}));
  if (!isDisconnecting_ && !paused_) ReconnectWindow::Show();
}

void GameClient::dropRequestsOf(const Network& network) {
  std::erase_if(pendingRequests_, [&](auto& request) { return request.sentOn == &network; });
}

// Fails the pending requests for which `which` returns true. New requests sent by their error callbacks aren't
// affected.
template <class Which>
void GameClient::failRequests(ReqError::Type why, Which which) {
  // All matches are moved out first, since a callback may call Request() and change the list
  // during the walk.
  std::vector<GameRequest> lost;
  std::erase_if(pendingRequests_, [&](GameRequest& request) {
    if (!which(request)) return false;
    lost.push_back(std::move(request));
    return true;
  });
  for (auto& request : lost) {
    try {
      if (request.onErr) request.onErr({why, nullptr});
    } catch (...) {
      Logger::exception("In the error callback of a lost request");
    }
  }
}

Routine GameClient::pings() {
  while (true) {
    auto ping = make<Ping>();
    // The reply brings this time back, so the round trip can be computed without a record of sent
    // pings.
    ping->sendTime = GameTime::getGameTick();
    auto onReply = [](GameClient& self, Ping::Result& reply) {
      self.pongErrCount_ = 0;
      self.roundTrip_ = GameTime::ticksToSec(GameTime::getGameTick() - reply.sendTime);
    };
    auto onError = [](GameClient& self, const ReqError&) {
      Logger::warning(format("PongError {0}", ++self.pongErrCount_));
    };
    NetMsgExtension::Request(ping, *this, onReply, onError, 0, *this);
    // Counted from sending, not from the reply, so several pings can be pending with a slow
    // server.
    co_await seconds(pingPause);
  }
}

// --- requests

void GameClient::setAuthKey(Secret<int> authKey) {
  authKey_ = std::move(authKey);
  // Numbers start again with each key, so the next request gets 0.
  packetIdx_ = 0;
  // The server has dropped all requests sent before the sign-in.
  failRequests(ReqError::Type::TimeOut,
               [&](auto& request) { return request.sentOn == &game_ && !request.netmsg->IsLobbyMsg(); });
}

void GameClient::Request(Ref<NetMsgBase> request, int replyCode, ReplyCallback callback, ErrorCallback onErr,
                         int timeoutMs) {
  request->deviceId = deviceId();
  request->authKey = authKey_;
  // complete() and onServerError() find the request by this number.
  request->packetIdx = packetIdx_++;
  // Only a request with a callback and a reply code is tracked. For others, `onErr` is never
  // called. The timeout starts now, so waiting in the queue counts too.
  if (callback && replyCode)
    pendingRequests_.push_back(
        {request, replyCode, std::move(callback), std::move(onErr), timeoutMs, TimeUtil::GetCurrentTick()});
  unsent_.push_back(std::move(request));
  sendWaiting();
}

bool GameClient::isWaitingFor(const NetMsgBase& request) const {
  return std::ranges::any_of(pendingRequests_, [&](auto& pending) { return pending.netmsg.get() == &request; });
}

void GameClient::sendWaiting() {
  // Nothing leaves before the game server is connected, even if the request then goes to the
  // global one.
  while (!unsent_.empty() && game_.connected()) {
    auto request = unsent_.front();
    // Removed before sending: if that fails, an error callback may call Request() and get here
    // again, and must not find the same request in front.
    unsent_.erase(unsent_.begin());
    auto& way = global_.connected() ? global_ : game_;
    for (auto& pending : pendingRequests_)
      if (pending.netmsg == request) pending.sentOn = &way;
    if (!way.Send(*request))
      failRequests(ReqError::Type::Exception, [&](auto& pending) { return pending.netmsg == request; });
  }
}

void GameClient::checkTimeouts() {
  int64_t now = TimeUtil::GetCurrentTick();
  auto isLate = [&](const GameRequest& request) {
    // A timeout below 1 means no limit. With 3000, a request is late after 3.1 seconds, as 3100 >
    // 3000.
    return request.timeout >= 1 && TimeUtil::TickToSeconds(now - request.sendTick) * 1000 > float(request.timeout);
  };
  // The callback may change the list, so no position in it is kept and each round searches anew.
  while (true) {
    auto late = std::ranges::find_if(pendingRequests_, isLate);
    if (late == pendingRequests_.end()) return;
    auto onErr = late->onErr;
    pendingRequests_.erase(late);
    if (onErr) onErr({ReqError::Type::TimeOut, nullptr});
  }
}

void GameClient::onFrame() {
  // Replies are dispatched before the timeouts are checked, so one that arrives in the last moment
  // still counts.
  game_.dispatch(*this);
  global_.dispatch(*this);
  sendWaiting();
  checkTimeouts();
}

// --- receiving

Ref<GameClient::PacketsBase> GameClient::packets(int code, Ref<PacketsBase> (*make)()) {
  if (!packets_.has(code)) packets_.set(code, make());
  return packets_.get(code);
}

void GameClient::OnMsg(Network&, const Ref<NetMsgResult>& message) {
  // Filters see each message first, server errors included. The waiting request comes last, so its
  // callback finds the changes of a built-in push already made.
  eachFilter([&](IReceiveFilter& filter) { filter.OnMsg(message); });
  if (auto handlers = packets_.get(message->typeCode())) handlers->OnMsg(*message);
  if (auto error = message.as<ServerError>()) return onServerError(error);
  BuiltInPushes::handle(*message);
  complete(*message);
}

// The number of the request can't be read, either. Since servers reply in order, the oldest request for such a reply
// fails.
void GameClient::OnUnreadable(Network&, int typeCode) {
  // New requests are added at the end, so the first match is the oldest.
  auto oldest = std::ranges::find(pendingRequests_, typeCode, &GameRequest::replyCode);
  if (oldest == pendingRequests_.end()) return;
  // The message is copied into the condition, because `oldest` points into the list that
  // failRequests() changes.
  failRequests(ReqError::Type::Exception, [found = oldest->netmsg](auto& pending) { return pending.netmsg == found; });
}

void GameClient::complete(NetMsgResult& message) {
  auto* reply = dynamic_cast<NetMsgResponse*>(&message);
  // A push answers no request, so it ends here.
  if (!reply) return;
  auto found = std::ranges::find_if(pendingRequests_, [&](GameRequest& request) {
    return request.replyCode == message.typeCode() && request.netmsg->packetIdx == reply->reqPacketIdx;
  });
  if (found == pendingRequests_.end()) return;
  auto callback = std::move(found->callback);
  pendingRequests_.erase(found);
  // Can't be empty, since Request() tracks no request without a callback.
  callback(message);
}

// "contentlocked.TYPE.CONDITION"
static bool showLocked(std::string_view text) {
  static constexpr std::string_view prefix = "contentlocked.";
  if (!text.starts_with(prefix)) return false;
  text.remove_prefix(prefix.size());
  auto dot = text.find('.');
  ContentType type{};
  UnlockParamType lockedBy{};
  if (dot == text.npos || !tryParseEnum(text.substr(0, dot), true, type) ||
      !tryParseEnum(text.substr(dot + 1), true, lockedBy))
    return false;
  ContentsButton::ShowLockedMsg(type, lockedBy);
  return true;
}

// Shows the error to the player. Returns false if there is no text for it, so that it should be reported.
static bool showError(const Text& error) {
  showLocked(error);
  // Shows nothing, but counts as handled, so that it isn't reported.
  if (error == "not_in_battlestate") return true;
  // Set before the text is looked up, so it applies even if there is none.
  if (error == "DisconnectByDuplicated") Session::KickFromServer = true;
  auto text = LocalStringMgr::getString("errormsgs", error, true);
  if (text.isEmpty()) return false;
  Toast::ShowMsg(text.view());
  return true;
}

void GameClient::onServerError(const Ref<ServerError>& error) {
  if (!showError(error->msg)) {
    auto title = "[ServerError]" + error->packet.str() + ' ' + error->msg.str();
    if (LogWriter::Instance) LogWriter::Instance->sendLog(title, error->stack);
    Logger::warning("[DONTSEND]" + title + '\n' + error->log.str() + '\n' + error->stack.str());
  }
  // Found by number alone, because the code of an error message isn't the reply code the request
  // waits for. If no request is tracked under it, the error has only been shown or reported.
  auto found = std::ranges::find_if(
      pendingRequests_, [&](GameRequest& request) { return request.netmsg->packetIdx == error->reqPacketIdx; });
  if (found == pendingRequests_.end()) return;
  auto onErr = found->onErr;
  pendingRequests_.erase(found);
  if (onErr) onErr({ReqError::Type::ServerError, error});
}

}  // namespace Kelvo
