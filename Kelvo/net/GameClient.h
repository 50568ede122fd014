#pragma once
#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "Kelvo/core/FrameOrder.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "Kelvo/net/Network.h"
#include "KelvoBattleLib/messages/Message.h"

namespace KelvoBattleLib {
struct ClientPacketShield;
struct ServerError;
}  // namespace KelvoBattleLib

namespace Kelvo {

// Why a request has failed.
struct ReqError {
  ENUM(Type, ServerError, TimeOut, Exception);
  Type errType{};
  Ref<KelvoBattleLib::ServerError> serverError;  // only set for ServerError
};
using ErrorCallback = Callback<const ReqError&>;

ENUM(DisconnectType, Graceful, ByError);

// Exchanges messages with the game server, and also with the global server while the player is there.
class GameClient : public Component, private Network::Listener {
 public:
  static constexpr auto frameOrder = FrameOrder::Messages;

  static Live<GameClient> Instance();  // null before the first sign-in
  static GameClient& CreateTestGameClient();

  void Init() {}
  void Connect(bool globalServer, const Text& address);  // "host:port"
  void Disconnect(DisconnectType type);                  // drops all requests without calling their callbacks
  bool IsConnected(bool globalServer) const { return link(globalServer).connected(); }
  bool IsConnecting(bool globalServer) const { return link(globalServer).isConnecting(); }
  Text GetLastError(bool globalServer) const { return link(globalServer).error(); }
  // Set this while the player leaves the global server, so that the end of its connection isn't reported.
  void SetDisconnectingGlobalServer(bool expected) { disconnectingGlobalServer_ = expected; }
  bool isOnline() const;
  float roundTrip() const { return roundTrip_; }  // duration of the last ping, in seconds

  void setAuthKey(Secret<int> authKey);  // also restarts the numbering of requests
  static const Secret<Text>& deviceId();
  static void setDeviceId(Secret<Text> id);
  ClientPacketShield& packetShield() { return game_.packetShield(); }

  // Destroyed filters are removed automatically.
  void addReceiveFilter(Live<IReceiveFilter> filter);
  void removeReceiveFilter(Live<IReceiveFilter> filter) { receiverFilters_.remove(filter); }

  // Event for messages of class T:
  // client.packets<ServerInfo>().add(*this, &X::onServerInfo)
  template <class T>
  Event<T&>& packets() {
    return static_cast<Packets<T>&>(*packets(T::Code, [] { return Ref<PacketsBase>(make<Packets<T>>()); })).event;
  }

  // All requests are sent here. `replyCode` is the type code of the reply, and a timeout below 1 means no time limit.
  // Requests wait until the game server is connected, and go to the global server while that is connected.
  using ReplyCallback = std::function<void(NetMsgResult&)>;
  void Request(Ref<NetMsgBase> request, int replyCode, ReplyCallback callback, ErrorCallback onErr, int timeoutMs);

  bool isWaitingFor(const NetMsgBase& request) const;  // false after a reply, an error or a lost connection

  void onFrame() override;
  void onWake() override;
  void onDestroy() override;

 private:
  struct PacketsBase : Object {
    virtual void OnMsg(NetMsgResult& message) = 0;
  };
  template <class T>
  struct Packets : PacketsBase {
    Event<T&> event;
    void OnMsg(NetMsgResult& message) override { event.raise(static_cast<T&>(message)); }
  };
  Ref<PacketsBase> packets(int code, Ref<PacketsBase> (*make)());

  struct GameRequest {
    Ref<NetMsgBase> netmsg;
    int replyCode = 0;
    ReplyCallback callback;
    ErrorCallback onErr;
    int timeout = 0;
    int64_t sendTick = 0;
    const Network* sentOn = nullptr;
  };

  const Network& link(bool globalServer) const { return globalServer ? global_ : game_; }
  void sendWaiting();
  void checkTimeouts();
  Routine pings();

  void OnConnected(Network& network) override;
  void OnMsg(Network& network, const Ref<NetMsgResult>& message) override;
  void OnUnreadable(Network& network, int typeCode) override;
  void OnDisconnected(Network& network) override;
  template <class Call>
  void eachFilter(Call call);
  void dropRequestsOf(const Network& network);
  template <class Which>
  void failRequests(ReqError::Type why, Which which);
  void onServerError(const Ref<KelvoBattleLib::ServerError>& error);
  void complete(NetMsgResult& message);

  static inline Live<GameClient> standalone_;
  Network game_, global_;
  Secret<int> authKey_ = 0;
  int packetIdx_ = 0;
  std::vector<GameRequest> pendingRequests_;
  std::vector<Ref<NetMsgBase>> unsent_;
  List<Live<IReceiveFilter>> receiverFilters_ = empty;
  Dict<int, Ref<PacketsBase>> packets_ = empty;
  Handle ping_;
  int pongErrCount_ = 0;  // failed pings since the last reply
  float roundTrip_ = 0;
  bool isDisconnecting_ = false, disconnectingGlobalServer_ = false, paused_ = false;
};

}  // namespace Kelvo
