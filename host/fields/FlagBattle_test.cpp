/*
 * Plays whole flag battles through client messages against a local server, and looks into the
 * host's objects where the messages don't tell enough. Each test gets a new Ann and Ben with a
 * guild each. meet() takes them from their rooms into the field, and score() carries the flag to
 * the goal once. Events wait in each client until they are read, so the tests read them in the
 * order of sending.
 */
#include "host/fields/FlagBattle.h"

#include "host/fields/Field.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/battle/FieldObjects.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/guild/GuildMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/RewardRecords.h"
#include "KelvoBattleLib/tables/content/ContentParameters.h"
#include "KelvoBattleLib/tables/content/GameParameters.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace host {
namespace {

using Event = GuildPvPBattle_StateNotify::EventType;

// Ann leads the Owls, Ben the Foxes. The tests advance the clock.
struct FlagBattles : LocalServer {
  struct Player {
    std::unique_ptr<PlainClient> client;
    uint64_t id, guildId;
  };
  Player found(uint64_t userNid, const char* name, const char* guild) {
    Player player{guest(userNid)};
    player.id = create(*player.client, name)->teamId;
    play(*player.client, player.id);
    player.client->ask(EnterBattleState());
    player.guildId = foundGuild(*player.client, guild);
    host->loop.call([&] { host->findTeam(player.id)->team->team->level = 20; });
    return player;
  }
  static DungeonRoomCreate room() {
    DungeonRoomCreate wish;
    wish.dungeonId = "bannerfield";
    return wish;
  }
  // Opens rooms and starts them. Then all players enter the field.
  void meet(std::initializer_list<Player*> players) {
    for (auto* player : players) {
      player->client->ask(room());
      auto start = DungeonRoomStart();
      player->client->send(start);
    }
    // A single room finds no partner, so the clock must pass the whole search time before a
    // server-controlled opponent steps in.
    if (players.size() == 1) pass(float(Rooms::searchTime), 1);
    for (auto* player : players) {
      player->client->next<DungeonRoomStart::WillBeStartedNotify>();
      auto ready = DungeonRoomReady();
      player->client->send(ready);
      player->client->ask(DungeonRoomGetList());  // the server has now read both
    }
    pass(5, 1);
    for (auto* player : players) {
      // Other state results may come first and are skipped until the one for the battle field
      // arrives.
      while (player->client->next<BattleStateNotifyToClient::Result>()->fieldId != "bannerfield") {
      }
      player->client->ask(EnterBattleState());
    }
  }
  Field& fieldOf(const Player& player) { return *host->fieldOf(player.id); }
  static const GuildPvPBattleParam& param(Field& field) { return *field.param().as<GuildPvPBattleParam>(); }
  static Flag& flagIn(Field& field) {
    auto& world = field.simulation().world();
    for (int i = 0; i < world.getEntityCount(); ++i)
      if (auto* flag = dynamic_cast<Flag*>(world.getEntity(i).get())) return *flag;
    throw Error("there is no flag");
  }
  // Returns whether the work was accepted, not whether the flag is taken: the capture itself still
  // needs rules.captureFlagDuration. The callers run it inside loop.call, as it moves the unit and
  // calls the field directly.
  static bool takeFlag(Field& field, uint64_t teamId) {
    field.hero(teamId)->setPos(flagIn(field).getPos());
    auto work = make<OperateCmd>();
    work->monsterUid = teamId;
    work->operateType = int(OperateType::CaptureFlag);
    work->targetId = flagIn(field).getUid();
    return field.operate(work);
  }
  static const Vector3& goalOf(int side) {
    return Data::table<FieldTable>()->guildPvPs.first()->flagGoalAreas()[side]->pos;
  }
  void score(const Player& player) {
    // First the capture, then the goal. The 5.2 seconds must be longer than
    // rules.captureFlagDuration, and the 0.2 seconds give time for a frame in which the carrier is
    // found in the goal area.
    host->loop.call([&] { takeFlag(fieldOf(player), player.id); });
    pass(5.2f);
    host->loop.call([&] {
      auto* hero = fieldOf(player).hero(player.id);
      hero->setPos(goalOf(hero->teamFlag));
    });
    pass(0.2f);
  }
  Event nextEvent(const Player& player) { return player.client->next<GuildPvPBattle_StateNotify>()->evt; }

  const GuildPvPParameters& rules = *Data::table<GameParameters>()->guildPvP;
  Player ann = found(5, "Ann", "Owls"), ben = found(6, "Ben", "Foxes");
};

TEST_F(FlagBattles, GuildsFightForTheFlag) {
  meet({&ann, &ben});
  auto& field = fieldOf(ann);
  ASSERT_EQ(&field, &fieldOf(ben));
  auto& battle = param(field);
  EXPECT_EQ(battle.GetGuildName(field.hero(ann.id)->teamFlag), "Owls");
  EXPECT_EQ(battle.GetGuildName(field.hero(ben.id)->teamFlag), "Foxes");
  EXPECT_FALSE(host->loop.call([&] { return takeFlag(field, ann.id); })) << "the battle hasn't started";
  pass(rules.prepareDuration + 0.1f);
  EXPECT_EQ(nextEvent(ann), Event::BattleStarted);

  auto home = flagIn(field).getPos();
  // Both works start while the flag is free, so both are accepted, Ann's 0.1 seconds before Ben's.
  // After the wait below, hers has had captureFlagDuration + 0.2 seconds and his
  // captureFlagDuration + 0.1, so both have ended and his must have been turned down.
  for (auto id : {ann.id, ben.id}) {
    EXPECT_TRUE(host->loop.call([&] { return takeFlag(field, id); }));
    pass(0.1f);
  }
  pass(rules.captureFlagDuration);
  EXPECT_EQ(nextEvent(ann), Event::FlagCaptured);
  EXPECT_EQ(flagIn(field).holder(), ann.id) << "she was faster";
  EXPECT_FALSE(host->loop.call([&] { return takeFlag(field, ben.id); }));
  Vector3 place{5, 0, 5};
  host->loop.call([&] { field.hero(ann.id)->setPos(place); });
  pass(0.1f);
  host->loop.call([&] { field.kill(*field.hero(ann.id), *field.hero(ben.id)); });
  pass(0.1f);
  EXPECT_EQ(nextEvent(ann), Event::FlagDropped);
  EXPECT_EQ(flagIn(field).getPos(), place) << "stays where the carrier has died";

  score(ben);
  // Ben's client hasn't read any event so far, so his begin with the start and go on with Ann's
  // capture and loss before his own point.
  EXPECT_EQ(nextEvent(ben), Event::BattleStarted);
  for (auto event : {Event::FlagCaptured, Event::FlagDropped, Event::FlagCaptured, Event::Scored})
    EXPECT_EQ(nextEvent(ben), event);
  // Which guild is red depends on the order of the sessions, so the test looks at the sum.
  EXPECT_EQ(battle.redScore + battle.blueScore, 1);
  EXPECT_EQ(flagIn(field).getPos(), home) << "returns to its place";

  Revive back;
  ann.client->ask(back);
  // The state lasts 5 seconds from the revival, so it must still be there after 4.
  pass(4);
  EXPECT_TRUE(host->loop.call([&] { return field.hero(ann.id)->checkState(MonsterStateType::GuildPvPRespawn); }));
  host->loop.call([&] { takeFlag(field, ben.id); });
  pass(rules.captureFlagDuration + 0.2f);
  EXPECT_EQ(flagIn(field).holder(), ben.id);
  disconnect(ben.client, ben.id);
  pass(1);
  EXPECT_TRUE(host->fieldOf(ben.id)) << "awaits the player's return";
  EXPECT_EQ(flagIn(field).holder(), 0u) << "others may take the flag meanwhile";
}

TEST_F(FlagBattles, ScoreDecidesAfterTheTimeOrTheNextPoint) {
  // The scores are totals of the season, so the rows depend on their order: 10 points for the
  // victory, 2 more for the draw make 12, and 1 more for the defeat makes 13.
  struct {
    const char* situation;
    bool annScores, benScoresLate;
    GuildSchema::GuildPvPScores owls;
  } battles[] = {{"victory", true, false, {.point = 10, .win = 1}},
                 {"draw", false, false, {.point = 12, .win = 1, .draw = 1}},
                 {"defeat in extra time", false, true, {.point = 13, .win = 1, .lose = 1, .draw = 1}}};
  auto gold = [&] { return host->loop.call([&] { return host->findTeam(ann.id)->team->team->gold; }); };
  std::vector<int64_t> gains;
  for (auto& [situation, annScores, benScoresLate, owls] : battles) {
    SCOPED_TRACE(situation);
    meet({&ann, &ben});
    pass(rules.prepareDuration + 0.1f);
    auto before = gold();
    if (annScores) score(ann);
    // After this wait the normal time is up in all three cases. A lead of 1 to 0 ends the battle
    // there, while 0 to 0 goes on until Ben's late point or the end of the extra time.
    pass(rules.gameDuration + 0.1f, 0.5f);
    if (benScoresLate) score(ben);
    if (!annScores && !benScoresLate) {
      EXPECT_FALSE(fieldOf(ann).dungeon()->isOver());
      pass(rules.extentDuration + 0.1f, 0.5f);
    }
    auto result = ann.client->next<GuildPvPBattle_Result>();
    EXPECT_FALSE(result->rewardMailSent);
    gains.push_back(result->reward->points->Gold());
    EXPECT_EQ(gold(), before + gains.back());
    EXPECT_TRUE(fieldOf(ann).dungeon()->isOver());
    EXPECT_EQ(host->loop.call([&] {
      return host->guilds.find(ann.guildId)->info->info->GetGuildPvPScores(host->guildBattles.season().number);
    }),
              owls);
    for (auto* player : {&ann, &ben}) player->client->ask(WarpToField());
    for (auto* player : {&ann, &ben}) player->client->ask(EnterBattleState());
  }
  EXPECT_TRUE(gains[0] > gains[1] && gains[1] > gains[2]) << "victory, draw and defeat";
  auto& news = *host->loop.call([&] { return host->guilds.find(ann.guildId)->info->news.last(); });
  EXPECT_EQ(std::pair(news.type, news.strArg), std::pair(GuildNewsType::GuildPvPLose, Text("Foxes")));
}

// To other guilds, a room must look as if it didn't exist: it isn't in their list and can't be
// entered by its number. Its owner can't invite them either.
TEST_F(FlagBattles, RoomsBelongToOneGuild) {
  auto cat = guest(7);
  play(*cat, create(*cat, "Cat")->teamId);
  cat->ask(EnterBattleState());
  EXPECT_THROW(cat->ask(room()), Error) << "has no guild";
  DungeonQueue_Enqueue entry;
  entry.dungeonId = "bannerfield";
  entry.roomId = ann.client->ask(room())->roomId;
  auto rooms = [](Player& player) {
    DungeonRoomGetList list;
    list.dungeonId = "bannerfield";
    return player.client->ask(list)->rooms.size();
  };
  EXPECT_EQ(rooms(ann), 1);
  EXPECT_EQ(rooms(ben), 0);
  EXPECT_EQ(ben.client->ask(entry)->result, DungeonQueue_Enqueue::ResultCode::RoomIsNotExists);
  DungeonRoomInvite call;
  call.roomId = entry.roomId;
  call.invitee = ben.id;
  EXPECT_EQ(ann.client->ask(call)->result, DungeonRoomInvite::ResultCode::ContentLocked);

  ann.client->ask(GuildDestroy());
  EXPECT_TRUE(ann.client->next<DungeonRoomBan::Notify>()) << "the room closes with the guild";
  host->loop.call([&] { host->guildBattles.nextSeasonPhase(); });
  EXPECT_THROW(ben.client->ask(room()), Error) << "the season is over";
}

// Neither player sends DungeonRoomReady, so the start is still pending when Ben leaves his room.
TEST_F(FlagBattles, LeavingTheRoomCancelsTheStartForBothGuilds) {
  for (auto* player : {&ann, &ben}) {
    player->client->ask(room());
    auto start = DungeonRoomStart();
    player->client->send(start);
  }
  EXPECT_TRUE(ann.client->next<DungeonRoomStart::WillBeStartedNotify>());
  ben.client->ask(DungeonQueue_Dequeue());
  EXPECT_TRUE(ann.client->next<DungeonRoomStart::CanceledNotify>());
}

TEST_F(FlagBattles, GuildWithoutOpponentFightsTheServer) {
  meet({&ann});
  auto& field = fieldOf(ann);
  auto fighters = field.players();
  ASSERT_EQ(fighters.size(), 2u);
  // The comparison serves as the index: true picks entry 1 if Ann is first, false picks entry 0 if
  // she isn't.
  auto enemy = fighters[fighters[0] == ann.id];
  EXPECT_EQ(host->loop.call([&] { return avatarOf(*host, enemy)->guildName; }), param(field).GetGuildName(1));
  // The server's fighter is on side 1, which is blue, and has 60 seconds to bring the flag to its
  // goal while Ann stands still.
  pass(rules.prepareDuration + 60);
  EXPECT_GT(param(field).blueScore, 0) << "a player who does nothing must lose";
}

TEST_F(FlagBattles, SideWithoutPlayersLoses) {
  // The disbanding comes last, because Ben needs his guild for meet().
  for (bool isDisbanded : {false, true}) {
    SCOPED_TRACE(isDisbanded ? "the guild is disbanded" : "the player leaves");
    meet({&ann, &ben});
    pass(rules.prepareDuration + 0.1f);
    // Ben leads by 1 to 0 from here, so Ann's victory can't come from the score.
    score(ben);
    int side = host->loop.call([&] { return fieldOf(ann).hero(ann.id)->teamFlag; });
    if (isDisbanded)
      ben.client->ask(GuildDestroy());
    else
      ben.client->ask(WarpToField());
    while (ben.client->next<BattleStateNotifyToClient::Result>()->fieldId != "camp") {
    }
    ben.client->ask(EnterBattleState());
    pass(0.1f);
    EXPECT_EQ(ann.client->next<GuildPvPBattle_Result>()->winTeamFlag, side);
    ann.client->ask(WarpToField());
    ann.client->ask(EnterBattleState());
  }
}

TEST_F(FlagBattles, VictoryGivesNothingIfTheOthersLeaveAtOnce) {
  for (bool isEarly : {true, false}) {
    meet({&ann, &ben});
    // The early leave happens before the start, so the 120 seconds after it can't have passed. The
    // late one comes 121 seconds after the start, just past the limit, and the victory pays gold.
    if (!isEarly) pass(rules.prepareDuration + 121, 1);
    ben.client->ask(WarpToField());
    ben.client->ask(EnterBattleState());
    pass(0.1f);
    auto gold = ann.client->next<GuildPvPBattle_Result>()->reward->points->Get(RewardType::Gold);
    EXPECT_EQ(gold > 0, !isEarly);
    ann.client->ask(WarpToField());
    ann.client->ask(EnterBattleState());
  }
}

TEST_F(FlagBattles, PlayersCannotEndTheBattleForOthers) {
  meet({&ann, &ben});
  pass(rules.prepareDuration + 0.1f);
  auto exit = InfTower_Exit();
  ben.client->send(exit);
  ben.client->ask(DungeonRoomGetList());  // the server has now read both
  pass(0.2f);
  EXPECT_FALSE(fieldOf(ann).dungeon()->isOver());
}

TEST_F(FlagBattles, EnteringADungeonGivesUpTheBattle) {
  meet({&ann, &ben});
  // 121 seconds make the battle count. In a shorter one nobody gets a reward, and the missing mail
  // at the end would prove nothing.
  pass(rules.prepareDuration + 121, 1);
  NormalDungeon_StartBattle start;
  start.dungeonId = "hollow";
  ben.client->ask(start);
  ben.client->ask(EnterBattleState());
  pass(0.2f);
  EXPECT_TRUE(ann.client->next<GuildPvPBattle_Result>());
  EXPECT_FALSE(latestMails(*ben.client).any([](auto& mail) { return mail->type.value == MailType::GuildPvPReward; }));
}

TEST_F(FlagBattles, CannotBeginAfterTheSeason) {
  ann.client->ask(room());
  host->loop.call([&] { host->guildBattles.nextSeasonPhase(); });
  auto start = DungeonRoomStart();
  // Sending doesn't wait for an answer, so the refusal shows up when the next message is awaited.
  ann.client->send(start);
  EXPECT_THROW(ann.client->next<DungeonRoomStart::FindingMatchNotify>(), Error);
}

TEST_F(FlagBattles, FormerMembersAreNoOpponents) {
  auto cat = guest(7);
  auto catId = create(*cat, "Cat")->teamId;
  play(*cat, catId);
  cat->ask(EnterBattleState());
  // Both go to the field under the same battle number within one call, so both are on their way
  // when prepare() collects the sessions. Cat has no guild and must be passed over, which leaves
  // the second side to a server-controlled guild.
  host->loop.call([&] {
    host->findTeam(ann.id)->enterField("bannerfield", 7);
    host->findTeam(catId)->enterField("bannerfield", 7);
  });
  ann.client->ask(EnterBattleState());
  EXPECT_NE(param(fieldOf(ann)).GetGuildName(1), "Cat");
}

TEST_F(FlagBattles, DeadAndOfflinePlayersGetTheirRewardAfterTheSeason) {
  meet({&ann, &ben});
  pass(rules.prepareDuration + 0.1f);
  score(ann);
  auto& field = fieldOf(ann);
  disconnect(ann.client, ann.id);
  // Ann leads by 1 to 0 but is offline, while Ben is dead but present. The next frame settles the
  // battle, so her reward has to go by mail and his straight to his team.
  host->loop.call([&] {
    field.kill(*field.hero(ben.id), *field.hero(ann.id));
    host->guildBattles.nextSeasonPhase();
    static_cast<FlagBattle&>(*field.dungeon()).endNow();
  });
  pass(0.2f);
  EXPECT_FALSE(ben.client->next<GuildPvPBattle_Result>()->rewardMailSent);
  pass(5);
  EXPECT_FALSE(host->loop.call([&] { return field.hero(ben.id)->IsDead(); }));
  EXPECT_EQ(
      host->loop.call([&] { return host->guildBattles.ranking(host->guilds.find(ann.guildId).get())->myGuildRank; }),
      1u);
  ann.client = guest(5);
  play(*ann.client, ann.id);
  EXPECT_TRUE(latestMails(*ann.client).any([](auto& mail) { return mail->type.value == MailType::GuildPvPReward; }));
}

}  // namespace
}  // namespace host
