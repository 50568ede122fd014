/*
 * Drives travel between fields through test clients of a local server: paid warps, gates, portals
 * and channels. A character is created, enters play and is brought to a field by lead; then
 * requests go out with ask, where a refusal arrives as a thrown Error. The tests read and change
 * the server's own state inside host->loop.call, so this happens on its loop and not beside it.
 * After a channel change they send EnterBattleState before they look at the result.
 */
#include "host/fields/Field.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/people/PartyMessages.h"
#include "KelvoBattleLib/messages/world/BattleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace host {

TEST_F(LocalServer, WarpingCostsPoints) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  lead(*client, id, "camp");
  // The price comes from the tables, so the test doesn't depend on a particular number.
  int cost = Data::table<FieldTable>()->getWarpCost(*Data::row<FieldTable>("camp"), *Data::row<FieldTable>("ridge"));
  ASSERT_GT(cost, 0);
  auto row = host->loop.call([&] { return host->accounts.character(id)->team; });
  auto setPoints = [&](int count) { host->loop.call([&] { row->warppoint = count; }); };
  WarpToField warp;
  warp.fieldId = "ridge";
  warp.useWarpPoint = true;
  // One point short must be refused. With a price of 10, 9 points fail, and 12 points leave
  // exactly 2.
  setPoints(cost - 1);
  EXPECT_THROW(client->ask(warp), Error);
  setPoints(cost + 2);
  client->ask(warp);
  EXPECT_EQ(host->loop.call([&] { return row->warppoint; }), 2);
}

TEST_F(LocalServer, GatesLeadToTheGateBack) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  lead(*client, id, "forest");
  WarpToField gate;
  gate.fieldId = "ridge";
  client->ask(gate);
  client->ask(EnterBattleState());
  auto place = host->loop.call([&] { return host->fieldOf(id)->hero(id)->getPos(); });
  // The gate back is the NPC of the ridge whose arg names the field that the hero came from. The
  // ridge needs such an NPC, since the pointer is used without a check.
  auto back = Data::row<FieldTable>("ridge")->npcs.getIf([](auto& npc) { return npc->arg == "forest"; });
  EXPECT_LT(Vector3::Distance(place, back->pos), 5);
}

TEST_F(LocalServer, PortalsMoveHeroesWhoAreNear) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  lead(*client, id, "camp");
  auto moveTo = [&](const Vector3& place) { host->loop.call([&] { host->fieldOf(id)->hero(id)->setPos(place); }); };
  WarpToPortal portal;
  portal.portalId = "camp_garden";
  moveTo({0, 0, 17});
  EXPECT_THROW(client->ask(portal), Error);
  // This place is about 6.8 units from the expected exit, so a hero who hasn't moved can't pass
  // the check below.
  moveTo({-4, 0, -4});
  client->ask(portal);
  pass(0.2);
  auto place = host->loop.call([&] { return host->fieldOf(id)->hero(id)->getPos(); });
  EXPECT_LT(Vector3::Distance(place, {-6, 0, -10.5f}), 1);
}

TEST_F(LocalServer, ChannelsSeparatePlayersOfAField) {
  auto ann = guest(5), bob = guest(6);
  auto annId = play(*ann, create(*ann, "Ann")->teamId)->Id(), bobId = play(*bob, create(*bob, "Bob")->teamId)->Id();
  lead(*ann, annId, "forest");
  lead(*bob, bobId, "forest");
  // Channels of one field are separate Field objects, so comparing the pointers tells whether the
  // two share a channel.
  auto areTogether = [&] { return host->loop.call([&] { return host->fieldOf(annId) == host->fieldOf(bobId); }); };
  auto place = [&] { return host->loop.call([&] { return host->fieldOf(annId)->hero(annId)->getPos(); }); };
  EXPECT_TRUE(areTogether());
  auto before = place();
  ChangeFieldChannel change;
  change.newChannelNumber = 1;
  EXPECT_EQ(ann->ask(change)->channelNumber, 1);
  EXPECT_EQ(ann->ask(EnterBattleState())->channelNumber, 1);
  EXPECT_FALSE(areTogether());
  EXPECT_LT(Vector3::Distance(place(), before), 1);
  // Bob is still in channel 0 and Ann in channel 1, while channel 2 is empty.
  EXPECT_EQ(bob->ask(FieldChannelInfo())->channelUserCounts, (List<int>{1, 1, 0}));
  PartyCreate party;
  PartyInvite call;
  call.targetId = bobId;
  ann->send(party);
  ann->send(call);
  EXPECT_EQ(bob->next<PartyInvite::Notify>()->invitationChannelNumber, 1) << "Bob can follow";
  host->loop.skip(1);  // states are sent once a second
  EXPECT_EQ(ann->next<PartyMemberStateNotify>()->state->channelNumber, 1);

  // The old client must be gone before a new one with the same guest number enters the game with
  // the same character.
  ann.reset();
  ann = guest(5);
  play(*ann, annId);
  EXPECT_EQ(ann->ask(EnterBattleState())->channelNumber, 1) << "after a lost connection";
  change.newChannelNumber = 3;
  EXPECT_THROW(ann->ask(change), Error) << "there are three";
  change.newChannelNumber = 0;
  ann->ask(change);
  ann->ask(EnterBattleState());
  EXPECT_TRUE(areTogether());

  change.newChannelNumber = 2;
  host->loop.call([&] {
    auto& field = *host->fieldOf(annId);
    field.kill(*field.hero(annId), *field.hero(bobId));
  });
  EXPECT_THROW(ann->ask(change), Error) << "would revive her";
  lead(*bob, bobId, "hollow");
  // Bob's request isn't expected to throw, unlike Ann's. What counts is that he still has a field
  // afterwards.
  bob->ask(change);
  EXPECT_TRUE(host->loop.call([&] { return host->fieldOf(bobId); })) << "must stay in the dungeon";
}

TEST_F(LocalServer, FullChannelsTakeNobodyElse) {
  // The server runs in this process and reads the same table row, so changing it here changes the
  // limit of the channels.
  auto& forest = const_cast<FieldData&>(*Data::row<FieldTable>("forest"));
  int room = std::exchange(forest.maxUser, 1);
  std::unique_ptr<PlainClient> clients[] = {guest(5), guest(6), guest(7), guest(8)};
  const char* names[] = {"Ann", "Bob", "Cat", "Dan"};
  int channels[] = {0, 1, 2, 0};  // Dan finds all of them full
  uint64_t ids[4];
  for (int i = 0; i < 4; ++i) {
    ids[i] = play(*clients[i], create(*clients[i], names[i])->teamId)->Id();
    lead(*clients[i], ids[i], "forest");
    EXPECT_EQ(clients[i]->ask(EnterBattleState())->channelNumber, channels[i]) << names[i];
  }
  ChangeFieldChannel change;
  // Bob fills channel 1, so Ann gets in only after he has been disconnected.
  change.newChannelNumber = 1;
  EXPECT_THROW(clients[0]->ask(change), Error);
  disconnect(clients[1], ids[1]);
  EXPECT_EQ(clients[0]->ask(change)->channelNumber, 1);
  // The row outlives this test, and later ones would otherwise find room for one player per
  // channel.
  forest.maxUser = room;
}

}  // namespace host
