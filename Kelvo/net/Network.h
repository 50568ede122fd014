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

// A link to one server. Frames are cut out and read on the network's thread; the main thread takes the messages once a
// frame. Each connection has a state of its own, so nothing of an old one reaches the next.
class Network {
 public:
  static inline std::atomic<bool> PacketLog = false;  // writes all that comes to "packetlogs.txt"

  // Callbacks of a link, on the main thread: first that it stands, then the messages, then that it has ended.
  struct Listener {
    virtual ~Listener() = default;
    virtual void OnConnected(Network&) = 0;
    virtual void OnMsg(Network&, const Ref<NetMsgResult>& message) = 0;
    virtual void OnUnreadable(Network&, int typeCode) = 0;  // a message was left out
    virtual void OnDisconnected(Network&) = 0;
  };

  Network();
  ~Network();

  void Connect(const Text& host, int port);  // nobody hears any more of the connection before
  void Disconnect();                         // what was sent still leaves; the end is told later
  bool connected() const;
  bool isConnecting() const;
  Text error() const;  // the last one: a key of "errormsgs", or a text
  // Whether it can travel at all; a dead link drops it. Throws when nobody has connected it.
  bool Send(NetMsgBase& message);
  ClientPacketShield& packetShield();

  void dispatch(Listener& listener);  // once a frame

 private:
  struct Wire;
  void tell(Wire& wire, Listener& listener);
  std::shared_ptr<Wire> wire_;
  std::vector<std::shared_ptr<Wire>> ending_;  // closed here, but their end wasn't told yet
  std::unique_ptr<ClientPacketShield> idleShield_;
  Text error_ = "";
};

}  // namespace Kelvo
