#pragma once
#include <atomic>
#include <memory>
#include <vector>

#include "Kelvo/Base.h"

namespace KelvoBattleLib {
struct ClientPacketShield;
struct NetMsgBase;
}  // namespace KelvoBattleLib

namespace Kelvo {

// A connection to one server. The network thread decodes the frames, and the main thread receives the messages once per
// frame. Each connection has its own state, so that nothing of an old one affects the next.
class Network {
 public:
  static inline std::atomic<bool> PacketLog = false;  // logs all received data to "packetlogs.txt"

  // Called on the main thread, in this order: connected, messages, disconnected.
  struct Listener {
    virtual ~Listener() = default;
    virtual void OnConnected(Network&) = 0;
    virtual void OnMsg(Network&, const Ref<NetMsgResult>& message) = 0;
    virtual void OnUnreadable(Network&, int typeCode) = 0;  // a message was skipped
    virtual void OnDisconnected(Network&) = 0;
  };

  Network();
  ~Network();

  void Connect(const Text& host, int port);  // drops the remaining events of the previous connection
  void Disconnect();                         // pending data is still sent, and OnDisconnected() follows later
  bool connected() const;
  bool isConnecting() const;
  Text error() const;  // last error: a key of "errormsgs", or a text
  // Returns false if the message can't be encoded. A broken connection drops it. Throws if Connect() hasn't been
  // called.
  bool Send(NetMsgBase& message);
  ClientPacketShield& packetShield();

  void dispatch(Listener& listener);  // called once per frame

 private:
  struct Wire;
  void deliver(Wire& wire, Listener& listener);
  std::shared_ptr<Wire> wire_;
  std::vector<std::shared_ptr<Wire>> ending_;  // closed, but OnDisconnected() hasn't been called yet
  std::unique_ptr<ClientPacketShield> idleShield_;
  Text error_ = "";
};

}  // namespace Kelvo
