/*
 * Drives a running host through test clients and checks the rules for entering, using and leaving
 * dungeons, the tower, the border field and the guild battlefield. The tests log in one or two
 * guests with new characters, then send requests with ask, which gives the reply or throws the
 * refusal as an Error, or with send, after which next picks out an expected message. Host state
 * such as fields, teams and guilds is reached through tasks on host->loop: post queues one, call
 * also brings back a result. Time passes through pass and loop.skip, or jumps when ticks are added
 * to the clock.
 */
#include "host/fields/Field.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/dungeons/GlobalFieldMessages.h"
#include "KelvoBattleLib/messages/dungeons/ResourceDungeonMessages.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"
#include "KelvoBattleLib/model/items/TicketSchema.h"
#include "KelvoBattleLib/model/progress/ProgressRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/tables/items/ItemNames.h"

namespace host {

TEST_F(LocalServer, StayingInAMineUsesUpItsTime) {
  auto clock = TimeUtil::GetTickProvider();
  // Moves the clock to the given number of seconds after the next game day begins, or before it if
  // the number is negative. The remaining time is worked out inside the posted task, so that it is
  // measured at the moment of the jump.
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
  // Enters the mine, then lets the time jump while the hero is inside. The short skip afterwards
  // gives the loop time to work on the jump before the test goes on.
  auto stay = [&](int seconds) {
    lead(*client, id, "oremine");
    host->loop.post([=] { clock->AddTestTick(seconds * ticksPerSecond); });
    host->loop.skip(1);
  };
  // The daily time is used up in three stays. With 3600 seconds, for example, the first takes
  // 1800, the second 900 and the third 901, which is more than the rest.
  int dailySeconds = TicketSchema::getDefault(ContentType::Battle_ResourceDungeon);
  stay(dailySeconds / 2);
  WarpToField home;
  client->send(home);
  int left = client->next<TicketUsedNotify>()->ticket->getRemain(TimeUtil::getGameDay());
  // The tolerance covers the seconds that pass in the mine besides the jump.
  EXPECT_NEAR(left, dailySeconds / 2, 5);
  stay(left / 2);
  // The time used before the connection ends must still count afterwards, or the third stay would
  // be too short to raise the alarms.
  disconnect(client, id);
  client = guest(5);
  play(*client, id);
  // The extra second makes up for the rounding of both halves: if 1799 seconds are left, the stays
  // take 899 + 900 and use up exactly all of them.
  stay(left / 2 + 1);
  client->next<ResourceDungeon_Alarm_TimeLeft>();
  client->next<ResourceDungeon_Alarm_KickOut>();
  EXPECT_EQ(client->next<BattleStateNotifyToClient::Result>()->fieldId, "camp");

  // Five seconds before midnight, a stay of ten seconds crosses into the new game day while the
  // hero is in the mine.
  skipToMidnight(-5);
  stay(10);
  client->next<ResourceDungeon_AcquisitionDailyReset>();
}

TEST_F(LocalServer, StrangersMeetOnlyWherePlayersFightEachOther) {
  std::unique_ptr<PlainClient> clients[] = {guest(5), guest(6)};
  std::vector<uint64_t> ids;
  for (auto& client : clients) {
    // The list of ids is still empty for the first client, which makes it Ann, and the second one
    // Ben.
    ids.push_back(play(*client, create(*client, ids.empty() ? "Ann" : "Ben")->teamId)->Id());
    client->ask(EnterBattleState());
  }
  // Two players enter the same dungeon one after the other. In the first they must get separate
  // fields, in the second they must share one. The first pair spells out its type so that the
  // second can be a plain brace list.
  for (auto [dungeon, meet] : {std::pair("hollow", false), {"duelhall", true}}) {
    for (auto& client : clients) {
      NormalDungeon_StartBattle start;
      start.dungeonId = dungeon;
      client->ask(start);
      client->ask(EnterBattleState());
    }
    host->loop.call([&] {
      EXPECT_EQ(host->fieldOf(ids[0]) == host->fieldOf(ids[1]), meet) << dungeon;
      EXPECT_TRUE(host->parties.companionsOf(ids[0]).empty()) << dungeon << ": opponents form no party";
    });
    // Both must be out again before the next round, which starts another dungeon with the same
    // heroes.
    for (auto& client : clients) {
      client->ask(WarpToField());
      client->ask(EnterBattleState());
    }
  }
}

TEST_F(LocalServer, DungeonsNeedALevelATicketAndALivingHero) {
  constexpr auto content = ContentType::Battle_NormalDungeon;
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  // Returns the reason that follows the first ": " in the refusal, so a message ending in ":
  // battle.fallen" gives "battle.fallen". An empty string means that the host let the hero in.
  auto refusalOf = [&](const char* dungeon) -> std::string {
    NormalDungeon_StartBattle request;
    request.dungeonId = dungeon;
    try {
      client->ask(request);
      return "";
    } catch (const Error& refusal) {
      return refusal.message().substr(refusal.message().find(": ") + 2);
    }
  };
  EXPECT_EQ(refusalOf("forest"), "UnknownError");
  EXPECT_EQ(refusalOf("vault"), "battle.lowlevel");
  QuestDungeon_StartBattle quest;
  quest.dungeonId = "thornheart";
  EXPECT_THROW(client->ask(quest), Error) << "no quest leads there yet";
  // Uses up the tickets of the day, so that the next refusal is about tickets and not about the
  // level.
  host->loop.call([&] { host->findTeam(id)->team->UseSimpleTicket(content, TimeUtil::getGameDay(), 3); });
  EXPECT_EQ(refusalOf("hollow"), "insufficient_ticket");
  host->loop.call([&] {
    // One paid ticket takes the lack of tickets away as a reason, which leaves the hero's death as
    // the cause of the next refusal. That refusal must not use the ticket up, because the last
    // entry below still needs it.
    host->findTeam(id)->team->AddTicketPaid(content, TimeUtil::getGameDay(), 1);
    auto& field = *host->fieldOf(id);
    field.kill(*field.hero(id), *field.hero(id));
  });
  EXPECT_EQ(refusalOf("hollow"), "battle.fallen");
  client->ask(Revive());
  // Gives the revival time to take effect before the hero tries again.
  pass(4);
  EXPECT_EQ(refusalOf("hollow"), "");
}

TEST_F(LocalServer, EnteringATrialCostsAMinute) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  ExpDungeon_StartBattle start;
  start.dungeonId = "trial0";
  client->send(start);
  // The ticket counts in seconds, so one minute less than the daily amount must remain right after
  // the entry.
  EXPECT_EQ(client->next<TicketUsedNotify>()->ticket->getRemain(TimeUtil::getGameDay()),
            TicketSchema::getDefault(ContentType::Battle_ExpDungeon) - 60);
}

TEST_F(LocalServer, TicketsAreSoldThreeTimesADay) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  auto team = [&]() -> TeamInfo& { return *host->accounts.character(id); };
  host->loop.call([&] {
    // Just enough is given to tell the cases apart: cash for more than three purchases, so that
    // the fourth fails because of the daily limit, and three hourglasses, which pay for one
    // purchase at a price of two.
    team().cash->cash_free = 1'000;
    team().inventory->setMaterial(ItemType::Pray_MoreTime_1, 3);
  });
  AddPaidTickets purchase;
  purchase.contentType = ContentType::Battle_ExpDungeon;
  // Each purchase adds ten minutes: the paid rest grows from 600 to 1200 and then 1800 seconds.
  for (int minutes : {10, 20, 30}) EXPECT_EQ(client->ask(purchase)->ticket->remainPaid, 60 * minutes);
  EXPECT_THROW(client->ask(purchase), Error);
  // Read after the refused fourth purchase, this also shows that a refusal costs nothing: 1000 -
  // 150 = 850.
  EXPECT_EQ(host->loop.call([&] { return team().cash->cash_free; }), 1'000 - 3 * 50);
  purchase.contentType = ContentType::Battle_NormalDungeon;
  client->ask(purchase);
  EXPECT_THROW(client->ask(purchase), Error) << "one hourglass is left, but the price is two";
}

TEST_F(LocalServer, ClimbersMayLeaveTheTower) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  // The tower is closed at the end of a week.
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick((7 - TimeUtil::getGameDay() % 7) * ticksPerDay); });
  client->ask(InfTower_StartBattle());
  client->ask(EnterBattleState());
  InfTower_Exit leave;
  client->send(leave);
  pass(0.2);
  // Leaving without a cleared floor still brings a result, with a record of zero.
  EXPECT_EQ(client->next<InfTower_Result::Result>()->stageRecord, 0);
}

TEST_F(LocalServer, ClimbersKeepTheRewardsOfClearedFloors) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  // Goes on to the next day number that 7 divides: day 10 gets 4 more days and becomes 14, while
  // day 14 gets a full 7 and becomes 21.
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick((7 - TimeUtil::getGameDay() % 7) * ticksPerDay); });
  client->ask(InfTower_StartBattle());
  client->ask(EnterBattleState());
  auto stones = [&] {
    return host->loop.call([&] {
      return host->findTeam(id)->team->inventory->countMaterial(parseEnum<ItemType>("StrengthenStone_Weapon_01"));
    });
  };
  // Counted before the climb, because the reward is checked as a difference.
  auto before = stones();
  pass(1);
  client->next<AreaPreparedNotify>();
  StartArea start;
  client->send(start);
  client->next<AreaStartedNotify>();
  // Kills the monsters that oppose the hero at this moment, then tells whether a floor counts as
  // cleared. Monsters on the hero's own side are spared.
  auto hasCleared = [&] {
    return host->loop.call([&] {
      auto& field = *host->fieldOf(id);
      auto& hero = *field.hero(id);
      auto& world = field.simulation().world();
      for (int i = 0; i < world.getEntityCount(); ++i)
        if (auto unit = world.getEntity(i).as<Monster>(); unit && unit->teamFlag != hero.teamFlag)
          field.kill(*unit, hero);
      return host->findTeam(id)->team->infTower->GetCleared() > 0;
    });
  };
  // Repeating the call also catches monsters that appear later. After 100 rounds of 0.2 seconds
  // the loop gives up, and the check of the record below fails instead of the test hanging.
  for (int i = 0; i < 100 && !hasCleared(); ++i) pass(0.2);
  InfTower_Exit leave;
  client->send(leave);
  pass(3);
  EXPECT_EQ(client->next<InfTower_Result::Result>()->stageRecord, 1);
  EXPECT_EQ(stones(), before + 1);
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

TEST_F(LocalServer, DeadHeroesCanLeaveDungeonsButNotOpenFields) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  // The field is looked up anew at each call, since the hero is in a different one the second
  // time.
  auto kill = [&] {
    host->loop.call([&] {
      auto& field = *host->fieldOf(id);
      field.kill(*field.hero(id), *field.hero(id));
    });
  };
  lead(*client, id, "hollow");
  kill();
  client->ask(WarpToField());
  client->ask(EnterBattleState());
  kill();
  try {
    client->ask(WarpToField());
    FAIL() << "the hero left an open field";
  } catch (const Error& refusal) {
    EXPECT_STREQ(refusal.what(), "the server refuses: battle.fallen") << "the player must see the reason";
  }
}

TEST_F(LocalServer, QueueOfTheBorderFieldLeadsNowhereElse) {
  auto ann = guest(5);
  play(*ann, create(*ann, "Ann")->teamId);
  ann->ask(EnterBattleState());
  // The queue must accept no dungeon but its own kind; the guild battlefield has its own request,
  // which refuses players without a guild.
  GlobalField_EnterWaitingLine line;
  line.dungeonId = "towerfield";
  EXPECT_THROW(ann->ask(line), Error) << "this would skip the checks of level, tickets and guild";
}

TEST_F(LocalServer, DeadHeroesCannotEnterTheBorderField) {
  auto ann = guest(5);
  auto id = play(*ann, create(*ann, "Ann")->teamId)->Id();
  ann->ask(EnterBattleState());
  GlobalField_EnterWaitingLine line;
  line.dungeonId = "borderland";
  // Asks again until nobody is ahead, so that the refusal below comes from the hero's death and
  // not from the queue.
  while (ann->ask(line)->waitingNum > 0) {
  }
  host->loop.post([&] {
    auto& field = *host->fieldOf(id);
    field.kill(*field.hero(id), *field.hero(id));
  });
  GlobalField_Enter entry;
  entry.dungeonId = "borderland";
  EXPECT_THROW(ann->ask(entry), Error);
}

// The second player leaves the queue of the first one, and returns during the countdown.
TEST_F(LocalServer, QueueLeadsGuildMembersToOneBattlefield) {
  auto ann = guest(5), ben = guest(6);
  std::vector<uint64_t> ids;
  // Plain pointers are used because an initializer list copies its elements, and a unique_ptr
  // cannot be copied.
  for (auto& [client, name] : {std::pair(ann.get(), "Ann"), {ben.get(), "Ben"}}) {
    ids.push_back(play(*client, create(*client, name)->teamId)->Id());
    client->ask(EnterBattleState());
  }
  GuildBattleField_StartBattle start;
  start.dungeonId = "towerfield";
  EXPECT_THROW(ann->ask(start), Error) << "she has no guild";
  host->loop.post([&] {
    for (auto id : ids) host->guilds.add(*host->guilds.find(Text("Harbour")), id, GuildSchema::MemberType::Member);
  });
  EXPECT_EQ(ann->ask(start)->reservationNumber, 1);
  EXPECT_EQ(ben->ask(start)->reservationNumber, 2);
  GuildBattleField_GetStatus crowd;
  crowd.dungeonId = start.dungeonId;
  EXPECT_EQ(ann->ask(crowd)->waitingCount, 2);
  EXPECT_TRUE(ben->ask(GuildBattleField_Leave())->success);
  // Enough time for the countdown to begin with Ann alone in the queue. Ben comes back before the
  // next skip ends it.
  host->loop.skip(10);
  ann->next<GuildBattleField_StartingNotify>();
  ben->ask(start);
  host->loop.skip(5);
  for (auto* client : {ann.get(), ben.get()}) {
    // Skips the notices about other fields until the one that leads to the battlefield arrives.
    while (client->next<BattleStateNotifyToClient::Result>()->fieldId != start.dungeonId) {
    }
    client->ask(EnterBattleState());
  }
  host->loop.call([&] { EXPECT_EQ(host->fieldOf(ids[0]), host->fieldOf(ids[1])); });
}

}  // namespace host
