/*
 * Tests sieges at two levels. The Siege tests work directly on the field: they place heroes, set
 * scores, let the clock pass and read the CastleBattleParam. The SiegeVisits tests run a server
 * with clients and check what players are told, where they are sent and which mails they get; they
 * touch the host itself only inside host->loop.call(). Both start in the phase Battle and reach
 * other phases through skipTo(), which steps forward until the wanted one has come.
 */
#include "host/fields/CastleSiege.h"

#include "host/fields/FieldChecks.h"
#include "host/HostChecks.h"
#include "KelvoBattleLib/messages/dungeons/DungeonMessages.h"
#include "KelvoBattleLib/messages/world/FieldMessages.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"

namespace host {
namespace {

using Change = CastleBattle_StateNotify::EventType;
using State = CastleBattleTowerState::State;
using Rank = GuildSchema::MemberType;

// The guild "Harbour" fights for a castle.
struct Siege : QuietServer {
  Siege() { skipTo(CastleInfo::Phase::Battle); }

  // Does nothing if the phase is already the wanted one, so a loop may begin with it right after
  // the constructor.
  void skipTo(CastleInfo::Phase phase) {
    while (host->guildBattles.siege().phase != phase) host->guildBattles.nextCastlePhase();
  }
  Guild& guild(const char* name) const { return *host->guilds.find(Text(name)); }
  // Looked up anew at each call, because every siege has its own id and a reference that was kept
  // would belong to the former one.
  Field& field() const { return host->field(castle, host->guildBattles.siegeId()); }
  CastleSiege& siege() const { return static_cast<CastleSiege&>(*field().dungeon()); }
  const CastleBattleParam& param() const { return *field().param().as<CastleBattleParam>(); }

  Ref<TeamInfo> join(const char* name, const char* guildName) {
    auto team = create(name, guildName);
    enter(team);
    return team;
  }
  void enter(const Ref<TeamInfo>& team) { QuietServer::enter(field(), team); }
  Monster& hero(const Ref<TeamInfo>& team) const { return *field().hero(team->Id()); }
  // Lets the hero build the first tower. Returns false if that isn't possible.
  bool build(const Ref<TeamInfo>& team) const {
    auto& tower = *static_cast<const CastleBattleData&>(field().data()).towers().first();
    // Puts the hero right on the tower, so no walk has to be simulated, and a hero who was led
    // away is back in place for the next attempt.
    hero(team).setPos(tower.pos);
    auto work = make<OperateCmd>();
    work->monsterUid = team->Id();
    work->operateType = int(OperateType::BuildTower);
    work->targetId = tower.uid();
    return field().operate(work);
  }
  int scoreOf(const char* name) const { return param().GetScoreCounts().get(guild(name).id()); }
  // Fighters of the server are those without a character in the accounts. It must follow the last
  // join(), as each arrival fills the sides again.
  void removeBots() const {
    for (auto id : field().players())
      if (!host->accounts.character(id)) field().leave(id);
  }

  const Text castle = Data::table<FieldTable>()->CastleBattleDatas.last()->id;
};

TEST_F(Siege, PointsForTowersAndKillsStayWithTheGuildThatEarnedThem) {
  auto ann = join("Ann", "Harbour"), bea = join("Bea", "Millers");
  removeBots();
  int harbour = hero(ann).teamFlag, millers = hero(bea).teamFlag;
  auto& tower = *param().towerStates.first();
  auto& world = field().simulation().world();
  // A spot near the start of Ann's side that can't be walked on until the start areas open.
  auto border = hero(ann).getPos() + Vector3{0, 0, -5};
  EXPECT_FALSE(build(ann) || world.isMovable(border)) << "the start areas are still closed";
  pass(20);
  EXPECT_TRUE(world.isMovable(border));
  EXPECT_TRUE(build(ann));
  // Building takes 10 seconds here, so 9 of them give a rate of 0.9, and the next 1.1 complete the
  // tower.
  pass(9);
  EXPECT_EQ(tower.state, State::Building);
  EXPECT_NEAR(tower.buildingRate, 0.9f, 0.02f);
  pass(1.1f);
  EXPECT_EQ(tower.state, State::Captured);
  EXPECT_EQ(tower.teamFlag, harbour);
  EXPECT_FALSE(build(ann)) << "it's hers already";

  pass(40);
  EXPECT_TRUE(build(bea));
  pass(9);
  EXPECT_EQ(tower.teamFlag, harbour) << "keeps the tower until the other guild has finished";
  // Direction 0 makes her walk and -1 stops her. The 2 seconds between are enough to end the work,
  // which has to start from zero again.
  hero(bea).setMoveDir(0);
  pass(2);
  hero(bea).setMoveDir(-1);
  EXPECT_EQ(tower.teamFlag, harbour) << "a step interrupts the work";
  EXPECT_TRUE(build(bea));
  pass(10.1f);
  EXPECT_EQ(tower.teamFlag, millers);
  int points = scoreOf("Harbour");
  // The guild has held the tower for about 40 + 9 + 2 + 10 = 61 seconds and gets a point for every
  // 5, so 12 in integers. The tolerance covers the frames at both ends.
  EXPECT_NEAR(points, 61 / 5, 1);
  pass(20);
  // The points were added to the score at the capture, so they neither grow nor vanish. The new
  // owner gets 20 / 5 = 4 in the same time.
  EXPECT_EQ(scoreOf("Harbour"), points);
  EXPECT_EQ(scoreOf("Millers"), 4);
  field().kill(hero(bea), hero(ann));
  // A kill is worth 10 points to the side of the killer, here Ann's.
  EXPECT_EQ(scoreOf("Harbour"), points + 10);

  std::vector<Change> changes;
  for (auto& message : received[ann->Id()])
    if (auto news = message.as<CastleBattle_StateNotify>()) changes.push_back(news->evt);
  using enum Change;
  // TowerBuildFailed comes from the step that Bea took. A capture from another guild sends two
  // events, first the loss and then the completion.
  EXPECT_EQ(changes,
            (std::vector{BattleStarted, TowerBuildStarted, TowerBuildCompleted, TowerBuildStarted, TowerBuildFailed,
                         TowerBuildStarted, TowerDestroyed, TowerBuildCompleted, PlayerDied}));
}

TEST_F(Siege, HighestScoreTakesTheCastleAndTheOwnerWinsATie) {
  auto ann = join("Ann", "Harbour");
  struct {
    const char* situation;
    int harbour, others;
    bool isPlayed, ownsAfterwards;
    GuildNewsType news;
  } sieges[] = {{"first siege, without an owner", 10, 0, true, true, GuildNewsType::CastleAcquire},
                {"tie", 30, 30, true, true, GuildNewsType::CastleKeep},
                {"defeat", 10, 11, true, false, GuildNewsType::CastleLost},
                {"victory", 11, 10, true, true, GuildNewsType::CastleAcquire},
                {"no players, so the highest bidder wins", 0, 0, false, false, GuildNewsType::CastleLost}};
  // The order of the cases matters, as each starts with the owner that the one before has left:
  // the tie can only be won because the first siege was.
  for (auto& [situation, harbour, others, isPlayed, ownsAfterwards, news] : sieges) {
    skipTo(CastleInfo::Phase::Battle);
    // Ann is still in the field from join() in the first case, and has to enter again for each
    // later siege that is played.
    if (isPlayed && !field().team(ann->Id())) enter(ann);
    // Sets the scores directly, and no time is let pass before the end, so towers can't change
    // them.
    if (isPlayed)
      for (auto& one : param().guilds)
        field().param().as<CastleBattleParam>()->scores.set(param().getTeamFlag(one->id),
                                                            one->name == "Harbour" ? harbour : others);
    skipTo(CastleInfo::Phase::Result);
    EXPECT_EQ(guild("Harbour").castle == castle, ownsAfterwards) << situation;
    EXPECT_EQ(guild("Harbour").info->news.last()->type, news) << situation;
  }
}

TEST_F(Siege, ReviveAtTheStartOfTheirSideAndCantBeHurtAtFirst) {
  auto ann = join("Ann", "Harbour"), bea = join("Bea", "Millers");
  removeBots();
  auto start = hero(ann).getPos();
  pass(21);
  // Moves her away from the start, otherwise the distance below would be small even without the
  // return.
  hero(ann).setPos({});
  field().kill(hero(ann), hero(bea));
  field().revive(ann->Id(), field().revivalPlace(ann->Id()));
  // After 2 seconds she is alive but still protected, and after 7 the protection is over.
  pass(2);
  EXPECT_FALSE(hero(ann).IsDead());
  EXPECT_LT(Vector3::Distance(hero(ann).getPos(), start), 3);
  EXPECT_TRUE(hero(ann).checkState(MonsterStateType::Immune));
  EXPECT_FLOAT_EQ(hero(ann).getCurHpRatio(), 0.5f);
  pass(5);
  EXPECT_FALSE(hero(ann).checkState(MonsterStateType::Immune));
}

TEST_F(Siege, FightersOfTheServerPauseAfterEachDeath) {
  auto ann = join("Ann", "Harbour");
  pass(21);
  // Kept in a variable, because the iterator that find_if returns points into this list.
  auto players = field().players();
  auto& enemy = *field().hero(
      *std::ranges::find_if(players, [&](auto id) { return field().hero(id)->teamFlag != hero(ann).teamFlag; }));
  // Dead after 7 seconds and alive after 11, so the pause ends between them. The second round
  // shows that it applies to later deaths too.
  for (int deaths = 0; deaths < 2; ++deaths) {
    field().kill(enemy, hero(ann));
    pass(7);
    EXPECT_TRUE(enemy.IsDead());
    pass(4);
    EXPECT_FALSE(enemy.IsDead());
  }
}

TEST_F(Siege, GoesOnWhileAllPlayersAreAway) {
  auto ann = join("Ann", "Harbour"), bea = join("Bea", "Millers");
  pass(21);
  auto id = host->guildBattles.siegeId();
  // The two ways to be away: Ann's place is held for a while after a lost connection, whereas Bea
  // gives hers up at once.
  field().holdForReconnect(ann->Id(), [] {});
  field().leave(bea->Id());
  pass(70);
  // Asks findField() with the id noted before, since its result can be null, while field() returns
  // a reference and couldn't show that the field is gone.
  ASSERT_TRUE(host->findField(castle, id));
  EXPECT_FALSE(field().team(ann->Id())) << "has been away for more than a minute";
  EXPECT_GT(scoreOf("Harbour") + scoreOf("Millers"), 0) << "the server's fighters have built towers";
  enter(ann);
  EXPECT_EQ(hero(ann).teamFlag, param().getTeamFlag(guild("Harbour").id()));
  field().leave(ann->Id());
  // No frames run during these 20 minutes; a single advance() of the guild battles has to notice
  // that the time is up.
  clock.pass(20 * 60);
  host->guildBattles.advance();
  EXPECT_EQ(host->guildBattles.siege().phase, CastleInfo::Phase::Result);
}

// Otherwise the list of companions would show their health at home.
TEST_F(Siege, ServerControlledFightersAreFoundInTheSiegeAndNotAtHome) {
  auto bot = host->bots.find(Text("Mira"))->id();
  auto& home = host->field("camp");
  ASSERT_EQ(host->fieldOf(bot), &home);
  auto& defended = host->field(guild("Lanterns").castle, host->guildBattles.siegeId());
  // Her arrival makes fillSides() bring in members of her guild whom the server controls, and that
  // moves the bot away from home.
  QuietServer::enter(defended, create("Ann", "Lanterns"));
  EXPECT_EQ(host->fieldOf(bot), &defended);
}

// A server with clients, during a siege between the guilds Harbour and Millers.
struct SiegeVisits : LocalServer {
  SiegeVisits() { skipTo(CastleInfo::Phase::Battle); }

  void skipTo(CastleInfo::Phase phase) {
    host->loop.call([&] {
      while (host->guildBattles.siege().phase != phase) host->guildBattles.nextCastlePhase();
    });
  }
  struct Visitor {
    std::unique_ptr<PlainClient> client;
    uint64_t userNid = 0, teamId = 0;
  };
  // Returns a player in the first field. Without a guild, the player is in none.
  Visitor visitor(uint64_t userNid, const char* name, const char* guild = "Harbour") {
    Visitor made{guest(userNid), userNid};
    made.teamId = create(*made.client, name)->teamId;
    signIn(made);
    // Completes the loading of the first field before the guild is joined, so the visitor is ready
    // for askToEnter().
    made.client->ask(EnterBattleState());
    if (guild) host->loop.call([&] { host->guilds.add(*host->guilds.find(Text(guild)), made.teamId, Rank::Member); });
    return made;
  }
  // Returns the field that the player enters.
  static Text signIn(Visitor& visitor) {
    play(*visitor.client, visitor.teamId);
    auto field = visitor.client->next<BattleStateNotifyToClient::Result>()->fieldId;
    return field;
  }
  // Gives either the field entered or the text of the refusal, so that a test can compare both
  // outcomes with a string. It doesn't load the field; that takes a call of load().
  Text askToEnter(Visitor& visitor, const Text& castle = "forestkeep") const {
    CastleBattle_Enter request;
    request.castleId = castle;
    try {
      visitor.client->ask(request);
    } catch (const Error& refusal) {
      return refusal.what();
    }
    return visitor.client->next<BattleStateNotifyToClient::Result>()->fieldId;
  }
  static Ref<CastleBattleParam> load(Visitor& visitor) {
    auto entered = visitor.client->ask(EnterBattleState());
    return visitor.client->open(entered->buf, TypeSet::BattleParams).as<CastleBattleParam>();
  }
  static int rewardsOf(Visitor& visitor) {
    return latestMails(*visitor.client).count([](auto& mail) {
      return mail->type == MailType::CastleBattleParticipantReward;
    });
  }
};

TEST_F(SiegeVisits, TellPlayersWhyTheyCantJoin) {
  auto ann = visitor(1, "Ann"), bea = visitor(2, "Bea", nullptr), cat = visitor(3, "Cat", "Lanterns");
  EXPECT_EQ(askToEnter(bea), "the server refuses: guild.none");
  EXPECT_EQ(askToEnter(cat), "the server refuses: castle.noplace");
  EXPECT_EQ(askToEnter(ann), "forestkeep");
  load(ann);
  // The same code is used for players who are still inside and for those who have left less than
  // 30 seconds ago.
  EXPECT_EQ(askToEnter(ann), "the server refuses: cooltime_for_castlebattle") << "she is already there";
  ann.client->ask(WarpToField());
  ann.client->next<BattleStateNotifyToClient::Result>();
  load(ann);
  EXPECT_EQ(askToEnter(ann), "the server refuses: cooltime_for_castlebattle");
  skipTo(CastleInfo::Phase::Result);
  EXPECT_EQ(askToEnter(ann), "the server refuses: notavailable_period");
}

TEST_F(SiegeVisits, EndForPlayersWhoLoseTheirGuild) {
  const struct {
    const char* name;
    std::function<void(Guild&, uint64_t teamId)> happens;
  } cases[] = {{"Leaver", [&](Guild& guild, uint64_t id) { host->guilds.remove(guild, id); }},
               {"Expelled", [&](Guild& guild, uint64_t id) { host->guilds.ban(guild, id); }},
               {"Last", [&](Guild& guild, uint64_t id) {
                  // The guild itself is taken from the list here, so this case has to be the last
                  // one.
                  host->guilds.all().remove(&guild);
                  host->guilds.updateNamePlate(id);
                }}};
  uint64_t userNid = 0;
  for (auto& [name, happens] : cases) {
    auto player = visitor(++userNid, name);
    askToEnter(player);
    load(player);
    host->loop.call([&] {
      // The Ref keeps the guild alive while the last case removes it from the list.
      Ref<Guild> guild = host->guilds.find(Text("Harbour"));
      happens(*guild, player.teamId);
    });
    // Nobody asks to leave: losing the guild alone sends the player back to the first field.
    EXPECT_EQ(player.client->next<BattleStateNotifyToClient::Result>()->fieldId, "camp") << name;
  }
  skipTo(CastleInfo::Phase::Result);
  // end() leaves out guilds that can't be found any more, so the remaining one wins whatever the
  // scores are.
  host->loop.call(
      [&] { EXPECT_EQ(host->guilds.find(Text("Millers"))->castle, "forestkeep") << "the other guild is gone"; });
}

TEST_F(SiegeVisits, ShowTheCurrentStateAfterALostConnection) {
  auto ann = visitor(1, "Ann");
  askToEnter(ann);
  load(ann);
  // An arbitrary score that serves as a mark: finding it again proves that the same siege goes on.
  host->loop.call([&] { host->fieldOf(ann.teamId)->param().as<CastleBattleParam>()->scores.set(1, 77); });
  ann.client = guest(1);
  EXPECT_EQ(signIn(ann), "forestkeep");
  auto param = load(ann);
  EXPECT_EQ(param->scores.get(1), 77);
  auto end = param->limitTick;

  restart();
  ann.client = guest(1);
  EXPECT_EQ(signIn(ann), "camp") << "the siege begins anew";
  load(ann);
  askToEnter(ann);
  param = load(ann);
  EXPECT_TRUE(param->scores.isEmpty());
  // The end is derived from the time that remains of the phase, so a siege that begins anew still
  // ends when the first one would have, give or take 2 seconds.
  EXPECT_NEAR(double(param->limitTick - end) / ticksPerSecond, 0, 2);
}

TEST_F(SiegeVisits, RewardEverybodyAndEndForThoseWhoAreDeadLoadingOrOffline) {
  auto ann = visitor(1, "Ann"), bea = visitor(2, "Bea"), cat = visitor(3, "Cat"), dan = visitor(4, "Dan", "Millers");
  for (auto* player : {&ann, &bea, &dan}) {
    askToEnter(*player);
    load(*player);
  }
  askToEnter(cat);  // still loading at the end
  host->loop.call([&] {
    auto companions = host->parties.companionsOf(ann.teamId);
    EXPECT_TRUE(std::ranges::count(companions, bea.teamId));
    EXPECT_FALSE(std::ranges::count(companions, dan.teamId)) << "is an enemy";
  });
  host->loop.call([&] {
    auto& field = *host->fieldOf(ann.teamId);
    // Leaves Bea dead when the siege ends. Dan is then offline and Cat still loading, so only Ann
    // is in the usual state.
    field.kill(*field.hero(bea.teamId), *field.hero(dan.teamId));
  });
  disconnect(dan.client, dan.teamId);
  skipTo(CastleInfo::Phase::Result);

  EXPECT_EQ(ann.client->next<CastleBattle_Result>()->winnerGuild, bea.client->next<CastleBattle_Result>()->winnerGuild);
  EXPECT_EQ(bea.client->next<Revive::StartNotify>()->monsterUid, bea.teamId);
  // Cat finishes loading a siege that is already over, and is sent home only after that.
  load(cat);
  EXPECT_EQ(cat.client->next<BattleStateNotifyToClient::Result>()->fieldId, "camp");
  dan.client = guest(4);
  EXPECT_EQ(signIn(dan), "camp");
  // Exactly one mail each, so neither the state at the end nor signing in again leads to a missing
  // or a second reward.
  for (auto* player : {&ann, &bea, &cat, &dan}) EXPECT_EQ(rewardsOf(*player), 1) << player->userNid;
}

TEST_F(SiegeVisits, RewardNobodyWhoHasLeftTheGuild) {
  auto ann = visitor(1, "Ann"), bea = visitor(2, "Bea");
  for (auto* player : {&ann, &bea}) {
    askToEnter(*player);
    load(*player);
  }
  ann.client->ask(WarpToField());
  // Ann has taken part but has no guild when the rewards are given, and that is what counts.
  host->loop.call([&] { host->guilds.remove(*host->guilds.find(Text("Harbour")), ann.teamId); });
  skipTo(CastleInfo::Phase::Result);
  EXPECT_EQ(rewardsOf(ann), 0);
  EXPECT_EQ(rewardsOf(bea), 1);
}

TEST_F(SiegeVisits, RestAfterLeavingForADungeonOrTheCharacterList) {
  for (bool toDungeon : {true, false}) {
    // The two rounds use different accounts, 2 for Ann and 1 for Bea, so the rest of the first
    // player can't explain the refusal of the second.
    auto player = visitor(1 + toDungeon, toDungeon ? "Ann" : "Bea");
    askToEnter(player);
    load(player);
    if (toDungeon) {
      NormalDungeon_StartBattle start;
      start.dungeonId = "hollow";
      player.client->ask(start);
      player.client->next<BattleStateNotifyToClient::Result>();
    } else {
      player.client->ask(GoToSelectChr());
      // Drops messages that came before, so that signIn() doesn't take an old notice for the field
      // that she enters now.
      player.client->others.clear();
      signIn(player);
    }
    load(player);
    EXPECT_EQ(askToEnter(player), "the server refuses: cooltime_for_castlebattle") << toDungeon;
  }
}

}  // namespace
}  // namespace host
