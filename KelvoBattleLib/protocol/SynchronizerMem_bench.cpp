/*
 * Measures writing and reading a bag of 1000 items, with the throughput based on the length of the
 * encoded data. Both benchmarks build their input before the timed loop.
 */
#include "KelvoBattleLib/protocol/SynchronizerMem.h"

#include <benchmark/benchmark.h>

#include "KelvoBattleLib/model/items/ItemRecords.h"

namespace KelvoBattleLib {
namespace {

struct Bag : Record {
  List<Ref<ItemSchema>> items;
  FIELDS(items)
};
RECORDS(Bag)

Bag fullBag() {
  Bag bag;
  for (int i = 0; i < 1000; ++i) {
    auto item = make<ItemSchema>(uint64_t(i) << 30, 1);
    item->type = 1000 + i;
    item->strengthen = 7;
    item->tier = 2;
    item->option0 = item->option1 = item->option2 = 4711;
    item->flag = 1;
    bag.items.add(item);
  }
  return bag;
}

void writeBag(benchmark::State& state) {
  auto bag = fullBag();
  std::vector<uint8_t> bytes;
  for (auto _ : state) {
    // Keeps the capacity, so later rounds measure the encoding and not the growth of the vector.
    bytes.clear();
    SynchronizerMem writer(&bytes);
    bag.sync(writer);
    writer.finish();
  }
  state.SetBytesProcessed(state.iterations() * bytes.size());
}
BENCHMARK(writeBag)->Unit(benchmark::kMicrosecond);

void readBag(benchmark::State& state) {
  auto bytes = toBytes(fullBag());
  for (auto _ : state) {
    // A new bag per round, so the time includes creating and destroying its items.
    Bag bag;
    fromBytes(bytes, bag);
  }
  state.SetBytesProcessed(state.iterations() * bytes.size());
}
BENCHMARK(readBag)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace KelvoBattleLib
