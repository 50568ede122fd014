#pragma once
#include <functional>
#include <unordered_map>

#include "KelvoBattleLib/messages/Message.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

// Passes each message to the handler of its type. Messages without a handler are ignored.
class NetMsgDispatcher {
 public:
  template <class T>
  void SetHandler(std::function<void(const Ref<T>&)> handler) {
    auto& place = handlers_[T::Code];
    if (place) Logger::error("[" + std::string(typeName<T>()) + "] msg handler already exists");
    place = [handler = std::move(handler)](const Ref<NetMsgResult>& msg) {
      if (handler) handler(static_cast<T*>(msg.get()));
    };
  }
  void HandleMsg(const Ref<NetMsgResult>& msg) const {
    auto found = handlers_.find(msg->typeCode());
    if (found == handlers_.end()) return;
    auto handler = found->second;  // a copy, since the handler may replace itself
    handler(msg);
  }

 private:
  std::unordered_map<int, std::function<void(const Ref<NetMsgResult>&)>> handlers_;
};

}  // namespace KelvoBattleLib
