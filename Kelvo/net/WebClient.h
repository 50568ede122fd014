#pragma once
#include <functional>

#include "Kelvo/core/ModuleManager.h"

namespace KelvoBattleLib {
struct NetMsgBase;
}

namespace Kelvo {

// Sends a message of the game over the web, to a server that answers in the same form.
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
