/*
 * Plays through the events on a local server by moving its clock and asking as a client would. The
 * fixture puts the clock at the start of a run before Ann signs in, so each test knows which day
 * she is on. Tests touch the server's own data only inside loop.call(), and check what the client
 * is told or what ann() holds afterwards.
 */
#include "host/Events.h"

#include "host/BagChecks.h"
#include "host/fields/Field.h"
#include "host/Goals.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/quests/AchievementMessages.h"
#include "KelvoBattleLib/messages/quests/EventMessages.h"
#include "KelvoBattleLib/messages/quests/QuestMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/messages/stores/StoreMessages.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"

namespace host {

namespace {

// Ann plays on the first day of all events.
struct RunningEvents : LocalServer {
  RunningEvents() {
    // Has to be set before the restart, so that the server comes up with its events.
    options.news = true;
    restart();
    // On day 30 this adds 28 - 2 = 26 and lands on day 56. On a multiple of 28 it goes a full run
    // ahead.
    pass(duration - TimeUtil::getGameDay() % duration);
    client = guest(5);
    id = play(*client, create(*client, "Ann")->teamId)->Id();
  }
  void pass(int days) const {
    // A single jump however many days it covers, so the server notices one new day.
    host->loop.post([=] { TimeUtil::GetTickProvider()->AddTestTick(days * ticksPerDay); });
    host->loop.skip(1);  // the server checks the day once a second
  }
  TeamInfo& ann() const { return *host->accounts.character(id); }

  static constexpr int duration = 28;
  std::unique_ptr<PlainClient> client;
  uint64_t id = 0;
};

TEST_F(RunningEvents, CountDaysOfPlayersOnlineAtMidnightUntilTheyEnd) {
  uint32_t end = 0;
  // Each pair is the days that pass and the attendance day seen then. A jump of 7 days moves it
  // from 3 to 4 only, 7 is the last reward and stays, and 28 more days lead into the next run,
  // back at 1.
  for (auto [days, seen] : {std::pair(1, 2), {1, 3}, {7, 4}, {1, 5}, {1, 6}, {1, 7}, {1, 7}, {duration, 1}}) {
    pass(days);
    auto event = client->next<EventData_NewData>()->eventDataInfos.first();
    auto record = client->ask(GetEventDataList())->eventUserInfo->eventList.first();
    EXPECT_EQ(record->day, seen);
    // The end differs from the one before it in the first round, where `end` is still 0, and in
    // the last, where a new run has begun.
    EXPECT_EQ(std::exchange(end, event->endTime) == event->endTime, seen > 2) << seen;
  }
}

TEST_F(RunningEvents, AreAnnouncedOnceAfterSigningInButNotToNewPlayers) {
  auto isTold = [&] {
    // Forgets earlier messages, so that only what arrives along with this request is looked at.
    client->others.clear();
    client->ask(GetEventDataList());
    return std::ranges::any_of(client->others,
                               [](auto& message) { return message && message->typeCode() == Notice_DirectMsg::Code; });
  };
  EXPECT_FALSE(isTold());
  constexpr int64_t firstLesson = 2;
  // Any bit besides that of the opening scene ends her time as a newcomer. She then signs in
  // again, as the notice belongs to signing in.
  host->loop.call([&] { ann().team->tutorialState = firstLesson; });
  client = guest(5);
  play(*client, id);
  EXPECT_TRUE(isTold());
  client->ask(EnterBattleState());
  EXPECT_FALSE(isTold());
  EXPECT_TRUE(host->loop.call([&] { return host->fieldOf(id)->hasLuckyHours; }));
}

TEST_F(RunningEvents, PayTheRewardOfEachDayOnce) {
  client->ask(GetEventDataList());
  for (int i = 0; i < 2; ++i) pass(1);
  auto gold = [&] { return host->loop.call([&] { return ann().team->gold; }); };
  auto before = gold();
  EventDataRewardRequest claim;
  claim.eventId = 1;
  // She is on day 3. Claiming day 2 also pays day 1, hence two rewards, and day 3 then adds one.
  for (auto [day, rewards] : {std::pair(2, 2), {3, 1}}) {
    claim.day = uint8_t(day);
    EXPECT_EQ(client->ask(claim)->rewards.size(), rewards) << "includes earlier days";
    EXPECT_THROW(client->ask(claim), Error);
  }
  // Days 1 and 3 pay gold; day 2 pays potions.
  EXPECT_EQ(gold(), before + 100 + 300);
}

TEST_F(RunningEvents, MailRewardsWhenTheBagIsFull) {
  constexpr int soupForAll = 7;
  // Leaves no room for the soup, so it has to come by mail, under the title of the event.
  host->loop.call([&] { fillWithBelts(ann()); });
  EventDataRewardRequest claim;
  claim.eventId = soupForAll;
  claim.day = 1;
  client->ask(claim);
  EXPECT_TRUE(latestMails(*client).any([](auto& mail) { return mail->title == "Soup for all"; }));
}

TEST_F(RunningEvents, OpenTheirQuestsOnceADay) {
  AcceptQuest first, second;
  first.questId = 801;
  second.questId = 802;
  client->ask(EnterBattleState());
  EXPECT_EQ(client->ask(GetSpecialInfoList())->specialInfolist.last()->eventId, Events::quests()->eventId);
  EXPECT_THROW(client->ask(second), Error) << "follows the first one";
  client->ask(first);
  host->loop.call([&] {
    // Goes on until no special quest advances any more, which completes the whole chain and with
    // it the event.
    while (host->fieldOf(id)->advanceQuests(id, [](auto& quest, auto&) { return quest.questId > 800; })) {
    }
    EXPECT_FALSE(ann().quest->HasSpecialQuest());
  });
  auto record = client->next<EventAchievementChangeNotify>()->eventList.first();
  EXPECT_EQ(record->rewardedDay, record->day) << "the journal shows the quests as completed";
  EXPECT_THROW(client->ask(first), Error);
  pass(1);
  EXPECT_NO_THROW(client->ask(first));
}

TEST_F(RunningEvents, CountOnlyTheTaskOfTheDayForAPremiumPass) {
  client->ask(GetEventDataList());
  auto killOne = [&] {
    host->loop.call([&] { Goals::count(ann(), AchievementTaskType::KillMonsterAny); });
    std::vector<int> progress;
    auto news = client->next<EventAchievementChangeNotify>();
    // Only passes have ids above 1000. The great hunt counts the same kill and would otherwise
    // show up here.
    for (auto& record : news->eventList)
      if (record->eventId > 1000) progress.push_back(record->getProgressByPos(0));
    return progress;
  };
  EXPECT_EQ(killOne(), std::vector{1}) << "days 4 and 7 also ask for kills";
  host->loop.call([&] { ann().cash->cash_free = 100; });
  BuyItem purchase;
  purchase.storeId = "premiumpass_1";
  purchase.amount = 1;
  EXPECT_EQ(client->ask(purchase)->result, BuyItem::ResultType::Ok);
  // The paid track took over the 1 from the free one when it was bought, so this kill brings both
  // to 2.
  EXPECT_EQ(killOne(), std::vector({2, 2})) << "the paid rewards also count what was done before";
}

}  // namespace
}  // namespace host
