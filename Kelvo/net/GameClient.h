#pragma once
#include <functional>

#include "engine/scene/Node.h"
#include "Kelvo/net/IReceiveFilter.h"
#include "KelvoBattleLib/messages/Message.h"

namespace KelvoBattleLib {
struct ClientPacketShield;
struct ServerError;
}  // namespace KelvoBattleLib

namespace Kelvo {

// A request that got no reply.
struct ReqError {
  ENUM(Type, ServerError, TimeOut, Exception);
  Type errType{};
  Ref<KelvoBattleLib::ServerError> serverError;  // of the first kind
};
using ErrorCallback = Callback<const ReqError&>;

ENUM(DisconnectType, Graceful, ByError);

// The conversation with the game server, and with the global server while the player is on one.
class GameClient : public Component {
 public:
  static Live<GameClient> Instance();  // none before anybody signs in
  static GameClient& CreateTestGameClient();

  void Init();
  void Connect(bool globalServer, const Text& address);  // "host:port"
  void Disconnect(DisconnectType type);
  bool IsConnected(bool globalServer) const;
  bool IsConnecting(bool globalServer) const;
  Text GetLastError(bool globalServer) const;
  void ResetIOBound(bool globalServer);
  void SetDisconnectingGlobalServer(bool expected);
  bool isOnline() const;

  void setAuthKey(Secret<int> authKey);
  static const Secret<Text>& deviceId();
  ClientPacketShield& packetShield();

  // Who is destroyed is off the list.
  void addReceiveFilter(Live<IReceiveFilter> filter);
  void removeReceiveFilter(Live<IReceiveFilter> filter);

  // A handler for one class of message: client.packets<ServerInfo>().add(*this, &X::onServerInfo)
  template <class T>
  Event<T&>& packets() {
    return static_cast<Packets<T>&>(*packets(T::Code, [] { return Ref<PacketsBase>(make<Packets<T>>()); })).event;
  }

  // Every request ends here. `replyCode` is the type code of the reply; a time-out below 1 never comes.
  using ReplyCallback = std::function<void(NetMsgResult&)>;
  void Request(Ref<NetMsgBase> request, int replyCode, ReplyCallback callback, ErrorCallback onErr, int timeoutMs);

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
  Dict<int, Ref<PacketsBase>> packets_ = empty;
};

}  // namespace Kelvo
