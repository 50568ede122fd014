/*
 * Sets up a host in an empty temporary folder, moves its guild battles on until there is a siege,
 * lets one player enter and then times single steps of the host. The fighters of the server make
 * up the rest of the number given as argument.
 */
#include "host/fields/CastleSiege.h"

#include <benchmark/benchmark.h>

#include <filesystem>

#include "host/Characters.h"
#include "host/fields/Field.h"
#include "host/Host.h"
#include "host/World.h"
#include "KelvoBattleLib/model/TeamRecords.h"
#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldKinds.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/FixedClock.h"

namespace host {
namespace {

// Measures a frame of the server during a siege between two guilds, including the messages for as many clients as there
// are fighters. The server has 50 ms for each frame.
void siegeFrame(benchmark::State& state) {
  loadWorld("build/world", "data/shields.json");
  // A fixed seed makes the random numbers start alike in each run.
  MersenneTwister::instance().Initialize(1);
  FixedClock clock;
  HostOptions options{
      .loginPort = 0, .gamePort = 0, .folder = (std::filesystem::temp_directory_path() / "siege_bench").string()};
  std::filesystem::remove_all(options.folder);
  Host host(options);
  while (!host.guildBattles.siegeId()) host.guildBattles.nextCastlePhase();
  auto& field = host.field(Data::table<FieldTable>()->CastleBattleDatas.last()->id, host.guildBattles.siegeId());

  auto& guild = *host.guilds.find(Text("Harbour"));
  auto account = host.accounts.open(1);
  auto player = account->characters.add(newCharacter(*account, "Ann", RaceType("Crusader"), {}));
  host.guilds.add(guild, player->Id(), GuildSchema::MemberType::Member);
  // Has to be set before the player enters, because the arrival fills the sides: 60 fighters mean
  // 30 for each of the two guilds.
  CastleSiege::minFighters = int(state.range(0)) / 2;
  auto send = [clients = state.range(0)](auto& message, auto& frame) {
    frame = SerializerHelper::encode(*message, nullptr);
    // The message is encoded once, and a copy of the bytes stands for each client.
    for (int i = 0; i < clients; ++i) benchmark::DoNotOptimize(std::vector(frame));
  };
  field.enter(player, send, [] {}, 0, host.guilds.membershipOf(player->Id()));
  auto step = [&] {
    clock.pass(0.05);
    host.advance();
  };
  // These are 50 seconds, of which the first 20 pass behind closed gates.
  for (int i = 0; i < 1000; ++i) step();  // until the guilds have met
  for (auto _ : state) step();
  if (int(field.players().size()) != state.range(0)) state.SkipWithError("some fighters are missing");
}
BENCHMARK(siegeFrame)->Arg(60)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace host
