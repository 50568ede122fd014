/*
 * Tests guild seasons, raids, dungeons and castle bids against a local server. Clients send the
 * requests, while loop.call runs code on the server's loop for what no client may do, such as
 * ending a phase, hurting a boss or giving stones. Long waits are replaced by AddTestTick, and the
 * loop then has to run a little before the server reacts to the new time. The later tests share a
 * fixture with a finished guild and an open bidding phase.
 */
#include "host/fields/Dungeon.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/items/ItemTable.h"

namespace host {

TEST_F(LocalServer, GuildSeasonGivesItsRewardOnceAndOnlyAtTheEnd) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto owls = foundGuild(*client, "Owls");
  // This one victory puts the Owls in first place, whose prize is the 5000 gold expected below.
  host->loop.call([&] {
    host->guildBattles.addFlagBattle(*host->guilds.find(owls), GuildBattles::Outcome::Victory, "Millers", {});
  });
  EXPECT_THROW(client->ask(ReceiveGuildPvPRankingReward()), Error) << "other guilds can still win more battles";
  host->loop.call([&] { host->guildBattles.nextSeasonPhase(); });
  auto gold = [&] { return host->loop.call([&] { return host->sessions.front()->team->team->gold; }); };
  auto before = gold();
  client->ask(ReceiveGuildPvPRankingReward());
  EXPECT_EQ(gold(), before + 5000);
  EXPECT_THROW(client->ask(ReceiveGuildPvPRankingReward()), Error);

  host->loop.call([&] {
    // The handler refuses only those whose joining time is greater than battlesEnd, so the clock
    // must move on before Ben joins. With equal times he would not count as late.
    TimeUtil::GetTickProvider()->AddTestTick(2 * ticksPerSecond);
    host->guildBattles.nextSeasonPhase();
  });
  auto late = guest(6);
  play(*late, create(*late, "Ben")->teamId);
  joinGuild(*late, owls);
  EXPECT_THROW(late->ask(ReceiveGuildPvPRankingReward()), Error) << "Ben wasn't a member during the battles";
}

TEST_F(LocalServer, GuildSeasonEndsInTime) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  host->loop.call([this] {
    auto left = TimeUtil::GetRemainUSec(host->guildBattles.season().end);
    // Goes one second past the end: with 90 seconds left, the clock moves by 91.
    TimeUtil::GetTickProvider()->AddTestTick((left + 1) * ticksPerSecond);
  });
  // Moving the clock changes nothing by itself; the loop must run once to notice that the season
  // is over.
  host->loop.skip(1);
  EXPECT_NE(client->next<GuildPvPStateNotify>()->phase, GuildPvPSeasonPhase::InBattle);
}

TEST_F(LocalServer, GuildRaidEndsWhileNobodyIsOnline) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  auto guildId = foundGuild(*client, "Owls");
  auto owls = [&] { return host->guilds.find(guildId); };
  host->loop.call([&] { host->guilds.addStones(*owls(), 100); });
  CreateGuildRaid raid;
  raid.fieldId = "elderthorn";
  client->ask(raid);
  // Half of the damage leaves the boss alive, so the raid can still fail, but it makes Ann a
  // participant.
  host->loop.call([&] { host->guildBattles.damageAllBosses(*owls(), 0.5f); });
  EXPECT_EQ(client->ask(GetGuildRaidList())->myParticipants.size(), 1);
  // Ann leaves before the clock moves, so the raid has to end without any member's request.
  disconnect(client, id);
  host->loop.skip(1);
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(ticksPerDay); });
  host->loop.skip(1);
  EXPECT_EQ(host->loop.call([&] { return owls()->info->news.last()->type; }), GuildNewsType::RaidFailed);

  // The same guest number leads back to the same account, so the old character id is still valid.
  client = guest(5);
  play(*client, id);
  // The day that has passed is longer than the raid's pause, so the old raid gives way to a new
  // one.
  client->ask(raid);
  EXPECT_TRUE(client->ask(GetGuildRaidList())->myParticipants.isEmpty()) << "nobody has fought in the new raid";
}

namespace {

// Ann leads the guild "Owls", of which Ben is a member.
struct GuildRequests : LocalServer {
  GuildRequests() {
    skipToNextDay();  // first, or the phases of the castles would end
    annId = play(*ann, create(*ann, "Ann")->teamId)->Id();
    benId = play(*ben, create(*ben, "Ben")->teamId)->Id();
    guildId = foundGuild(*ann, "Owls");
    host->loop.call([&] {
      host->guilds.add(owls(), benId, GuildSchema::MemberType::Member);
      // Moves on at least once, even if bidding is already open, so each test starts at the
      // beginning of a bidding phase.
      do host->guildBattles.nextCastlePhase();
      while (host->guildBattles.siege().phase != CastleInfo::Phase::Bid);
    });
    raid.fieldId = "elderthorn";
  }
  // Looks the guild up anew each time. The tests call this inside loop.call, since the guild
  // belongs to the server.
  Guild& owls() const { return *host->guilds.find(guildId); }
  void addStones() const {
    host->loop.call([this] { host->guilds.addStones(owls(), 100); });
  }
  // These are initialised after the LocalServer base and before the constructor's body, so the
  // server is there for them and they are there for the body.
  std::unique_ptr<PlainClient> ann = guest(5), ben = guest(6);
  uint64_t annId = 0, benId = 0, guildId = 0;
  CreateGuildRaid raid;
};

TEST_F(GuildRequests, OnlyLeadersSpendTheStonesOfTheirGuild) {
  EXPECT_THROW(ann->ask(raid), Error) << "the guild has no stones";
  addStones();
  CreateGuildExpDungeon dungeon;
  dungeon.fieldId = "oldcellar";
  CastleBattleBid_Request bid;
  bid.castleId = "forestkeep";
  bid.bid = 7;
  // Ann sends the same three requests successfully below, so only Ben's rank can be the reason for
  // these refusals.
  EXPECT_THROW(ben->ask(raid), Error);
  EXPECT_THROW(ben->ask(dungeon), Error);
  EXPECT_THROW(ben->ask(bid), Error);
  ann->ask(raid);
  EnterGuildExpDungeonBattle visit;
  visit.dungeonId = ann->ask(dungeon)->info->Id;
  CastleState_Subscribe watch;
  watch.subscribe = true;
  ben->send(watch);
  // Finds the guild's bid for the castle in the news, or 0 if it hasn't made one.
  auto stonesOf = [&](const CastleStateNotify& news) {
    auto castle = news.castles.getIf([&](auto& one) { return one->castleId == bid.castleId; });
    auto own = castle->bidList.getIf([&](auto& one) { return one->guildInfo->id == guildId; });
    return own ? own->bid : 0;
  };
  EXPECT_EQ(stonesOf(*ben->next<CastleStateNotify>()), 0);
  ann->ask(bid);
  EXPECT_EQ(stonesOf(*ben->next<CastleStateNotify>()), bid.bid);
  // The raid and the dungeon cost 5 stones each and the bid 7, which leaves 83. The three refused
  // requests of Ben cost nothing.
  EXPECT_EQ(host->loop.call([this] { return owls().info->info->skylight; }), 100 - 5 - 5 - 7);

  EXPECT_THROW(ann->ask(raid), Error) << "the raid has a pause of two hours";
  raid.fieldId = "throneroom";
  EXPECT_THROW(ann->ask(raid), Error) << "requires a guild of level 2";
  ann->ask(EnterBattleState());
  // Half an hour closes the dungeon but stays within the game day, so entering fails because it is
  // closed and reopening fails because of the daily maximum.
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(30 * 60 * ticksPerSecond); });
  EXPECT_THROW(ann->ask(visit), Error) << "the dungeon has closed";
  EXPECT_THROW(ann->ask(dungeon), Error) << "the dungeon opens once a day";
}

TEST_F(GuildRequests, BestFighterAgainstARaidBossGetsAJewel) {
  addStones();
  auto id = ann->ask(raid)->info->Id;
  host->loop.call([&] {
    auto& boss = *owls().info->findRaid(id);
    // Ann does 0.5 + 0.05 = 0.55 of the damage. Ben's 0.3 leaves 0.15 for his last hit, so he ends
    // at 0.45; if the full 1.0 counted, he would be the best.
    for (auto [fighter, share] : {std::pair(benId, 0.3f), {annId, 0.5f}, {annId, 0.05f}, {benId, 1.f}})
      host->guildBattles.damageBoss(owls(), boss, fighter, share);
    EXPECT_TRUE(boss.isCleared());
  });
  // Each fighter may find one piece of clothing, but only the best one gets a jewel.
  auto hasJewel = [](PlainClient& client) {
    Mail_ReceiveReward request;
    request.mailUids = {
        latestMails(client).getIf([](auto& mail) { return mail->type == MailType::GuildRaidReward; })->Id};
    return client.ask(request)->reward->items.any([](auto& item) { return item->data()->isAccessory(); });
  };
  EXPECT_TRUE(hasJewel(*ann)) << "has done 55% of the damage";
  EXPECT_FALSE(hasJewel(*ben)) << "the last hit counts only for what was left";
}

TEST_F(GuildRequests, MembersReturnWhenTheirDungeonCloses) {
  addStones();
  CreateGuildExpDungeon dungeon;
  dungeon.fieldId = "oldcellar";
  EnterGuildExpDungeonBattle visit;
  // The Id comes with the reply to opening the dungeon and is needed to enter it.
  visit.dungeonId = ann->ask(dungeon)->info->Id;
  ann->ask(EnterBattleState());
  ann->ask(visit);
  while (ann->next<BattleStateNotifyToClient::Result>()->fieldId != dungeon.fieldId) continue;
  ann->ask(EnterBattleState());
  pass(5);
  host->loop.call([this] { host->fieldOf(annId)->dungeon()->onReady(); });
  // The dungeon closes while Ann is inside, and no request of hers follows, so the server must
  // send her back by itself.
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(30 * 60 * ticksPerSecond); });
  pass(3);
  EXPECT_EQ(ann->next<BattleStateNotifyToClient::Result>()->fieldId, "camp");
}

TEST_F(GuildRequests, DefeatedRaidBossRewardsTheGuildAndItsFighters) {
  addStones();
  EnterGuildRaidBattle visit;
  visit.raidId = ann->ask(raid)->info->Id;
  auto exp = [this] { return host->loop.call([this] { return owls().info->Exp(); }); };
  auto before = exp();
  host->loop.call([&] { host->guildBattles.damageBoss(owls(), *owls().info->findRaid(visit.raidId), annId, 1); });
  EXPECT_EQ(exp(), before + 30);
  EXPECT_EQ(host->loop.call([this] { return owls().info->findMember(annId)->totalContribution; }), 3);
  // Returns null if there is no such mail, which is what Ben should see, as he hasn't fought. The
  // ASSERT for Ann ends the test before the null could be used.
  auto prizeOf = [](PlainClient& client) {
    return latestMails(client).getIf([](auto& mail) { return mail->type == MailType::GuildRaidReward; });
  };
  EXPECT_FALSE(prizeOf(*ben));
  ASSERT_TRUE(prizeOf(*ann));
  Mail_ReceiveReward request;
  request.mailUids = {prizeOf(*ann)->Id};
  EXPECT_EQ(ann->ask(request)->reward->points->Gold(), 300);
  ann->ask(EnterBattleState());
  // The raid is still in the guild's list, but it is no longer active.
  EXPECT_THROW(ann->ask(visit), Error) << "the boss is dead";
}

}  // namespace
}  // namespace host
