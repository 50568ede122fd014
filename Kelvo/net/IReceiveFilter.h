#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

class GameClient;
class Network;

// Receives the messages of a game client before all other handlers.
struct IReceiveFilter {
  virtual ~IReceiveFilter() = default;
  virtual void OnConnected(GameClient&, Network&) {}
  virtual void OnDisconnected(GameClient&, Network&) {}
  virtual void OnMsg(const Ref<NetMsgResult>&) {}
};

}  // namespace Kelvo
