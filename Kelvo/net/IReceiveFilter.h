#pragma once
#include "Kelvo/Base.h"

namespace Kelvo {

class GameClient;
class Network;

// Sees everything that a game client receives, before anybody else.
struct IReceiveFilter {
  virtual ~IReceiveFilter() = default;
  virtual void OnConnected(GameClient&, Network&) {}
  virtual void OnDisconnected(GameClient&, Network&) {}
  virtual void OnMsg(const Ref<NetMsgResult>&) {}
};

}  // namespace Kelvo
