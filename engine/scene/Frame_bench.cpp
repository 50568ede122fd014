/*
 * Measures the cost of a frame with 10,000 components, with hooks alone or with routines as well,
 * and the cost of copying and destroying a window of 100 parts.
 */
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {

struct Mover : Component {
  void onFrame() override { way += frameTime.delta; }
  Routine waits() { co_await seconds(1e6f); }
  Routine counts() {
    for (;; ++way) co_await nextFrame();
  }
  float way = 0;
};

void frames(benchmark::State& state, void (*prepare)(Mover&)) {
  Engine engine;
  for (int i = 0; i < 10'000; ++i) prepare(create("mover").add<Mover>());
  // Taken outside the timed loop, so first-frame work such as onBegin isn't measured.
  engine.step(0.01f);
  for (auto _ : state) engine.step(0.01f);
}
BENCHMARK_CAPTURE(frames, hooks, [](Mover&) {});
BENCHMARK_CAPTURE(frames, hooksAndWaitingRoutines, [](Mover& m) { m.start(m.waits()); });
BENCHMARK_CAPTURE(frames, hooksAndRoutinesOfEachFrame, [](Mover& m) { m.start(m.counts()); });

void copies(benchmark::State& state) {
  Engine engine;
  // Made outside any scene, so its parts don't wake; only their copies do.
  auto original = make<Node>("window");
  for (int i = 0; i < 100; ++i) create("part", original.get()).add<Mover>();
  for (auto _ : state) {
    destroy(copy(*original));
    engine.step(0.01f);
  }
}
BENCHMARK(copies);

}  // namespace
}  // namespace engine
