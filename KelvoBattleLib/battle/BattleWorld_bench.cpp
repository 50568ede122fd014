/*
 * Measures what a battle of many units costs: one server update, with the units fighting or at
 * rest, and the creation of a client world from serialized entities. Melee sets up the field, the
 * world and both teams, then runs the first updates itself, so none of this falls into the timed
 * loops. A fixed random seed and a clock that moves only by step() make runs comparable.
 */
#include "KelvoBattleLib/battle/BattleWorld.h"

#include <benchmark/benchmark.h>

#include "KelvoBattleLib/balance/BalanceTeam.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/server/FighterBrain.h"
#include "KelvoBattleLib/battle/server/Referee.h"
#include "KelvoBattleLib/battle/units/MonsterGenerator.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/SmallWorld.h"
#include "KelvoBattleLib/tables/units/ChrTable.h"
#include "TovakCoreLib/base/Allocations.h"
#include "TovakCoreLib/log/PerfCounter.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/FixedClock.h"
#include "TovakCoreLib/time/GameTime.h"

namespace KelvoBattleLib {
namespace {

// Two teams of all classes that face each other. No unit ever dies.
class Melee {
 public:
  Melee(int units, bool fighting) {
    useSmallWorld();
    MersenneTwister::instance().Initialize(1);
    field_.id = "forest";
    field_.type = BattleType::Test;
    field_.sizex = field_.sizez = 300;
    field_.onLoaded();
    world = makeWorld(Authority::Server);
    referee_ = std::make_unique<Referee>(*world, [](Monster&) {});
    auto& races = Data::table<ChrTable>()->heroDatas;
    for (int team : {0, 1}) {
      BalanceGrid grid;
      // The grids of the two teams start from x = -25 and x = 25, so the teams have to cross 50
      // units of ground to meet.
      grid.Init({team ? 25.f : -25.f, 0, 0});
      for (int i = 0; i < units / 2; ++i) {
        // The index starts again at 0 for each team, so both get the same sequence of races. With
        // 10 races, unit 12 would get race 2.
        auto info = MonsterGenerator::doGenerateMonster(
            EntityIdFlag::AI, {.raceType = races[i % races.size()], .level = 10, .withSkill = true});
        auto unit = world->createMonster(info, team ? MonsterTeamFlagType::White : MonsterTeamFlagType::Black,
                                         grid.GetPos(), 0, nullptr);
        // A unit without a brain gets no commands here. The last callback puts each command
        // straight into the queue of its unit, and expects to find that unit in the world.
        if (fighting)
          unit->setBrain(std::make_unique<FighterBrain>(
              *unit, [](Monster&, Monster*) {},
              [this](Ref<Cmd> cmd) { world->findMonster(cmd->monsterUid)->addCmd(cmd); }));
        world->addEntity(unit, {.spawned = true});
      }
    }
    // At 1/30 second a step, this is 10 seconds of battle.
    for (int i = 0; i < 300; ++i) step();  // until the teams have met
  }

  void step() {
    constexpr float seconds = 1 / 30.f;
    clock_.pass(seconds);
    // The clock has moved already and now_ advances in the argument, so both show the end of the
    // step during the update.
    world->update(seconds, now_ += GameTime::secToTicks(seconds), PerfCounter::null());
  }

  Ref<BattleWorld> makeWorld(Authority authority) {
    auto made = make<BattleWorld>(&field_, 1, BattleWorld::Options{.authority = authority, .isOpen = true});
    // Keeps the number of units, and so the load, the same in all iterations.
    made->TestNoDecreaseHp = true;
    return made;
  }
  Ref<BattleWorld> world;

 private:
  FixedClock clock_;
  FieldData field_;
  std::unique_ptr<Referee> referee_;
  int64_t now_ = 0;
};

void step(benchmark::State& state, bool fighting) {
  Melee melee(int(state.range(0)), fighting);
  int64_t before = allocations();
  for (auto _ : state) melee.step();
  // The difference excludes the setup, and kAvgIterations divides it by the iterations: the
  // counter shows allocations per update.
  state.counters["allocations"] =
      benchmark::Counter(double(allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK_CAPTURE(step, fighting, true)->Arg(300)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(step, atRest, false)->Arg(300)->Unit(benchmark::kMicrosecond);

// Measures how long a client takes to create all units from their snapshots.
void enterField(benchmark::State& state) {
  Melee melee(int(state.range(0)), true);
  std::vector<Bytes> snapshots;
  for (int i = 0; i < melee.world->getEntityCount(); ++i)
    snapshots.push_back(Entity::Write(*melee.world->getEntity(i)));
  for (auto _ : state) {
    auto world = melee.makeWorld(Authority::Client);
    for (auto& snapshot : snapshots) world->addEntity(Entity::Read(snapshot, *world), {});
    // A lost unit would make the run look faster than it is, so the count has to match the
    // server's.
    if (world->getEntityCount() != int(snapshots.size())) state.SkipWithError("somebody is missing");
    // This is inside the loop, so the time includes taking the world down.
    world->destroy();
  }
}
BENCHMARK(enterField)->Arg(200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace KelvoBattleLib
