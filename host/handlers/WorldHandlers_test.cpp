#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace host {

TEST_F(LocalServer, WarpingCostsPoints) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  lead(*client, id, "camp");
  int cost = Data::table<FieldTable>()->getWarpCost(*Data::row<FieldTable>("camp"), *Data::row<FieldTable>("ridge"));
  ASSERT_GT(cost, 0);
  auto row = host->loop.call([&] { return host->accounts.character(id)->team; });
  auto setPoints = [&](int count) { host->loop.call([&] { row->warppoint = count; }); };
  WarpToField warp;
  warp.fieldId = "ridge";
  warp.useWarpPoint = true;
  setPoints(cost - 1);
  EXPECT_THROW(client->ask(warp), Error);
  setPoints(cost + 2);
  client->ask(warp);
  EXPECT_EQ(host->loop.call([&] { return row->warppoint; }), 2);
}

}  // namespace host
