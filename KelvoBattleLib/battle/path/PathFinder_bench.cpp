/*
 * Measures the computation of jump maps and the search on them, on square grids with scattered
 * walls. Fixed seeds repeat the same walls and queries on every run of a build.
 */
#include "KelvoBattleLib/battle/path/PathFinder.h"

#include <benchmark/benchmark.h>

#include <random>

#include "TovakCoreLib/base/Allocations.h"

namespace KelvoBattleLib {
namespace {

Ref<PrecomputeMap> woods(int size) {
  std::mt19937 random(1);
  auto grid = make<CollisionData>();
  grid->init(size, size);
  // Draws may hit the same cell twice, so at most a tenth of the cells become walls.
  for (int i = 0; i < size * size / 10; ++i) grid->setData(int(random() % size), int(random() % size), 0);
  return make<PrecomputeMap>(grid);
}

void computeJumpMap(benchmark::State& state) {
  auto map = woods(int(state.range(0)));
  for (auto _ : state) map->CalculateMap();
}
BENCHMARK(computeJumpMap)->Arg(256)->Arg(1024)->Unit(benchmark::kMillisecond);

void findPath(benchmark::State& state) {
  int size = int(state.range(0));
  auto map = woods(size);
  map->CalculateMap();
  PathFinder finder("woods", map);
  List<GridPos> path;
  std::mt19937 random(2);
  auto anywhere = [&] { return GridPos{int(random() % size), int(random() % size)}; };
  path.reserve(size * size);
  // Searches once before counting, so that the node memory of this thread has already grown to the
  // grid size and isn't counted as an allocation.
  finder.GetPath(anywhere(), anywhere(), path, true);
  int64_t nodes = 0, before = allocations();
  for (auto _ : state) {
    GridPos from = anywhere(), to = anywhere();
    // The ends may be walls or out of reach, so failed searches are part of the averages.
    finder.GetPath(from, to, path, true);
    // Must be read before the next search, which starts counting afresh.
    nodes += PathFinder::nodeCount();
  }
  state.counters["nodes"] = benchmark::Counter(double(nodes), benchmark::Counter::kAvgIterations);
  state.counters["allocations"] =
      benchmark::Counter(double(allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(findPath)->Arg(64)->Arg(512)->Arg(1024)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace KelvoBattleLib
