/*
 * Tests that cheat messages work for managers and are refused to everybody else. Each test
 * connects a guest to a local server, creates a character and plays it before it tries any cheat.
 * The tests for managers set options.managers and restart before the guest connects, so that the
 * running server has the option. Results are checked in the replies and notices, or by reading the
 * server's own state inside host->loop.call.
 */
#include "host/Handlers.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/messages/server/CheatItemMessages.h"
#include "KelvoBattleLib/messages/server/CheatMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

TEST_F(LocalServer, OnlyManagersCheat) {
  auto client = guest(5);
  client->timeout = std::chrono::seconds(10);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  int cheats = 0;
  for (auto& entry : typesOf(TypeSet::Messages)) {
    // Picks the messages by name, so a new cheat message is covered as soon as it has a handler
    // for players. They are sent with default content, since the refusal must not depend on it.
    if (!entry.type->name.starts_with("Cheat") || !findHandler(entry.code, AccessLevel::Player)) continue;
    client->send(*entry.type->make().as<NetMsgBase>());
    ASSERT_EQ(client->next<ServerError>()->msg, "not_manager") << entry.type->name;
    ++cheats;
  }
  // Without this, the test would pass if the filter above matched nothing.
  EXPECT_GT(cheats, 0);
}

TEST_F(LocalServer, ManagersReceiveWhatTheyAskForIfItExists) {
  options.managers = true;
  restart();
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  auto team = [&]() -> TeamInfo& { return *host->accounts.character(id); };
  CheatItem stones;
  stones.type = ItemType(-1);
  stones.count = 5;
  EXPECT_THROW(client->ask(stones), Error);
  stones.type = parseEnum<ItemType>("Guard_Amber");
  client->ask(stones);
  EXPECT_EQ(host->loop.call([&] { return team().inventory->countMaterial(stones.type); }), 5);

  CheatPoint level;
  level.type = RewardType::Level;
  // A level outside the range must be refused at both ends, while 20 is accepted below.
  for (int number : {0, 1000}) {
    level.count = number;
    EXPECT_THROW(client->ask(level), Error) << number;
  }
  level.count = 20;
  client->ask(level);
  EXPECT_EQ(host->loop.call([&] { return team().level(); }), 20);

  CheatServerCommand command;
  command.cmd = "timewarp";
  EXPECT_EQ(client->ask(command)->msg, "unknown: timewarp");
  command.cmd = "maplock";
  command.arg0 = "forest";
  command.arg1 = "Lock";
  client->ask(command);
  EXPECT_EQ(host->loop.call([&] { return host->locks.size(); }), 1);
}

TEST_F(LocalServer, ManagersBeginAndEndEvents) {
  options.managers = true;
  restart();
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  CheatServerCommand command;
  command.cmd = "createtestevent";
  client->ask(command);
  EventDataRewardRequest claim;
  // The event's id is taken from the notice that the server sent at its start, and the notice of
  // its end must name the same id.
  claim.eventId = client->received<EventData_NewData>()->eventDataInfos[0]->eventId;
  claim.day = 1;
  client->ask(GetEventDataList());
  EXPECT_EQ(client->ask(claim)->rewards.size(), 1);
  command.cmd = "cleartestevents";
  client->ask(command);
  EXPECT_EQ(client->received<EventData_DeleteData>()->eventIds, List<uint64_t>{claim.eventId});
}

}  // namespace host
