#include "engine/view/Window.h"

#include <benchmark/benchmark.h>

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

namespace engine {
namespace {

// A screen of 3,000 graphics, a third of them texts. Without a graphics card, it is drawn by the CPU.
struct FullScreen {
  FullScreen() {
    for (int i = 0; i < 1000; ++i) {
      auto& cell = create("cell", &canvas.node());
      auto& field = cell.add<Graphic>();
      field.colour = {0.2f, 0.3f, 0.4f};
      field.rect().setAnchoredPos({float(i % 40) * 30 - 600, float(i / 40) * 26 - 330});
      field.rect().setSize({28, 24});
      create("icon", &cell).add<Graphic>().rect().setSize({8, 8});
      auto& label = create("text", &cell).add<PlainLabel>();
      label.setText(std::to_string(i));
      label.setSize(12);
    }
    engine.step(0.02f);
  }
  Engine engine;
  Canvas& canvas = create("canvas").add<Canvas>();
};

void Draws3000Graphics(benchmark::State& state) {
  FullScreen full;
  Window window(full.engine, {.width = int(state.range(0)), .height = int(state.range(0)), .headless = true});
  for (auto _ : state) full.engine.step(0.02f);
}
BENCHMARK(Draws3000Graphics)->Arg(1)->Arg(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
