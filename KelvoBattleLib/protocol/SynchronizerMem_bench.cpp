#include "KelvoBattleLib/protocol/SynchronizerMem.h"

#include <benchmark/benchmark.h>

namespace KelvoBattleLib {
namespace {

struct Option : Record {
  int type = 3;
  float amount = 1;
  FIELDS(type, amount)
};
struct Price : Record {
  int type = 1;
  int64_t amount = 100;
  FIELDS(type, amount)
};
struct Item : Record {
  uint64_t id = 0;
  int type = 1, strengthen = 2, slot = 3, count = 4;
  IfSet<int> expires = 5;
  bool locked = true, fixed = false;
  Text owner = "somebody";
  List<Option> options;
  List<Price> prices;
  FIELDS(id, type, strengthen, slot, count, expires, locked, fixed, owner, options, prices)
};
struct Bag : Record {
  List<Ref<Item>> items;
  FIELDS(items)
};
RECORDS(Option, Price, Item, Bag)

Bag fullBag() {
  Bag bag;
  for (int i = 0; i < 1000; ++i) {
    auto item = make<Item>();
    item->id = i;
    item->options = {Option(), Option(), Option(), Option()};
    item->prices = {Price()};
    bag.items.add(item);
  }
  return bag;
}

void writeBag(benchmark::State& state) {
  auto bag = fullBag();
  std::vector<uint8_t> bytes;
  for (auto _ : state) {
    bytes.clear();
    SynchronizerMem writer(&bytes);
    bag.sync(writer);
    writer.finish();
  }
  state.counters["bytes"] = double(bytes.size());
}
BENCHMARK(writeBag)->Unit(benchmark::kMicrosecond);

void readBag(benchmark::State& state) {
  auto bytes = toBytes(fullBag());
  for (auto _ : state) {
    Bag bag;
    fromBytes(bytes, bag);
  }
}
BENCHMARK(readBag)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace KelvoBattleLib
