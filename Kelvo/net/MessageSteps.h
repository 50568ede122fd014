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
struct MessageStep {
  int code;
  void (*run)(X& self, KelvoBattleLib::NetMsgResult& message);
};

namespace detail {
template <auto function>
struct Step;
template <class X, class T, void (*function)(X&, T&)>
struct Step<function> {
  using Owner = X;
  static void run(X& self, KelvoBattleLib::NetMsgResult& message) { function(self, static_cast<T&>(message)); }
  static constexpr MessageStep<X> step = {T::Code, run};
};
}  // namespace detail

// Creates the table of a topic. The parameter of each function selects the message:
//   void onLeave(DataStore& store, GuildLeave::Result& message)
template <auto first, auto... functions>
auto messageSteps() {
  using X = typename detail::Step<first>::Owner;
  static constexpr MessageStep<X> all[] = {detail::Step<first>::step, detail::Step<functions>::step...};
  return std::span<const MessageStep<X>>(all);
}

// Combines the tables of all topics into one for all messages that an X handles.
template <class X>
class MessageTable {
 public:
  MessageTable(std::initializer_list<std::span<const MessageStep<X>>> topics) {
    for (auto& topic : topics)
      for (auto& step : topic)
        if (!steps_.emplace(step.code, step.run).second)
          throw Error(format("two steps for the message {0}", step.code));
  }
  void handle(X& self, KelvoBattleLib::NetMsgResult& message) const {
    if (auto step = steps_.find(message.typeCode()); step != steps_.end()) step->second(self, message);
  }

 private:
  std::unordered_map<int, decltype(MessageStep<X>::run)> steps_;
};

}  // namespace Kelvo
