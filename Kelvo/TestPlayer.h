#pragma once
#include "host/HostChecks.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {

// A second player on the server of a PlayTest, in the first field. It sends and receives messages, but runs no client.
struct TestPlayer {
  TestPlayer(const host::Host& server, const char* name) : client(host::signIn(server, 99)) {
    CreateTeam wish;
    wish.teamname = name;
    wish.raceType = RaceType("Saint");
    wish.skipTutorial = true;
    SelectTeam choice;
    choice.teamId = id = client->ask(wish)->teamlist.last()->teamId;
    client->ask(choice);
    client->ask(EnterBattleState());
  }
  template <class Request>
  void send(Request request) {
    client->send(request);
  }

  std::unique_ptr<host::PlainClient> client;
  uint64_t id = 0;
};

}  // namespace Kelvo
