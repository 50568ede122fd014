#include "host/people/Rankings.h"

#include "host/Characters.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"

namespace host {

TEST_F(LocalServer, RewardsTheLastSeasonOnce) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  EXPECT_THROW(client->ask(ArenaInfo_ClaimReward()), Error);
  EXPECT_THROW(client->ask(ShowDownSingle_ClaimReward()), Error);

  auto clock = TimeUtil::GetTickProvider();
  int day = TimeUtil::getGameDay() % 7, toLastDay = 6 - day;
  host->loop.post([&] {
    auto& ann = *host->findTeam(id)->team;
    auto ben = newCharacter(Account(), "Ben", RaceType("Saint"), {});
    host->rankings.addDuel(ann, *ben);
    ann.showDownSingle->AddRating(Timetable::showdowns().number, 1200);
    clock->AddTestTick(toLastDay * ticksPerDay);
  });
  EXPECT_EQ(client->ask(ShowDownSingle_GetInfo())->phase, ShowDownSingleSeasonPhase::OffSeason);
  EXPECT_THROW(client->ask(ArenaInfo_ClaimReward()), Error) << "the current week can't be claimed yet";
  EXPECT_FALSE(client->ask(ShowDownSingle_ClaimReward())->reward->materials.isEmpty());
  EXPECT_THROW(client->ask(ShowDownSingle_ClaimReward()), Error);

  host->loop.post([&] { clock->AddTestTick(ticksPerDay); });
  auto info = client->ask(Arena_GetInfo());
  EXPECT_GT(info->lastRank->ranking, 0);
  EXPECT_EQ(info->myRanking, 0) << "must be unranked before the first duel of the week";
  EXPECT_TRUE(client->ask(ArenaInfo_ClaimReward())->reward);
  EXPECT_THROW(client->ask(ArenaInfo_ClaimReward()), Error);
}

TEST_F(LocalServer, RankedCharactersHaveAProfile) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto first = client->ask(Rank_GetInfo())->topRanks[0];
  GetDetailTeamInfo request;
  request.id = first->teamId;
  EXPECT_EQ(client->ask(request)->teamInfo->monsterInfo->level, toInt(first->rankPoint));
}

}  // namespace host
