/*
 * Times one engine step with a finger held down and moving, on a canvas crowded with graphics. The
 * scene is built and the finger put down before the timed loop, so the loop holds just the move
 * and the step.
 */
#include "engine/ui/Pointer.h"

#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/platform/Input.h"
#include "engine/ui/Canvas.h"

namespace engine {
namespace {

// Moves a finger over the empty corner of a screen with 1,200 graphics, nested six nodes deep.
void HeldFinger(benchmark::State& state) {
  Engine engine;
  create("events").add<EventSystem>();
  auto& canvas = create("canvas").add<Canvas>().node();
  canvas.add<CanvasRaycaster>();
  for (int window = 0; window < 10; ++window) {
    auto* at = &canvas;
    for (auto* name : {"window", "panel", "list", "content"}) {
      at = &create(name, at);
      at->add<Rect>().fill();
    }
    for (int i = 0; i < 40; ++i) {
      auto& cell = create("cell", at);
      cell.add<Graphic>();
      for (int part = 0; part < 2; ++part) create("part", &cell).add<Graphic>();
    }
  }
  float x = 0;
  input().fingerDown(0, {x, 0});
  for (auto _ : state) {
    // x runs up to 100 and then starts again at 0, so the finger has moved in each step.
    input().fingerMove(0, {x = x < 100 ? x + 1 : 0, 0});
    engine.step(0.02f);
  }
}
BENCHMARK(HeldFinger)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
