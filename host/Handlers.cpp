#include "host/Handlers.h"

#include <unordered_map>

#include "host/Host.h"

namespace host {

void detail::checkManager(const Visitor& visitor) {
  if (!visitor.host.managers) throw Refusal("not_manager");
}

void checkWritten(const Text& text) {
  constexpr int longest = 1000;
  if (text.length() > longest) throw Refusal("text.toolong");
}

struct Topic {
  Handlers (*handlers)();
  Asker least = Asker::Player;
};
static constexpr Topic topics[] = {
    {signInHandlers, Asker::Anybody},
    {characterHandlers, Asker::Guest},
    {newsHandlers, Asker::Guest},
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

const Handler* findHandler(int code, Asker asker) {
  struct Entry {
    const Handler* handler;
    Asker least;
  };
  static const auto all = [] {
    std::unordered_map<int, Entry> found;
    for (auto& topic : topics)
      for (auto& handler : topic.handlers())
        if (!found.emplace(handler.code, Entry{&handler, topic.least}).second)
          throw Error("two handlers for the request " + std::to_string(handler.code));
    return found;
  }();
  auto found = all.find(code);
  return found == all.end() || asker < found->second.least ? nullptr : found->second.handler;
}

}  // namespace host
