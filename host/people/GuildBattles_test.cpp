/*
 * Checks castle sieges, bids, flag battles and the season ranking by calling the host directly and
 * skipping phases instead of waiting for them. The castle tests move on with nextCastlePhase() and
 * look at besiegers and remaining stones; the others report a result and compare what guilds and
 * fighters gain from it. Deeds and announcements pile up during the setup, so they are taken once
 * before the part that is counted.
 */
#include "host/people/GuildBattles.h"

#include "host/Announcements.h"
#include "host/fields/FieldChecks.h"
#include "host/Goals.h"
#include "KelvoBattleLib/model/progress/QuestRecords.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace host {
namespace {

using Outcome = GuildBattles::Outcome;
using GuildResults = QuietServer;

TEST_F(GuildResults, PlayersHaveOpponentsInEverySiege) {
  create("Ann", "Lanterns");
  auto& battles = host->guildBattles;
  // Discards what the setup announced, so that the 11 expected at the end come from the three
  // sieges alone.
  takeAnnouncements();
  for (int siege = 0; siege < 3; ++siege) {
    while (battles.siege().phase != CastleInfo::Phase::Battle) battles.nextCastlePhase();
    for (auto& castle : Data::table<FieldTable>()->CastleBattleDatas) {
      SCOPED_TRACE(castle->id.str() + " in siege " + std::to_string(siege));
      auto guilds = battles.besiegersOf(castle->id);
      // No guild has bid here, yet each castle must have at least one besieger led by a
      // server-controlled character.
      EXPECT_TRUE(std::ranges::any_of(guilds, [&](auto id) { return host->bots.lead(*host->guilds.find(id)); }));
      if (std::ranges::count(guilds, host->guilds.find(Text("Lanterns"))->id())) EXPECT_GT(guilds.size(), 1u);
    }
    battles.nextCastlePhase();
  }
  EXPECT_EQ(takeAnnouncements().size(), 3 * 4 - 1);
}

TEST_F(GuildResults, CastleBidsReturnToGuildsThatAreOutbid) {
  auto& battles = host->guildBattles;
  // Moves at least one phase, so that a call during the bidding goes on to that of the next siege
  // instead of staying in place.
  auto skipToBids = [&] {
    do battles.nextCastlePhase();
    while (battles.siege().phase != CastleInfo::Phase::Bid);
  };
  for (uint64_t id = 1; id <= 5; ++id) {
    auto& info = *host->guilds.all().add(make<Guild>())->info;
    info.info = make<GuildSchema>();
    info.info->Id = id;
    info.addSkylight(10);
  }
  auto bid = [&](uint64_t id, const char* castle, int stones) {
    battles.bid(*host->guilds.find(id), castle, stones);
    return host->guilds.find(id)->info->info->skylight;
  };
  skipToBids();
  EXPECT_THROW(bid(1, "forestkeep", 11), Error) << "the guild has 10 stones";
  EXPECT_EQ(bid(1, "forestkeep", 4), 6);
  EXPECT_THROW(bid(1, "ridgekeep", 4), Error) << "the guild fights for another castle";
  // Guilds 2 to 5 bid 5, 6, 7 and 8 stones and keep 5, 4, 3 and 2. The four higher bids push out
  // guild 1, which gets its 4 back and has 6 + 4 = 10.
  for (int id = 2; id <= 5; ++id) EXPECT_EQ(bid(id, "forestkeep", 3 + id), 10 - 3 - id);
  EXPECT_EQ(host->guilds.find(1)->info->info->skylight, 10);

  skipToBids();
  EXPECT_EQ(bid(4, "ridgekeep", 3), 0) << "the bid of the last siege must not count";
  EXPECT_EQ(bid(1, "ridgekeep", 4), 6);
  // The 4 stones of the first bid come back before the 10 are taken; guild 1 has just 6 left at
  // this point.
  EXPECT_EQ(bid(1, "ridgekeep", 10), 0) << "a higher bid replaces the lower one";
  battles.nextCastlePhase();
  EXPECT_THROW(bid(2, "forestkeep", 4), Error) << "too late";
}

TEST_F(GuildResults, FlagBattlesGiveARankAndContribution) {
  auto ann = create("Ann", "Harbour"), bea = create("Bea", "Millers");
  auto &harbour = *host->guilds.of(ann->Id()), &millers = *host->guilds.of(bea->Id());
  EXPECT_TRUE(host->guildBattles.ranking(&harbour)->rankings.isEmpty());
  Goals::takeDeeds();
  int exp = harbour.info->Exp();
  auto activity = [&] { return harbour.info->info->GetActivePoint(TimeUtil::getGameDay()); };
  int active = activity();
  // Both calls name both fighters, but each guild counts only its own member: contribution 3 for
  // Ann, 1 for Bea, and two battles in the deeds rather than four.
  host->guildBattles.addFlagBattle(harbour, Outcome::Victory, "Millers", {ann->Id(), bea->Id()});
  host->guildBattles.addFlagBattle(millers, Outcome::Defeat, "Harbour", {ann->Id(), bea->Id()});
  auto ranking = host->guildBattles.ranking(&millers);
  EXPECT_EQ(ranking->rankings.size(), 2);
  EXPECT_EQ(std::pair(ranking->myGuildRank, ranking->myGuildPoint), std::pair(2u, 1));
  EXPECT_EQ(harbour.info->Exp(), exp + 10);
  EXPECT_GT(activity(), active);
  EXPECT_EQ(harbour.info->news.last()->type, GuildNewsType::GuildPvPWin);
  EXPECT_EQ(harbour.info->findMember(ann->Id())->totalContribution, 3);
  EXPECT_EQ(millers.info->findMember(bea->Id())->totalContribution, 1);
  auto deeds = Goals::takeDeeds();
  auto count = [&](AchievementTaskType type) { return std::ranges::count(deeds, type, &Goals::Deed::type); };
  EXPECT_EQ(count(AchievementTaskType::GuildBattleCount), 2);
  EXPECT_EQ(count(AchievementTaskType::GuildBattleWin), 1);
  host->guildBattles.nextSeasonPhase();
  EXPECT_EQ(host->guildBattles.ranking(&millers)->myGuildRank, 2u) << "the results are kept until the next season";
  // Makes three phases since the battle: after the first the ranking remained, after the third it
  // is gone and the rank is 0.
  for (int phases = 0; phases < 2; ++phases) host->guildBattles.nextSeasonPhase();
  EXPECT_EQ(host->guildBattles.ranking(&millers)->myGuildRank, 0u);
}

TEST_F(GuildResults, SiegesTeachTheWinnerMore) {
  auto exp = [&](bool won) {
    auto& guild = *host->guilds.find(Text("Harbour"));
    int before = guild.info->Exp();
    host->guildBattles.addSiege(guild, won, {});
    return guild.info->Exp() - before;
  };
  int ofLoser = exp(false);
  EXPECT_GT(ofLoser, 0);
  EXPECT_GT(exp(true), ofLoser);
}

TEST_F(GuildResults, FlagBattlesCompleteQuests) {
  auto ann = create("Ann", "Harbour");
  ann->quest->quests.clear();
  for (auto type : {QuestTaskType::GuildBattle, QuestTaskType::GuildBattleWin}) {
    auto task = make<QuestTask>();
    task->type = type;
    auto quest = make<QuestData>();
    quest->id = 1'000'000 + int(type);
    quest->tasks.add(task);
    ann->quest->quests.add(make<QuestInfo>(quest));
  }
  auto fight = [&](Outcome outcome) {
    host->guildBattles.addFlagBattle(*host->guilds.of(ann->Id()), outcome, "Millers", {ann->Id()});
  };
  // A defeat counts as a battle but not as a win, so one of the two quests stays until the
  // victory.
  fight(Outcome::Defeat);
  ASSERT_EQ(ann->quest->quests.size(), 1);
  EXPECT_EQ(ann->quest->quests[0]->task()->type, QuestTaskType::GuildBattleWin);
  fight(Outcome::Victory);
  EXPECT_TRUE(ann->quest->quests.isEmpty());
}

}  // namespace
}  // namespace host
