#include "host/fields/CastleSiege.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Host.h"
#include "host/World.h"
#include "KelvoBattleLib/messages/people/MailMessages.h"
#include "KelvoBattleLib/model/people/GuildRecords.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace host {
namespace {

using Change = CastleBattle_StateNotify::EventType;
using State = CastleBattleTowerState::State;
using Rank = GuildSchema::MemberType;

// A server without connections, whose clock the tests advance. The guild "Harbour" fights for a castle.
struct Siege : testing::Test {
  static void SetUpTestSuite() { loadWorld("build/world", "data/shields.json"); }
  static void TearDownTestSuite() { Data::use(nullptr); }

  Siege() { skipTo(CastleInfo::Phase::Battle); }
  ~Siege() override { std::filesystem::remove_all(options.folder); }

  static HostOptions blankOptions() {
    HostOptions options;
    options.loginPort = options.gamePort = 0;
    options.folder = testing::TempDir() + "/siege";
    std::filesystem::remove_all(options.folder);
    return options;
  }
  void skipTo(CastleInfo::Phase phase) {
    while (host->guildBattles.siege().phase != phase) host->guildBattles.nextCastlePhase();
  }
  Guild& guild(const char* name) const { return *host->guilds.find(Text(name)); }
  Field& field() const { return host->field(castle, host->guildBattles.siegeId()); }
  CastleSiege& siege() const { return static_cast<CastleSiege&>(*field().dungeon()); }
  const CastleBattleParam& param() const { return *field().param().as<CastleBattleParam>(); }

  Ref<TeamInfo> join(const char* name, const char* guildName, int level = 10) {
    auto account = host->accounts.open(++lastAccount);
    auto team = account->characters.add(newCharacter(*account, name, RaceType("Crusader"), {}));
    team->team->level = level;
    host->guilds.add(guild(guildName), team->Id(), Rank::Member);
    enter(team);
    return team;
  }
  void enter(const Ref<TeamInfo>& team) {
    field().enter(
        team, [this, id = team->Id()](auto& message) { received[id].push_back(message); }, [] {}, 0,
        host->guilds.membershipOf(team->Id()));
  }
  void pass(float seconds) {
    for (float step = 0.05f; seconds > 0; seconds -= step) {
      clock.pass(step);
      host->advance();
    }
  }
  Monster& hero(const Ref<TeamInfo>& team) const { return *field().hero(team->Id()); }
  // Lets the hero build the first tower. Returns false if that isn't possible.
  bool build(const Ref<TeamInfo>& team) const {
    auto& tower = *static_cast<const CastleBattleData&>(field().data()).towers().first();
    hero(team).setPos(tower.pos);
    auto work = make<OperateCmd>();
    work->monsterUid = team->Id();
    work->operateType = int(OperateType::BuildTower);
    work->targetId = tower.uid();
    return field().operate(work);
  }
  int scoreOf(const char* name) const { return param().GetScoreCounts().get(guild(name).id()); }
  void removeBots() const {
    for (auto id : field().players())
      if (!host->accounts.character(id)) field().leave(id);
  }

  FixedClock clock;
  HostOptions options = blankOptions();
  std::unique_ptr<Host> host = std::make_unique<Host>(options);
  uint64_t lastAccount = 0;
  const Text castle = Data::table<FieldTable>()->CastleBattleDatas.last()->id;
  std::map<uint64_t, std::vector<Ref<NetMsgResult>>> received;  // by character
};

TEST_F(Siege, PointsForTowersAndKillsStayWithTheGuildThatEarnedThem) {
  auto ann = join("Ann", "Harbour"), bea = join("Bea", "Millers");
  removeBots();
  int harbour = hero(ann).teamFlag, millers = hero(bea).teamFlag;
  auto& tower = *param().towerStates.first();
  EXPECT_FALSE(build(ann)) << "the start areas are still closed";
  pass(20);
  EXPECT_TRUE(build(ann));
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
  hero(bea).setMoveDir(0);
  pass(2);
  hero(bea).setMoveDir(-1);
  EXPECT_EQ(tower.teamFlag, harbour) << "a step interrupts the work";
  EXPECT_TRUE(build(bea));
  pass(10.1f);
  EXPECT_EQ(tower.teamFlag, millers);
  int points = scoreOf("Harbour");
  EXPECT_NEAR(points, 61 / 5, 1);
  pass(20);
  EXPECT_EQ(scoreOf("Harbour"), points);
  EXPECT_EQ(scoreOf("Millers"), 4);
  field().kill(hero(bea), hero(ann));
  EXPECT_EQ(scoreOf("Harbour"), points + 10);

  std::vector<Change> changes;
  for (auto& message : received[ann->Id()])
    if (auto news = message.as<CastleBattle_StateNotify>()) changes.push_back(news->evt);
  using enum Change;
  EXPECT_EQ(changes, (std::vector{BattleStarted, TowerBuildStarted, TowerBuildCompleted, TowerBuildStarted,
                                  TowerBuildFailed, TowerBuildStarted, TowerDestroyed, TowerBuildCompleted, PlayerDied}));
}

TEST_F(Siege, HighestScoreTakesTheCastleAndTheOwnerWinsATie) {
  auto ann = join("Ann", "Harbour");
  struct {
    const char* situation;
    int harbour, others;
    bool isPlayed, ownsAfterwards;
  } sieges[] = {{"first siege, without an owner", 10, 0, true, true},
                {"tie", 30, 30, true, true},
                {"defeat", 10, 11, true, false},
                {"victory", 11, 10, true, true},
                {"no players, so the highest bidder wins", 0, 0, false, false}};
  for (auto& [situation, harbour, others, isPlayed, ownsAfterwards] : sieges) {
    skipTo(CastleInfo::Phase::Battle);
    if (isPlayed && !field().team(ann->Id())) enter(ann);
    if (isPlayed)
      for (auto& one : param().guilds)
        field().param().as<CastleBattleParam>()->scores.set(param().getTeamFlag(one->id),
                                                            one->name == "Harbour" ? harbour : others);
    skipTo(CastleInfo::Phase::Result);
    EXPECT_EQ(guild("Harbour").castle == castle, ownsAfterwards) << situation;
  }
}

TEST_F(Siege, ReviveAtTheStartOfTheirSideAndCantBeHurtAtFirst) {
  auto ann = join("Ann", "Harbour"), bea = join("Bea", "Millers");
  removeBots();
  auto start = hero(ann).getPos();
  pass(21);
  hero(ann).setPos({});
  field().kill(hero(ann), hero(bea));
  field().revive(ann->Id(), field().revivalPlace(ann->Id()));
  pass(2);
  EXPECT_FALSE(hero(ann).IsDead());
  EXPECT_LT(Vector3::Distance(hero(ann).getPos(), start), 3);
  EXPECT_TRUE(hero(ann).checkState(MonsterStateType::Immune));
  pass(5);
  EXPECT_FALSE(hero(ann).checkState(MonsterStateType::Immune));
}

TEST_F(Siege, GoesOnWhileAllPlayersAreAway) {
  auto ann = join("Ann", "Harbour"), bea = join("Bea", "Millers");
  pass(21);
  auto id = host->guildBattles.siegeId();
  field().holdForReconnect(ann->Id(), [] {});
  field().leave(bea->Id());
  pass(70);
  ASSERT_TRUE(host->findField(castle, id));
  EXPECT_FALSE(field().team(ann->Id())) << "has been away for more than a minute";
  EXPECT_GT(scoreOf("Harbour") + scoreOf("Millers"), 0) << "the server's fighters have built towers";
  enter(ann);
  EXPECT_EQ(hero(ann).teamFlag, param().getTeamFlag(guild("Harbour").id()));
}

}  // namespace
}  // namespace host
