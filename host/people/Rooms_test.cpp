#include "host/people/Rooms.h"

#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "TovakCoreLib/base/Format.h"

namespace host {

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

TEST_F(LocalServer, TurningOnAutoStartStartsAFullRoom) {
  std::vector<decltype(guest(0))> clients;
  for (int i = 0; i < 5; ++i) {
    auto& client = *clients.emplace_back(guest(5 + i));
    play(client, create(client, format("Ann{0}", i).c_str())->teamId);
    client.ask(EnterBattleState());
    DungeonQueue_Enqueue entry;
    entry.dungeonId = "showdownsingle";
    client.ask(entry);
  }
  DungeonRoomChangeOption wish;
  wish.isAutoStart = true;
  clients[0]->send(wish);
  EXPECT_TRUE(clients[4]->next<DungeonRoomStart::FindingMatchNotify>());
}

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
    EXPECT_THROW(ben->ask(entry), Error) << dungeon;
  }
  host->loop.post([&] { host->findTeam(benId)->team->team->level = 15; });
  EXPECT_EQ(ann->ask(call)->result, DungeonRoomInvite::ResultCode::Success);
}

}  // namespace host
