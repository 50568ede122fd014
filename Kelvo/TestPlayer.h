#pragma once
#include "host/HostChecks.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/messages/session/CharacterMessages.h"
#include "KelvoBattleLib/messages/session/SignInMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace Kelvo {

// A second player on the server of a PlayTest, in the first field. It sends and receives messages, but runs no client.
struct TestPlayer {
  TestPlayer(host::Host& server, const char* name) {
    Auth who;
    who.userNid = 99;
    who.packetver = SerializerHelper::version;
    AuthToGameServer come;
    come.userNid = who.userNid;
    come.otp = host::PlainClient("127.0.0.1:" + std::to_string(server.loginPort)).ask(who)->otp;
    client = std::make_unique<host::PlainClient>(server.gameAddress.str());
    client->authKey = client->ask(come)->authKey.reveal();
    CreateTeam wish;
    wish.teamname = name;
    wish.raceType = RaceType("Saint");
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
