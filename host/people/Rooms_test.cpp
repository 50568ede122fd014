/*
 * Tests who gets into a room, who loses the place in it, and what happens between a start and the
 * battle. Some tests use a separate Rooms object with invented player ids, which works because
 * creating and joining need no connected player. The others use the host's own rooms, either
 * directly or through requests of clients. A start is followed in two steps: skipping 2 seconds
 * passes the delay of 1 before the announcement, and skipping 6 more passes the countdown of 5.
 * Players must become ready between the two.
 */
#include "host/people/Rooms.h"

#include "host/fields/FieldChecks.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/items/WarehouseMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"
#include "TovakCoreLib/base/Format.h"

namespace host {

// Fills a room until the first refusal. The lair has the limit of the game parameters, while the
// chaos cave isn't a party dungeon in this sense and has the general limit of five.
TEST_F(LocalServer, DungeonLimitsTheSizeOfARoom) {
  auto places = [&](const char* dungeon) {
    Rooms rooms(*host);
    auto room = rooms.create(1, dungeon, 0)->roomId;
    uint64_t inside = 1;
    while (rooms.join(inside + 1, room)->result == DungeonQueue_Enqueue::ResultCode::Success) ++inside;
    return inside;
  };
  EXPECT_EQ(places("lair_monday"), 4);
  EXPECT_EQ(places("chaoscave"), 5);
}

// Player 1 opens a room, 2 to 4 fill it, and 5 finds no place and opens the second.
TEST_F(LocalServer, PlayersWhoFindOnlyFullRoomsOpenAnother) {
  Rooms rooms(*host);
  for (uint64_t id = 1; id <= 5; ++id)
    EXPECT_EQ(rooms.find(id, "lair_monday", 0, true)->result, DungeonQueue_Enqueue::ResultCode::Success);
  EXPECT_EQ(rooms.all().size(), 2u);
}

TEST_F(LocalServer, PlayersFindOnlyPublicRoomsOfTheirDifficulty) {
  using enum DungeonQueue_Enqueue::ResultCode;
  Rooms rooms(*host);
  auto room = rooms.create(1, "lair_monday", 1)->roomId;
  // Passes false for createIfNotExist, so that a failed search shows in the result instead of
  // opening a room.
  auto find = [&](int difficulty) { return rooms.find(2, "lair_monday", difficulty, false)->result; };
  EXPECT_EQ(find(0), RoomIsNotExists);
  rooms.setOptions(1, false, false);
  EXPECT_EQ(find(1), RoomIsNotExists);
  rooms.setOptions(1, true, false);
  // Gives player 2 a room of his own, which must close when the search takes him to the other one.
  rooms.create(2, "lair_monday", 0);
  EXPECT_EQ(find(1), Success);
  ASSERT_EQ(rooms.all().size(), 1u) << "a player is only in one room";
  EXPECT_EQ(rooms.all()[0].id, room);
}

using GuildRooms = QuietServer;

// A shared battle id is the sign that two guilds have been matched. Ben's room keeps its own id
// and goes on searching. Cora could meet either room, but gets Ann's, which is the older one.
TEST_F(GuildRooms, GuildsNeverFightAgainstThemselves) {
  auto search = [&](const char* name, const char* guild) {
    auto id = create(name, guild)->Id();
    host->rooms.create(id, "bannerfield", 0);
    host->rooms.start(id);
    return host->rooms.roomOf(id)->battleId;
  };
  auto battle = search("Ann", "Harbour");
  EXPECT_NE(search("Ben", "Harbour"), battle);
  EXPECT_EQ(search("Cora", "Millers"), battle);
}

TEST_F(LocalServer, TurningOnAutoStartStartsAFullRoom) {
  std::vector<decltype(guest(0))> clients;
  for (int i = 0; i < 5; ++i) {
    auto& client = *clients.emplace_back(guest(5 + i));
    play(client, create(client, format("Ann{0}", i).c_str())->teamId);
    client.ask(EnterBattleState());
    DungeonQueue_Enqueue entry;
    // This isn't a party dungeon, so it takes all five clients to fill the room. The first of them
    // opens it and is its leader.
    entry.dungeonId = "showdownsingle";
    client.ask(entry);
  }
  DungeonRoomChangeOption wish;
  wish.isAutoStart = true;
  clients[0]->send(wish);
  // The last to join must see both messages in this order, the changed option before the start.
  EXPECT_TRUE(clients[4]->next<DungeonRoomChangeOption::Notify>()->isAutoStart);
  EXPECT_TRUE(clients[4]->next<DungeonRoomStart::FindingMatchNotify>());
}

// Goes through the refusals of an invitation, from the level to the lost connection. Each new
// obstacle is checked earlier in invite() than the one before it, so it shows although the earlier
// one remains.
TEST_F(LocalServer, AdmitsNobodyBelowTheRequiredLevel) {
  auto ann = guest(5), ben = guest(6);
  auto annId = play(*ann, create(*ann, "Ann")->teamId)->Id(), benId = play(*ben, create(*ben, "Ben")->teamId)->Id();
  for (auto* client : {ann.get(), ben.get()}) client->ask(EnterBattleState());
  host->loop.post([&] { host->findTeam(annId)->team->team->level = 15; });
  DungeonRoomCreate room;
  room.dungeonId = "lair_monday";
  DungeonRoomInvite call;
  call.roomId = ann->ask(room)->roomId;
  call.invitee = benId;
  EXPECT_EQ(ann->ask(call)->result, DungeonRoomInvite::ResultCode::ContentLocked);
  DungeonQueue_Enqueue entry;
  entry.roomId = call.roomId;
  for (auto* dungeon : {"lair_monday", "showdownsingle"}) {
    entry.dungeonId = dungeon;
    // Entering a room directly is refused with an error, where an invitation returns a result
    // code.
    EXPECT_THROW(ben->ask(entry), Error) << dungeon;
  }
  host->loop.post([&] { host->findTeam(benId)->team->team->level = 15; });
  EXPECT_EQ(ann->ask(call)->result, DungeonRoomInvite::ResultCode::Success);
  host->loop.call([&] {
    auto content = Data::row<FieldTable>("lair_monday")->GetContentType();
    auto today = TimeUtil::getGameDay();
    auto& guest = *host->findTeam(benId)->team;
    // Uses up all of today's tickets, however many there are.
    guest.UseSimpleTicket(content, today, guest.GetTicketRemain(content, today));
  });
  EXPECT_EQ(ann->ask(call)->result, DungeonRoomInvite::ResultCode::NoTicket);
  // Ben still has no ticket, but being in a dungeon is checked first.
  lead(*ben, benId, "hollow");
  EXPECT_EQ(ann->ask(call)->result, DungeonRoomInvite::ResultCode::Busy);
  disconnect(ben, benId);
  EXPECT_EQ(ann->ask(call)->result, DungeonRoomInvite::ResultCode::NotConnected);
}

// A member can lose the place in three ways: by not answering a start, by a ban, and by
// disconnecting. After the first he can simply return; after the ban he needs an invitation.
TEST_F(LocalServer, RoomsLoseMembersWhoAreAwayOrBanned) {
  auto ann = guest(5), ben = guest(6);
  uint64_t benId = 0;
  for (auto [client, name] : {std::pair(ann.get(), "Ann"), {ben.get(), "Ben"}}) {
    // Keeps the id of the last pass, which is Ben's.
    benId = play(*client, create(*client, name)->teamId)->Id();
    client->ask(EnterBattleState());
    host->loop.call([&] { host->findTeam(benId)->team->team->level = 15; });
  }
  DungeonRoomCreate wish;
  DungeonQueue_Enqueue entry;
  entry.dungeonId = wish.dungeonId = "lair_monday";
  entry.roomId = ann->ask(wish)->roomId;
  auto join = [&] { return ben->ask(entry)->result; };
  using enum DungeonQueue_Enqueue::ResultCode;
  EXPECT_EQ(join(), Success);

  DungeonRoomStart go;
  ann->send(go);
  ann->next<DungeonRoomStart::FindingMatchNotify>();
  host->loop.skip(2);
  ann->next<DungeonRoomStart::WillBeStartedNotify>();
  DungeonRoomReady ready;
  ann->send(ready);
  ann->ask(DungeonRoomGetList());  // the server has handled the others when it replies
  // The countdown ends with Ann ready and Ben silent, so he is removed and the start is canceled.
  // Had nobody answered, both would have stayed.
  host->loop.skip(6);
  EXPECT_EQ(ann->next<DungeonRoomLeaveNotify>()->leavingTeam, benId) << "his client hasn't answered";

  EXPECT_EQ(join(), Success);
  DungeonRoomBan ban;
  ban.teamId = benId;
  ann->send(ban);
  ben->next<DungeonRoomBan::Notify>();
  // The ban is reported like a missing room.
  EXPECT_EQ(join(), RoomIsNotExists);
  DungeonRoomInvite call;
  call.invitee = benId;
  // Ann leads the room, so her invitation lifts the ban.
  ann->ask(call);
  EXPECT_EQ(join(), Success);
  ann->ask(DungeonRoomGetList());  // reads all earlier messages
  disconnect(ben, benId);
  EXPECT_EQ(ann->next<DungeonRoomLeaveNotify>()->leavingTeam, benId);
}

TEST_F(LocalServer, PartyEntersTogetherWhenAllAreReady) {
  auto ann = guest(5), ben = guest(6);
  auto annId = play(*ann, create(*ann, "Ann")->teamId)->Id(), benId = play(*ben, create(*ben, "Ben")->teamId)->Id();
  auto& rooms = host->rooms;
  auto roomId = host->loop.call([&] { return rooms.create(annId, "lair_monday", 1)->roomId; });
  auto isWaiting = [&] { return host->loop.call([&] { return rooms.roomOf(annId) != nullptr; }); };
  // Ben joins again if an earlier attempt has cost him his place. Only the given players become
  // ready, after the announcement and before the end of the countdown.
  auto start = [&](std::vector<uint64_t> ready) {
    host->loop.call([&] {
      rooms.join(benId, roomId);
      rooms.start(annId);
    });
    host->loop.skip(2);
    host->loop.call([&] {
      for (auto id : ready) rooms.setReady(id);
    });
  };
  start({annId, benId});
  // Both were ready, so only his leaving prevents the battle. The countdown still runs out, but
  // its id no longer belongs to a room.
  host->loop.call([&] { rooms.leave(benId); });
  host->loop.skip(6);
  EXPECT_TRUE(isWaiting()) << "Ben has left";
  // Ben's earlier answer must not count, as start() forgets it. He is removed again, and Ann stays
  // in the room.
  start({annId});
  host->loop.skip(6);
  EXPECT_TRUE(isWaiting()) << "Ben was only ready for the first start";

  auto content = Data::row<FieldTable>("lair_monday")->GetContentType();
  auto tickets = [&](uint64_t id) {
    return host->findTeam(id)->team->GetTicketRemain(content, TimeUtil::getGameDay());
  };
  int before = host->loop.call([&] { return tickets(benId); });
  start({annId, benId});
  host->loop.skip(6);
  // The room disappears when the battle begins, unlike after a canceled start.
  EXPECT_FALSE(isWaiting());
  host->loop.call([&] {
    for (auto id : {annId, benId}) {
      EXPECT_EQ(host->findTeam(id)->difficulty, 1);
      EXPECT_EQ(host->findTeam(id)->isMaster, id == annId);
      // Each member pays one ticket, not just the leader. Ben's number serves for both, since the
      // two characters are equally new and haven't paid before.
      EXPECT_EQ(tickets(id), before - 1);
    }
  });
}

// The leader could otherwise put the ticket away after opening the room, and use it again.
TEST_F(LocalServer, ChaosDungeonBeginsOnlyWithTheTicket) {
  auto ann = guest(5);
  auto id = play(*ann, create(*ann, "Ann")->teamId)->Id();
  ann->ask(EnterBattleState());
  host->loop.call([&] { host->findTeam(id)->team->inventory->setMaterial(ItemType::Ticket_Chaos1, 1); });
  auto start = [&] {
    CreateTicketDungeon wish;
    wish.itemType = ItemType::Ticket_Chaos1;
    ann->ask(wish);
    DungeonRoomStart go;
    ann->send(go);
    ann->next<DungeonRoomStart::FindingMatchNotify>();
    host->loop.skip(2);
    ann->next<DungeonRoomStart::WillBeStartedNotify>();
    DungeonRoomReady ready;
    ann->send(ready);
    ann->ask(DungeonRoomGetList());  // the server has handled the others when it replies
  };
  auto move = [&](WAREHOUSE_ACTION_TYPE way) {
    WarehouseMaterial request;
    request.item_id = ItemType::Ticket_Chaos1;
    request.count = 1;
    request.actionType = way;
    ann->ask(request);
  };
  start();
  // Ann has already said that she is ready, so the missing ticket is the only reason to cancel.
  // Nobody is removed for it.
  move(WAREHOUSE_ACTION_TYPE::TO_WAREHOUSE);
  host->loop.skip(6);
  ann->next<DungeonRoomStart::CanceledNotify>();
  move(WAREHOUSE_ACTION_TYPE::TO_INVENTORY);
  // Succeeds with the same ticket, which the canceled start hasn't taken.
  start();
  host->loop.skip(6);
  EXPECT_EQ(ann->next<BattleStateNotifyToClient::Result>()->fieldId, "chaoscave");
}

TEST_F(LocalServer, OthersFollowThroughTheGateOfAChaosDungeon) {
  auto ann = guest(5), ben = guest(6);
  auto annId = play(*ann, create(*ann, "Ann")->teamId)->Id(), benId = play(*ben, create(*ben, "Ben")->teamId)->Id();
  for (auto* client : {ann.get(), ben.get()}) client->ask(EnterBattleState());
  auto isTogether = [&] {
    return host->loop.call([&] { return host->findTeam(annId)->field == host->findTeam(benId)->field; });
  };
  // The gate opens where Ann stands, so Ben can find it only if he is in the same field.
  ASSERT_TRUE(isTogether());
  host->loop.call([&] {
    host->findTeam(annId)->team->inventory->setMaterial(ItemType::Ticket_Chaos1, 1);
    host->rooms.create(annId, "chaoscave", 0);
    host->rooms.start(annId);
  });
  host->loop.skip(2);
  host->loop.call([&] { host->rooms.setReady(annId); });
  host->loop.skip(6);
  ann->ask(EnterBattleState());

  ChaosDungeon_StartBattle go;
  host->loop.call([&] {
    // Ben has stayed outside. The gate is found by its type among the entities of his field, and
    // its uid is what the request needs.
    auto& world = host->findTeam(benId)->field->simulation().world();
    for (int i = 0; i < world.getEntityCount(); ++i)
      if (auto gate = world.getEntity(i).as<Chaos>()) go.chaosId = gate->getUid();
  });
  using enum ChaosDungeon_StartBattle::Result::ResultType;
  EXPECT_EQ(ben->ask(go)->result, Success);
  ben->ask(EnterBattleState());
  // Ben wasn't in the room, yet the gate leads him to the same battle as Ann.
  EXPECT_TRUE(isTogether());
  host->loop.skip(0.1f);  // nobody is left beside the gate
  lead(*ben, benId, "camp");
  // Ann is still inside and keeps the gate open, but each player may pass it only once.
  EXPECT_EQ(ben->ask(go)->result, AlreadyEntered);
  // She is the last to leave, after which the gate has to vanish from the field outside.
  lead(*ann, annId, "camp");
  host->loop.skip(0.1f);
  host->loop.call([&] {
    EXPECT_FALSE(host->findTeam(benId)->field->simulation().world().findEntity(go.chaosId))
        << "the gate must close when nobody is left behind it";
  });
  EXPECT_THROW(ben->ask(go), Error);
}

}  // namespace host
