#include "host/HostChecks.h"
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
