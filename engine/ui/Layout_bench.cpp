/*
 * Measures what a long list costs per frame when it scrolls with all rows present or with a few
 * reused ones, and what a full layout and the copy of a row cost. Each benchmark builds its own
 * list before the timed loop, so the set-up isn't counted.
 */
#include "engine/ui/Layout.h"

#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/ui/ScrollView.h"

namespace engine {
namespace {

// Twelve of these request 12 * 50 = 600, exactly the width of the view.
struct Cell : Component, LayoutElement {
  float preferredSize(Axis axis) override { return axis == Axis::Horizontal ? 50 : 30; }
};

// A list of 1,000 rows with 12 cells.
struct LongList {
  static constexpr float rowHeight = 30;

  explicit LongList(int madeRows) {
    view.setSize({600, 300});
    content.setAnchors({0, 1}, {1, 1});
    content.setPivot({0, 1});
    // The height is that of 1,000 rows however many are made, so the scroll range is the same in
    // all benchmarks.
    content.setSizeDelta({0, 1000 * rowHeight});
    scroll.content = content;
    for (int i = 0; i < madeRows; ++i) {
      auto& row = create("row", &content.node());
      row.add<Rect>();
      row.add<LineLayout>().setAxis(Axis::Horizontal);
      for (int c = 0; c < 12; ++c) {
        auto& cell = create("cell", &row);
        cell.add<Rect>();
        cell.add<Cell>();
      }
    }
    engine.step(0.02f);
  }

  // Must stay the first member: the initializers below create nodes, and members are initialized
  // in this order.
  Engine engine;
  Rect& view = create("view").add<Rect>();
  ScrollView& scroll = view.node().add<ScrollView>();
  Rect& content = create("content", &view.node()).add<Rect>();
  LineLayout& column = content.node().add<LineLayout>();
};

// All rows exist, and scrolling only moves the content.
void ScrollAllRows(benchmark::State& state) {
  LongList list(1000);
  float place = 0;
  for (auto _ : state) {
    place = place < 1 ? place + 0.001f : 0;
    list.scroll.setNormalized({0, place});
    list.engine.step(0.02f);
  }
}
BENCHMARK(ScrollAllRows)->Unit(benchmark::kMicrosecond);

// Only the visible rows exist, and are reused while scrolling.
void ScrollUsedRows(benchmark::State& state) {
  LongList list(12);
  float place = 0;
  for (auto _ : state) {
    place = place < 1 ? place + 0.001f : 0;
    list.scroll.setNormalized({0, 1 - place});
    // The padding replaces the rows above the first one made. At the end, 988 skipped rows and the
    // 12 made add up to 1,000.
    list.column.setPadding({0, 0, std::floor(place * 988) * LongList::rowHeight, 0});
    rebuildNow(list.content);
    list.engine.step(0.02f);
  }
}
BENCHMARK(ScrollUsedRows)->Unit(benchmark::kMicrosecond);

void LayOutAllRows(benchmark::State& state) {
  LongList list(1000);
  for (auto _ : state) rebuildNow(list.content);
}
BENCHMARK(LayOutAllRows)->Unit(benchmark::kMicrosecond);

void CopyRow(benchmark::State& state) {
  LongList list(1);
  for (auto _ : state) {
    destroyNow(copy(list.content.node().child(0)));
    list.engine.step(0.02f);
  }
}
BENCHMARK(CopyRow)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
