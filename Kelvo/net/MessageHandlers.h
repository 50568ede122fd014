#pragma once
#include <initializer_list>
#include <span>
#include <unordered_map>

#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/Message.h"
#include "TovakCoreLib/base/Format.h"

namespace Kelvo {

// Row of a table that passes messages of exactly one class to a method or function of X.
template <class X>
struct MessageHandler {
  int code;
  void (*run)(X& self, KelvoBattleLib::NetMsgResult& message);
};

namespace detail {
template <auto function>
struct HandlerOf;
template <class X, class T, void (*function)(X&, T&)>
struct HandlerOf<function> {
  using Owner = X;
  static void run(X& self, KelvoBattleLib::NetMsgResult& message) { function(self, static_cast<T&>(message)); }
  static constexpr MessageHandler<X> handler = {T::Code, run};
};
}  // namespace detail

// Creates the table of a topic. The parameter of each function selects the message:
//   void onLeave(DataStore& store, GuildLeave::Result& message)
template <auto first, auto... functions>
auto messageHandlers() {
  using X = typename detail::HandlerOf<first>::Owner;
  static constexpr MessageHandler<X> all[] = {detail::HandlerOf<first>::handler,
                                              detail::HandlerOf<functions>::handler...};
  return std::span<const MessageHandler<X>>(all);
}

// Combines the tables of all topics into one for all messages that an X handles.
template <class X>
class MessageTable {
 public:
  MessageTable(std::initializer_list<std::span<const MessageHandler<X>>> topics) {
    for (auto& topic : topics)
      for (auto& handler : topic)
        if (!handlers_.emplace(handler.code, handler.run).second)
          throw Error(format("two handlers for the message {0}", handler.code));
  }
  void handle(X& self, KelvoBattleLib::NetMsgResult& message) const {
    if (auto handler = handlers_.find(message.typeCode()); handler != handlers_.end()) handler->second(self, message);
  }

 private:
  std::unordered_map<int, decltype(MessageHandler<X>::run)> handlers_;
};

}  // namespace Kelvo
