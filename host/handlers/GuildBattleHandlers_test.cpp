#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"
#include "KelvoBattleLib/messages/guild/GuildDungeonMessages.h"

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
  EXPECT_TRUE(client->ask(ReceiveGuildPvPRankingReward())->reward);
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

}  // namespace host
