/*
 * Tests how ratings move in duels, how a week's ranking becomes the last one, and how its rewards
 * are claimed. Tests on LocalServer mostly send requests as a client and reach into the host
 * through its loop, while those on QuietServer call the host's objects directly. Time passes only
 * when a test moves the clock, so the order of these moves and the claims between them is what
 * decides each result.
 */
#include "host/people/Rankings.h"

#include "host/Characters.h"
#include "host/fields/FieldChecks.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/model/items/Inventory.h"

namespace host {

// Follows one player through two reward schedules: the showdown reward can be claimed as soon as
// its off-season begins, the arena reward only in the next week. Each claim must work once and
// then be refused.
TEST_F(LocalServer, RewardsTheLastSeasonOnce) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  EXPECT_THROW(client->ask(ArenaInfo_ClaimReward()), Error);
  EXPECT_THROW(client->ask(ShowDownSingle_ClaimReward()), Error);

  auto clock = TimeUtil::GetTickProvider();
  // Adds gold and the number of materials, so that the checks hold whichever of the two a reward
  // consists of.
  auto ownedGoods = [&] {
    return host->loop.call([&] {
      auto& ann = *host->findTeam(id)->team;
      return ann.team->gold + ann.inventory->countAllNumMaterials();
    });
  };
  // Ranges from 1 to 7, never 0: on game day 10 it is 7 - 3 = 4, which leads to day 14, and on day
  // 14 it is a full week. The duel thus falls on the first day of a week.
  int daysToNextSeason = 7 - TimeUtil::getGameDay() % 7;
  host->loop.call([&] {
    clock->AddTestTick(daysToNextSeason * ticksPerDay);
    auto& ann = *host->findTeam(id)->team;
    auto ben = newCharacter(Account(), "Ben", RaceType("Saint"), {});
    host->rankings.addDuel(ann, *ben);
    ann.showDownSingle->AddRating(Timetable::showdowns().number, 1200);
  });
  EXPECT_THROW(client->ask(ShowDownSingle_ClaimReward()), Error) << "the season isn't over";
  // Day 6 of the week that began with the duel: the showdown is over, but the arena week lasts one
  // more day.
  host->loop.call([&] { clock->AddTestTick(6 * ticksPerDay); });
  EXPECT_EQ(client->ask(ShowDownSingle_GetInfo())->phase, ShowDownSingleSeasonPhase::OffSeason);
  EXPECT_THROW(client->ask(ArenaInfo_ClaimReward()), Error) << "the current week can't be claimed yet";
  auto before = ownedGoods();
  client->ask(ShowDownSingle_ClaimReward());
  EXPECT_GT(ownedGoods(), before);
  EXPECT_THROW(client->ask(ShowDownSingle_ClaimReward()), Error);

  host->loop.post([&] { clock->AddTestTick(ticksPerDay); });
  auto info = client->ask(Arena_GetInfo());
  EXPECT_GT(info->lastRank->ranking, 0);
  EXPECT_EQ(info->myRanking, 0) << "must be unranked before the first duel of the week";
  // The arena reward also brings guild contribution, which needs a membership to be counted in.
  host->loop.call([&] { host->guilds.add(*host->guilds.all().first(), id, GuildSchema::MemberType::Member); });
  before = ownedGoods();
  client->ask(ArenaInfo_ClaimReward());
  EXPECT_GT(ownedGoods(), before);
  EXPECT_GT(host->loop.call([&] { return host->guilds.membershipOf(id)->totalContribution; }), 0);
  EXPECT_THROW(client->ask(ArenaInfo_ClaimReward()), Error);
}

TEST_F(QuietServer, ShowdownSeasonEndsWhenAnnounced) {
  auto season = Timetable::showdowns();
  // Stops one short of the end. The next step of 2 goes one past it.
  clock.pass(TimeUtil::GetRemainUSec(season.end) - 1);
  EXPECT_EQ(Timetable::showdowns().phase, season.phase);
  clock.pass(2);
  EXPECT_NE(Timetable::showdowns().phase, season.phase);
}

TEST_F(QuietServer, VictoriesOverStrongerPlayersCountMore) {
  auto ann = create("Ann"), ben = create("Ben");
  auto ratings = [&] { return std::pair(ann->arena->rating, ben->arena->rating); };
  host->rankings.addDuel(*ann, *ben);
  EXPECT_EQ(ratings(), std::pair(1016, 984));
  host->rankings.addDuel(*ann, *ben);
  // Ann's second win brings 15 points instead of 16, since she is now the favourite. Ben's win
  // then moves 19, from 1031 to 1012 and from 969 to 988. The sum stays 2000.
  EXPECT_EQ(ratings(), std::pair(1031, 969));
  host->rankings.addDuel(*ben, *ann);
  EXPECT_EQ(ratings(), std::pair(1012, 988));
  EXPECT_EQ(std::pair(ann->arena->wininrow, ben->arena->wininrow), std::pair(0, 1));

  auto last = host->rankings.historyOf(ann->Id())[0];
  EXPECT_EQ(std::tuple(last->win, last->scoreBefore, last->scoreAfter), std::tuple(false, 1031, 1012));
  EXPECT_EQ(host->rankings.boardOf(RankType::Arena, ann->Id()).points, 1012);
  EXPECT_GT(host->rankings.boardOf(RankType::BattlePower, ann->Id()).place, 0u);
  constexpr int week = 7 * 24 * 60 * 60;
  // After one week the duels would still be those of the previous week. After two, that week is an
  // empty one.
  clock.pass(2 * week);
  EXPECT_FALSE(host->rankings.lastWeek(ann->Id())) << "she didn't fight last week";
}

TEST_F(LocalServer, RankedCharactersHaveAProfile) {
  auto client = guest(5);
  play(*client, create(*client, "Ann")->teamId);
  auto first = client->ask(Rank_GetInfo())->topRanks[0];
  // The first place may belong to a made-up character, and its details must be available all the
  // same.
  GetDetailTeamInfo request;
  request.id = first->teamId;
  EXPECT_EQ(client->ask(request)->teamInfo->monsterInfo->level, toInt(first->rankPoint));
}

}  // namespace host
