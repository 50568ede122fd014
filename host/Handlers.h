#pragma once
#include <array>
#include <span>

#include "host/ClientSession.h"
#include "KelvoBattleLib/messages/Message.h"

namespace KelvoBattleLib {
struct OptionSchema;
}

// Request handlers. To handle another request, write a function in the file of its topic in handlers/, and add it to
// the table at the end of that file:
//
//   static Ref<LockPet::Result> lockPet(ClientSession& session, const LockPet& request) {
//     auto pet = session.team->findPet(request.id);
//     if (!pet) throw Refusal("UnknownError");
//     TeamInfo::lockPet(*pet, request.islocked);
//     auto reply = make<LockPet::Result>();
//     reply->islocked = request.islocked;
//     return reply;
//   }
//
// All changes to the character's records are saved before the reply is sent. Record payments in reply->points, since
// the client applies these changes to its own points. `session.hero()` is the player's unit in `session.field`, which
// notifies the other players of its actions. A handler that returns nothing sends no reply, or sends its messages
// itself where their order matters, and calls host.save() if it changes records. If a handler fails unexpectedly, its
// changes are undone.
namespace host {

struct Handler {
  int code;
  void (*handle)(ClientSession&, const NetMsgBase&);
};
using Handlers = std::span<const Handler>;

// Access level that a request requires. A player has an account and a character, `session.team`; a guest only has an
// account.
enum class AccessLevel { Anybody, Guest, Player };

// Thrown to refuse a request. The text is a key of "errormsgs", which tells the player the reason.
struct Refusal : Error {
  using Error::Error;
};

// Refuses text written for other players that is too long. Several such texts must fit into one frame.
void checkTextLength(const Text& text);
// Call for each message that other players receive. Refuses it if the player has just sent many others.
void checkFrequency(ClientSession& session);
// Returns whether the settings of a player allow others to contact the character in this way.
bool allows(const Host& host, uint64_t teamId, bool OptionSchema::* permission);
void checkAllowed(const Host& host, uint64_t teamId, bool OptionSchema::* permission);  // refuses the request if not
// Returns the number of players in each channel of an open field, including those who are still loading it.
List<int> playersInChannels(const Host& host, Ptr<const FieldData> field);
// Maximum size of the list in a reply, in bytes.
constexpr size_t maxListSize = maxFrameLength - 5000;

namespace detail {
template <auto function>
struct Handling;
template <class Answer, class Request, Answer (*function)(ClientSession&, const Request&)>
struct Handling<function> {
  static void handle(ClientSession& session, const NetMsgBase& message) {
    auto& request = static_cast<const Request&>(message);
    if constexpr (std::is_void_v<Answer>)
      function(session, request);
    else if (auto reply = function(session, request))
      session.answer(request, reply);
  }
};

void checkManager(const ClientSession& session);
template <auto function>
struct Guarded;
template <class Answer, class Request, Answer (*function)(ClientSession&, const Request&)>
struct Guarded<function> {
  static Answer answer(ClientSession& session, const Request& request) {
    checkManager(session);
    return function(session, request);
  }
};

template <class Answer, class Request>
constexpr int codeOf(Answer (*)(ClientSession&, const Request&)) {
  return Request::Code;
}
}  // namespace detail

// Creates the table of a topic: Handlers bagHandlers() { return handlers<useItem, sellItems>(); }
template <auto... functions>
Handlers handlers() {
  static constexpr std::array<Handler, sizeof...(functions)> rows{
      {{detail::codeOf(functions), &detail::Handling<functions>::handle}...}};
  return rows;
}
// In that table, forManagers<cheatBuy> refuses the request unless it is sent by a manager.
template <auto function>
constexpr auto forManagers = &detail::Guarded<function>::answer;

// Returns null if the request has no handler, or if it requires a higher access level.
const Handler* findHandler(int code, AccessLevel level);

// The topics. Each has its own file in handlers/ and a line in Handlers.cpp.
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
