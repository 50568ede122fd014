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
        team, [this](auto& message) { received.push_back(message); }, [] {}, 0, host->guilds.membershipOf(team->Id()));
  }
  void pass(float seconds) {
    for (float step = 0.05f; seconds > 0; seconds -= step) {
      clock.pass(step);
      host->advance();
    }
  }
  Monster& hero(const Ref<TeamInfo>& team) const { return *field().hero(team->Id()); }

  FixedClock clock;
  HostOptions options = blankOptions();
  std::unique_ptr<Host> host = std::make_unique<Host>(options);
  uint64_t lastAccount = 0;
  const Text castle = Data::table<FieldTable>()->CastleBattleDatas.last()->id;
  std::vector<Ref<NetMsgResult>> received;
};

TEST_F(Siege, Plays) {
  auto ann = join("Ann", "Harbour");
  for (auto& guild : param().guilds) printf("%s ", guild->name.c_str());
  for (int second = 0; second < 300; ++second) {
    pass(1);
    if (second % 20) continue;
    printf("\n%d:", second);
    for (auto [id, score] : param().GetScoreCounts()) printf(" %d", score);
    for (auto& tower : param().towerStates) printf(" [%d %d %.1f]", int(tower->state), tower->teamFlag, tower->buildingRate);
    for (auto id : field().players()) {
      auto* unit = field().hero(id);
      printf(" %d:%d,%d%s%s", unit->teamFlag, int(unit->getPos().x), int(unit->getPos().z), unit->IsDead() ? "+" : "", unit->isHarvesting() ? "!" : "");
    }
  }
  puts("");
}

}  // namespace
}  // namespace host
