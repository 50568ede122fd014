/*
 * Plays whole contests on a local host and checks places, ratings and rewards through the messages
 * that clients receive. Contests::begin() brings Ann from the creation of her character to the
 * first moments of a fight against bots, and endTime() then lets the time run out without any
 * deaths. The tests reach into the field through host->loop.call() and move time on with pass() or
 * by adding test ticks.
 */
#include "host/fields/Contest.h"

#include <algorithm>

#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/messages/arena/ArenaMessages.h"
#include "KelvoBattleLib/messages/arena/ShowDownMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/RewardRecords.h"

namespace host {

// The test doesn't call onReady(), so Ann leaves before the fight has begun, and
// Contest::onLeaving() marks her as out without a place.
TEST_F(LocalServer, LeavingAShowdownEarlyGivesNoReward) {
  auto client = guest(5);
  auto ann = play(*client, create(*client, "Ann")->teamId);
  client->ask(EnterBattleState());
  lead(*client, ann->Id(), "showdownsingle");
  client->ask(WarpToField());
  client->others.clear();
  EXPECT_EQ(play(*client, ann->Id())->getPoint(RewardType::Gold), ann->getPoint(RewardType::Gold));
}

// An automatic fight only begins with an enemy in sight.
TEST_F(LocalServer, FightersSeeAnOpponentFromTheStart) {
  auto client = guest(5);
  auto id = play(*client, create(*client, "Ann")->teamId)->Id();
  client->ask(EnterBattleState());
  for (auto* contest : {"arena", "showdownsingle"}) {
    lead(*client, id, contest);
    host->loop.call([&] {
      auto& field = *host->fieldOf(id);
      // players() includes the bots, so their view is checked too.
      for (auto one : field.players()) EXPECT_TRUE(field.hero(one)->findNearestEnemy({})) << contest;
    });
  }
}

namespace {

// Ann fights server-controlled characters.
struct Contests : LocalServer {
  void begin(const char* contest) {
    id = play(*client, create(*client, "Ann")->teamId)->Id();
    client->ask(EnterBattleState());
    // Nearly dead before the contest, so that the check below shows that gather() resets the
    // health.
    host->loop.call([this] { hero().setCurHp(1); });
    lead(*client, id, contest);
    EXPECT_EQ(host->loop.call([this] { return hero().getCurHpRatio(); }), 1) << "everybody starts with full health";
    // Longer than the 4 seconds of gathering, after which the field is prepared and onReady() has
    // an effect.
    pass(5);
    host->loop.call([this] { field().dungeon()->onReady(); });
    // Just past the countdown of 3 seconds, so the fight is on.
    pass(3.1);
  }
  Field& field() const { return *host->fieldOf(id); }
  Monster& hero() const { return *field().hero(id); }
  void endTime(double limit) {
    host->loop.call([=, this] {
      // Nobody can die, so the clock alone ends the contest, and Ann's half health stays a
      // disadvantage.
      for (auto one : field().players()) field().hero(one)->immortal = true;
      hero().setCurHp(0.5f * hero().getMaxHp());
      TimeUtil::GetTickProvider()->AddTestTick(TimeUtil::SecondsToTicks(float(limit)));
    });
    // The result follows the end of the area after a pause of 2 seconds.
    pass(3);
  }

  std::unique_ptr<PlainClient> client = guest(5);
  uint64_t id = 0;
};

TEST_F(Contests, DuelWithoutAWinnerIsADraw) {
  begin("arena");
  endTime(60);
  EXPECT_EQ(client->next<Arena_EndBattle::Result>()->winTeamFlag, int(MonsterTeamFlagType::Draw));
  auto duels = client->ask(ArenaInfo_History())->histories;
  ASSERT_EQ(duels.size(), 1);
  EXPECT_EQ(duels[0]->scoreAfter, duels[0]->scoreBefore);
  // The bot fought at Ann's level, but the history must show its own.
  EXPECT_EQ(duels[0]->opponentLevel, host->bots.find(duels[0]->opponentName)->team->level());
}

TEST_F(Contests, DefeatOfADisconnectedPlayerOutlastsARestart) {
  auto ben = guest(6);
  auto benId = play(*ben, create(*ben, "Ben")->teamId)->Id();
  id = play(*client, create(*client, "Ann")->teamId)->Id();
  for (auto* one : {ben.get(), client.get()}) {
    one->ask(EnterBattleState());
    one->ask(ArenaQueue_Enqueue());
  }
  for (auto* one : {ben.get(), client.get()}) {
    while (one->next<BattleStateNotifyToClient::Result>()->fieldId != "arena") continue;
    one->ask(EnterBattleState());
  }
  pass(5);
  host->loop.call([this] {
    field().dungeon()->onReady();
    // Ann can't be killed, so she can lose only by being away.
    hero().immortal = true;
  });
  disconnect(client, id);
  pass(62, 0.5);
  EXPECT_EQ(ben->next<Arena_EndBattle::Result>()->winnerArenaTeam->teamId, benId);
  restart();
  // Read after the restart, so the defeat must have been saved.
  EXPECT_EQ(host->loop.call([this] { return host->accounts.character(id)->arena->rating; }), 984);
}

TEST_F(Contests, ShowdownEndsForAPlayerWithTheOwnDeath) {
  begin("showdownsingle");
  auto gold = [this] { return host->loop.call([this] { return host->findTeam(id)->team->team->gold; }); };
  auto before = gold();
  auto killer = host->loop.call([this] {
    auto players = field().players();
    // The comparison serves as an index: if the first player is Ann it is 1 and picks the second
    // player, otherwise 0 picks the first.
    auto enemy = players[players[0] == id];
    field().kill(hero(), *field().hero(enemy));
    return enemy;
  });
  pass(3);
  auto result = client->next<ShowDownSingle_Result>();
  // The first of five fighters to go out gets place 5.
  EXPECT_EQ(std::pair(result->position, result->killerId), std::pair(5u, killer));
  EXPECT_GT(gold(), before);
  EXPECT_EQ(gold(), before + result->reward->points->Gold());
  // With Ann out, only bots remain, and the contest doesn't go on for them.
  EXPECT_TRUE(host->loop.call([this] { return field().dungeon()->isOver(); })) << "no other players are left";
}

TEST_F(Contests, StormHurtsOnlyThoseOutside) {
  begin("showdownsingle");
  host->loop.call([this] {
    // About 29.8 from the centre, while the bots started about 5 from theirs.
    hero().setPos(field().data().getCenterPos().pos + Vector3{29, 0, -7});
    // The clock jumps in one go, so the storm's damage is due once, however many intervals have
    // passed.
    TimeUtil::GetTickProvider()->AddTestTick(36 * ticksPerSecond);
  });
  pass(0.1);
  client->ask(ArenaInfo_History());
  int blows = 0;
  for (auto& news : client->others) {
    auto damage = news.as<ShowDownSingle_StormDamage>();
    if (damage) EXPECT_EQ(damage->teamId, id);
    blows += bool(damage);
  }
  EXPECT_EQ(blows, 1);
}

TEST_F(Contests, HealthDecidesAShowdownWhoseTimeIsUp) {
  begin("showdownsingle");
  endTime(180);
  while (client->next<ShowDownSingle_Result>()->newInfo->teamId != id) continue;
  // One step of pointsOfPlace, since Ann had the least health.
  EXPECT_EQ(client->ask(ShowDownSingle_GetInfo())->showDownSingle->GetRating(Timetable::showdowns().number), 200);
}

}  // namespace
}  // namespace host
