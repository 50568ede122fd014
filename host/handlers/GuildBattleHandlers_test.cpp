#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/guild/GuildBattleMessages.h"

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

}  // namespace host
