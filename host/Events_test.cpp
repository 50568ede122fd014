#include "host/Events.h"

#include "host/Goals.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace host {

TEST_F(LocalServer, CountsDaysOfPlayersOnlineAtMidnightUntilTheEventEnds) {
  options.news = true;
  restart();
  auto clock = TimeUtil::GetTickProvider();
  auto pass = [&](int days) {
    host->loop.post([=] { clock->AddTestTick(days * ticksPerDay); });
    host->loop.skip(1);  // the server checks the day once a second
  };
  constexpr int duration = 28;
  pass(duration - TimeUtil::getGameDay() % duration);  // to the first day of the events
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  uint32_t end = 0;
  for (auto [days, seen] : {std::pair(1, 2), {1, 3}, {7, 4}, {duration, 1}}) {
    pass(days);
    auto event = client->next<EventData_NewData>()->eventDataInfos.first();
    auto record = client->ask(GetEventDataList())->eventUserInfo->eventList.first();
    EXPECT_EQ(record->day, seen);
    EXPECT_EQ(std::exchange(end, event->endTime) == event->endTime, seen > 2) << seen;
  }
}

TEST_F(LocalServer, EventRewardsArePaidOnce) {
  options.news = true;
  restart();
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  auto gold = [&] { return host->loop.call([&] { return host->accounts.character(id)->team->gold; }); };
  auto before = gold();
  EventDataRewardRequest claim;
  claim.eventId = claim.day = 1;
  client->ask(claim);
  EXPECT_EQ(gold(), before + 100);
  EXPECT_THROW(client->ask(claim), Error);
}

}  // namespace host
