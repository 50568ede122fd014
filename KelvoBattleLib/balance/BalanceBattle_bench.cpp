/*
 * Benchmarks whole battles between the two team files, with another seed for each.
 */
#include "KelvoBattleLib/balance/BalanceBattle.h"

#include <benchmark/benchmark.h>

#include "KelvoBattleLib/tables/SmallWorld.h"

namespace KelvoBattleLib {
namespace {

// Measures battles per second, on 1 to 8 threads.
void fight(benchmark::State& state) {
  // One thread initialises the static while the others wait, so the setup runs once, before the
  // first battle.
  static const auto teams = [] {
    useSmallWorld();
    TeamBattle::usePerThreadClocks();
    return BalanceBattle::Teams{BalanceTextParser::ReadFile("data/BalanceTool/TeamBlack.txt"),
                                BalanceTextParser::ReadFile("data/BalanceTool/TeamWhite.txt")};
  }();
  // Thread 2 starts at seed 2001, so threads repeat each other's battles only after 1000 each.
  int seed = state.thread_index() * 1000;
  for (auto _ : state) benchmark::DoNotOptimize(BalanceBattle::fight(teams, {.seed = ++seed}));
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(fight)->ThreadRange(1, 8)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace KelvoBattleLib
