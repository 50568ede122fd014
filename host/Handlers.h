#pragma once
#include <array>
#include <span>

#include "host/Visitor.h"
#include "KelvoBattleLib/messages/Message.h"

// Request handlers. To answer one more request, write a function in the file of its topic in handlers/, and add it to
// the table at the end of that file:
//
//   static Ref<LockPet::Result> lockPet(Visitor& visitor, const LockPet& request) {
//     auto pet = visitor.team->findPet(request.id);
//     if (!pet) throw Refusal("UnknownError");
//     TeamInfo::lockPet(*pet, request.islocked);
//     auto reply = make<LockPet::Result>();
//     reply->islocked = request.islocked;
//     return reply;
//   }
//
// Whatever it changes in the character's records is stored before the reply leaves. What it pays goes to reply->points:
// the client takes that from its own. `visitor.hero()` fights in `visitor.field`, which tells the other players. One
// that returns nothing isn't answered, or sends by itself what has to come in a certain order.
namespace host {

struct Handler {
  int code;
  void (*handle)(Visitor&, const NetMsgBase&);
};
using Handlers = std::span<const Handler>;

// Access right of a request. Whoever plays has a character, `visitor.team`, and an account; a guest only has that.
enum class Asker { Anybody, Guest, Player };

// Tells the client why not. The text is a key of "errormsgs".
struct Refusal : Error {
  using Error::Error;
};

// Text that a player writes for others, refused when it can't fit into the frames that hand it on, among others of its
// kind.
void checkWritten(const Text& text);
// Bytes of a reply that its list may take.
constexpr size_t roomForList = maxFrameLength - 5000;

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

void checkManager(const Visitor& visitor);
template <auto function>
struct Guarded;
template <class Answer, class Request, Answer (*function)(Visitor&, const Request&)>
struct Guarded<function> {
  static Answer answer(Visitor& visitor, const Request& request) {
    checkManager(visitor);
    return function(visitor, request);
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
  static constexpr std::array<Handler, sizeof...(functions)> rows{
      {{detail::codeOf(functions), &detail::Handling<functions>::handle}...}};
  return rows;
}
// Among them, forManagers<cheatBuy> answers managers, and refuses everybody else.
template <auto function>
constexpr auto forManagers = &detail::Guarded<function>::answer;

// Null for a request that nobody answers, or not to him.
const Handler* findHandler(int code, Asker asker);

// The topics; each has a file of its own in handlers/ and a line in Handlers.cpp.
Handlers signInHandlers();
Handlers characterHandlers();
Handlers newsHandlers();
Handlers achievementHandlers();
Handlers arenaHandlers();
Handlers bagHandlers();
Handlers battleHandlers();
Handlers chatHandlers();
Handlers cheatHandlers();
Handlers collectionHandlers();
Handlers craftHandlers();
Handlers dungeonHandlers();
Handlers enhancementHandlers();
Handlers eventHandlers();
Handlers eventShopHandlers();
Handlers exchangeHandlers();
Handlers familyHandlers();
Handlers friendHandlers();
Handlers guildBattleHandlers();
Handlers guildHandlers();
Handlers mailHandlers();
Handlers partyHandlers();
Handlers peopleHandlers();
Handlers petHandlers();
Handlers questHandlers();
Handlers settingHandlers();
Handlers skillHandlers();
Handlers storageHandlers();
Handlers storeHandlers();
Handlers unionHandlers();
Handlers worldHandlers();

}  // namespace host
