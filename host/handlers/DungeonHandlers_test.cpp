#include <future>

#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"

namespace host {

TEST_F(LocalServer, StayingInAMineUsesUpItsTime) {
  auto clock = TimeUtil::GetTickProvider();
  auto skipToMidnight = [&](int secondsAfter) {
    host->loop.post([=] {
      int64_t left = TimeUtil::GetRemainUSec(TimeUtil::getNextGameDayUsec());
      clock->AddTestTick((left + secondsAfter) * ticksPerSecond);
    });
  };
  skipToMidnight(5);  // so that the first part never reaches midnight
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  auto stay = [&](int seconds) {
    lead(*client, id, "oremine");
    host->loop.post([=] { clock->AddTestTick(seconds * ticksPerSecond); });
  };
  int dailySeconds = TicketSchema::getDefault(ContentType::Battle_ResourceDungeon);
  stay(dailySeconds / 2);
  WarpToField home;
  client->send(home);
  int left = client->next<TicketUsedNotify>()->ticket->getRemain(TimeUtil::getGameDay());
  EXPECT_NEAR(left, dailySeconds / 2, 5);
  stay(left);
  client->next<ResourceDungeon_Alarm_KickOut>();
  EXPECT_EQ(client->next<BattleStateNotifyToClient::Result>()->fieldId, "camp");

  skipToMidnight(-5);
  stay(10);
  client->next<ResourceDungeon_AcquisitionDailyReset>();
}

TEST_F(LocalServer, StrangersMeetOnlyWherePlayersFightEachOther) {
  std::unique_ptr<PlainClient> clients[] = {guest(5), guest(6)};
  std::vector<uint64_t> ids;
  for (auto& client : clients) {
    ids.push_back(play(*client, create(*client, ids.empty() ? "Ann" : "Ben")->teamId)->Id());
    client->ask(EnterBattleState());
  }
  for (auto [dungeon, meet] : {std::pair("hollow", false), {"duelhall", true}}) {
    for (auto& client : clients) {
      NormalDungeon_StartBattle start;
      start.dungeonId = dungeon;
      client->ask(start);
      client->ask(EnterBattleState());
    }
    std::promise<std::pair<bool, size_t>> found;
    host->loop.post([&] {
      found.set_value({host->fieldOf(ids[0]) == host->fieldOf(ids[1]), host->parties.companionsOf(ids[0]).size()});
    });
    EXPECT_EQ(found.get_future().get(), std::pair(meet, size_t(0))) << dungeon << ": opponents form no party";
    for (auto& client : clients) {
      client->ask(WarpToField());
      client->ask(EnterBattleState());
    }
  }
}

TEST_F(LocalServer, DungeonsCannotBeEnteredByWarping) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  WarpToField way;
  way.fieldId = "vault";
  EXPECT_THROW(client->ask(way), Error) << "warping would skip the checks of level and tickets";
  way.fieldId = "forest";
  client->ask(way);
}

}  // namespace host
