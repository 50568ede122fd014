#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace host {

TEST_F(LocalServer, GuildSeasonGivesItsRewardOnceAndOnlyAtTheEnd) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto owls = foundGuild(*client, "Owls");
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
    TimeUtil::GetTickProvider()->AddTestTick(2 * ticksPerSecond);
    host->guildBattles.nextSeasonPhase();
  });
  auto late = guest(6);
  play(*late, create(*late, "Ben")->teamId);
  joinGuild(*late, owls);
  EXPECT_THROW(late->ask(ReceiveGuildPvPRankingReward()), Error) << "Ben wasn't a member during the battles";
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
  host->loop.call([&] { host->guildBattles.damageAllBosses(*owls(), 0.5f); });
  EXPECT_EQ(client->ask(GetGuildRaidList())->myParticipants.size(), 1);
  disconnect(client, id);
  host->loop.skip(1);
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(ticksPerDay); });
  host->loop.skip(1);
  EXPECT_EQ(host->loop.call([&] { return owls()->info->news.last()->type; }), GuildNewsType::RaidFailed);

  client = guest(5);
  play(*client, id);
  client->ask(raid);
  EXPECT_TRUE(client->ask(GetGuildRaidList())->myParticipants.isEmpty()) << "nobody has fought in the new raid";
}

namespace {

// Ann leads the guild "Owls", of which Ben is a member.
struct GuildRequests : LocalServer {
  GuildRequests() {
    annId = play(*ann, create(*ann, "Ann")->teamId)->Id();
    auto benId = play(*ben, create(*ben, "Ben")->teamId)->Id();
    guildId = foundGuild(*ann, "Owls");
    host->loop.call([&] {
      host->guilds.add(owls(), benId, GuildSchema::MemberType::Member);
      while (host->guildBattles.siege().phase != CastleInfo::Phase::Bid) host->guildBattles.nextCastlePhase();
    });
    raid.fieldId = "elderthorn";
  }
  Guild& owls() const { return *host->guilds.find(guildId); }
  void addStones() const {
    host->loop.call([this] { host->guilds.addStones(owls(), 100); });
  }
  std::unique_ptr<PlainClient> ann = guest(5), ben = guest(6);
  uint64_t annId = 0, guildId = 0;
  CreateGuildRaid raid;
};

TEST_F(GuildRequests, OnlyLeadersSpendTheStonesOfTheirGuild) {
  skipToNextDay();
  EXPECT_THROW(ann->ask(raid), Error) << "the guild has no stones";
  addStones();
  CreateGuildExpDungeon dungeon;
  dungeon.fieldId = "oldcellar";
  CastleBattleBid_Request bid;
  bid.castleId = "forestkeep";
  bid.bid = 7;
  EXPECT_THROW(ben->ask(raid), Error);
  EXPECT_THROW(ben->ask(dungeon), Error);
  EXPECT_THROW(ben->ask(bid), Error);
  ann->ask(raid);
  EnterGuildExpDungeonBattle visit;
  visit.dungeonId = ann->ask(dungeon)->info->Id;
  ann->ask(bid);
  EXPECT_EQ(host->loop.call([this] { return owls().info->info->skylight; }), 100 - 5 - 5 - 7);

  EXPECT_THROW(ann->ask(raid), Error) << "the raid has a pause of two hours";
  raid.fieldId = "throneroom";
  EXPECT_THROW(ann->ask(raid), Error) << "requires a guild of level 2";
  ann->ask(EnterBattleState());
  host->loop.call([] { TimeUtil::GetTickProvider()->AddTestTick(30 * 60 * ticksPerSecond); });
  EXPECT_THROW(ann->ask(visit), Error) << "the dungeon has closed";
  EXPECT_THROW(ann->ask(dungeon), Error) << "the dungeon opens once a day";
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
  auto prizeOf = [](PlainClient& client) {
    return latestMails(client).getIf([](auto& mail) { return mail->type == MailType::GuildRaidReward; });
  };
  EXPECT_FALSE(prizeOf(*ben));
  ASSERT_TRUE(prizeOf(*ann));
  Mail_ReceiveReward request;
  request.mailUids = {prizeOf(*ann)->Id};
  EXPECT_EQ(ann->ask(request)->reward->points->Gold(), 300);
  ann->ask(EnterBattleState());
  EXPECT_THROW(ann->ask(visit), Error) << "the boss is dead";
}

}  // namespace
}  // namespace host
