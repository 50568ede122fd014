#include "host/Handlers.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace host {

TEST_F(LocalServer, OnlyManagersCheat) {
  auto client = guest(5);
  client->timeout = std::chrono::seconds(10);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  int cheats = 0;
  for (auto& entry : typesOf(TypeSet::Messages)) {
    if (!entry.type->name.starts_with("Cheat") || !findHandler(entry.code, AccessLevel::Player)) continue;
    client->send(*entry.type->make().as<NetMsgBase>());
    ASSERT_EQ(client->next<ServerError>()->msg, "not_manager") << entry.type->name;
    ++cheats;
  }
  EXPECT_GT(cheats, 0);
}

}  // namespace host
