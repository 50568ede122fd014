#pragma once
#include <span>

#include "host/Visitor.h"
#include "KelvoBattleLib/messages/Message.h"

// Who answers which request. A handler gets the visitor and his request, and returns the reply:
//   static Ref<DeleteTeam::Result> deleteTeam(Visitor& visitor, const DeleteTeam& request)
// It returns none, or nothing at all, for a request that isn't answered so. A Refusal tells the client why not.
namespace host {

struct Handler {
  int code;
  void (*handle)(Visitor&, const NetMsgBase&);
};
using Handlers = std::span<const Handler>;

// The text is a key of "errormsgs".
struct Refusal : Error {
  using Error::Error;
};

namespace detail {
template <auto function>
struct Handling;
template <class Answer, class Request, Answer (*function)(Visitor&, const Request&)>
struct Handling<function> {
  static void handle(Visitor& visitor, const NetMsgBase& message) {
    auto& request = static_cast<const Request&>(message);
    if constexpr (std::is_void_v<Answer>)
      function(visitor, request);
    else if (auto reply = function(visitor, request))
      visitor.answer(request, reply);
  }
};
template <class Answer, class Request>
constexpr int codeOf(Answer (*)(Visitor&, const Request&)) {
  return Request::Code;
}
}  // namespace detail

// A topic's table: Handlers bagHandlers() { return handlers<useItem, sellItems>(); }
template <auto... functions>
Handlers handlers() {
  static constexpr Handler rows[] = {{detail::codeOf(functions), &detail::Handling<functions>::handle}...};
  return rows;
}

// Null for a request that nobody answers.
const Handler* findHandler(int code);

// The topics; each has a file of its own and a line in Handlers.cpp.
Handlers signInHandlers();
Handlers characterHandlers();
Handlers worldHandlers();
Handlers battleHandlers();
Handlers settingHandlers();
Handlers newsHandlers();

}  // namespace host
