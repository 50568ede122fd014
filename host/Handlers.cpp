/*
 * Finds the handler of a request and provides checks that handlers share. The topics' tables are
 * merged into one map from request code to handler and access level at the first lookup. The
 * checks throw a Refusal, so a handler can call them before it changes anything.
 */
#include "host/Handlers.h"

#include <algorithm>
#include <unordered_map>

#include "host/Host.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace host {

void detail::checkManager(const ClientSession& session) {
  if (!session.host.managers) throw Refusal("not_manager");
}

void checkTextLength(const Text& text) {
  constexpr int maxLength = 1000;
  if (text.length() > maxLength) throw Refusal("text.toolong");
}

void checkFrequency(ClientSession& session) {
  constexpr int64_t atOnce = 50, pause = 1;  // messages; seconds for each further one
  int64_t now = TimeUtil::GetCurrentUSec();
  // messagesUntil moves one second ahead per message but never lags more than 50 seconds behind.
  // After a quiet time, at second 1000, the first message sets it to 951 and the fiftieth to 1000;
  // the next would need 1001 and is refused. A refusal stores nothing, so it doesn't prolong the
  // wait.
  auto next = std::max(session.messagesUntil, now - atOnce) + pause;
  if (next > now) throw Refusal("message.toooften");
  session.messagesUntil = next;
}

bool allows(const Host& host, uint64_t teamId, bool OptionSchema::* permission) {
  auto team = host.accounts.character(teamId);  // null for server-controlled characters, who allow everything
  return !team || (*team->options).*permission;
}

void checkAllowed(const Host& host, uint64_t teamId, bool OptionSchema::* permission) {
  if (!allows(host, teamId, permission)) throw Refusal("player.notallowed");
}

// A topic listed without a level requires a character.
struct Topic {
  Handlers (*handlers)();
  AccessLevel required = AccessLevel::Player;
};
static constexpr Topic topics[] = {
    {signInHandlers, AccessLevel::Anybody},
    {characterHandlers, AccessLevel::Guest},
    {newsHandlers, AccessLevel::Guest},
    {achievementHandlers},
    {arenaHandlers},
    {bagHandlers},
    {battleHandlers},
    {chatHandlers},
    {cheatHandlers},
    {collectionHandlers},
    {craftHandlers},
    {dungeonHandlers},
    {enhancementHandlers},
    {eventHandlers},
    {eventShopHandlers},
    {exchangeHandlers},
    {familyHandlers},
    {friendHandlers},
    {guildBattleHandlers},
    {guildHandlers},
    {mailHandlers},
    {partyHandlers},
    {peopleHandlers},
    {petHandlers},
    {questHandlers},
    {settingHandlers},
    {skillHandlers},
    {storageHandlers},
    {storeHandlers},
    {unionHandlers},
    {worldHandlers},
};

const Handler* findHandler(int code, AccessLevel level) {
  struct Entry {
    const Handler* handler;
    AccessLevel required;
  };
  static const auto all = [] {
    std::unordered_map<int, Entry> found;
    // A code used twice makes the first lookup fail, instead of one handler silently hiding the
    // other.
    for (auto& topic : topics)
      for (auto& handler : topic.handlers())
        if (!found.emplace(handler.code, Entry{&handler, topic.required}).second)
          throw Error("two handlers for the request " + std::to_string(handler.code));
    return found;
  }();
  auto found = all.find(code);
  // The comparison relies on the order of AccessLevel, from Anybody up to Player.
  return found == all.end() || level < found->second.required ? nullptr : found->second.handler;
}

}  // namespace host
