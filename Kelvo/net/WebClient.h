#pragma once
#include <functional>

#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct NetMsgBase;
}

namespace Kelvo {

// Sends game messages over HTTP, to a server that replies in the same format.
class WebClient : public Module<WebClient> {
 public:
  using Reply = std::function<void(const Ref<NetMsgResult>&)>;
  Text serverAddress = "";
  void RequestWeb(const Text& restapi, const Ref<NetMsgBase>& message, Reply callback);
  Routine Init() override { co_return; }

 private:
  static Routine DoRequestWeb(Text address, Ref<NetMsgBase> message, Reply callback);
};

}  // namespace Kelvo
