/*
 * Measures how long it takes to decode a whole design data set, and to look up items, skill levels
 * and texts in loaded tables. The set has its item table enlarged to a fixed number of rows and is
 * packed once, on first use. The lookups share one loop, which walks through a shuffled list of
 * keys.
 */
#include "KelvoBattleLib/tables/Data.h"

#include <benchmark/benchmark.h>

#include <random>

#include "KelvoBattleLib/tables/items/ItemTable.h"
#include "KelvoBattleLib/tables/LocalStringTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/SmallWorld.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
namespace {

constexpr int itemCount = 20'000;

// Returns the binary design data with itemCount items.
const std::vector<uint8_t>& packedSet() {
  static const auto file = [] {
    useSmallWorld();
    DataSet set;
    set.loadAll();
    List<Ref<const ItemData>> rows = empty;
    // These rows come from the set in use, not from the local `set`.
    for (auto [id, row] : Data::table<ItemTable>()->GetAll()) rows.add(row);
    auto items = make<ItemTable>();
    for (int i = 0; i < itemCount; ++i) {
      // Copies the existing rows in turn, of which there must be at least one. With 3 rows, items
      // 1, 4 and 7 are copies of the first, each under its own id.
      auto row = make<ItemData>(*rows[i % rows.size()]);
      row->id = row->representativeId = ItemType(i + 1);
      row->strId = format("Item_{0}", i + 1);
      items->Add(row);
    }
    set.tables[DataSet::positionOf<ItemTable>()] = items;
    return set.saveBinary(false);
  }();
  return file;
}

void loadSet(benchmark::State& state) {
  auto& file = packedSet();
  for (auto _ : state)
    if (!DataSet::loadBinary(file, "bench", false)) state.SkipWithError("it can't be read");
  state.counters["bytes"] = double(file.size());
}
BENCHMARK(loadSet)->Unit(benchmark::kMillisecond);

template <class Key, class Find>
void find(benchmark::State& state, std::vector<Key> keys, Find find) {
  // The fixed seed gives the same order in each run. Keys must not be empty, since the loop reads
  // the first one at once.
  std::shuffle(keys.begin(), keys.end(), std::mt19937(1));
  size_t next = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(find(keys[next]));
    if (++next == keys.size()) next = 0;
  }
}

void findItem(benchmark::State& state) {
  // A plain pointer is enough to put the set back later, since a set that was in use is never
  // freed.
  auto before = Data::current();
  Data::use(DataSet::loadBinary(packedSet(), "bench", false));
  std::vector<ItemType> ids;
  for (int i = 0; i < itemCount; ++i) ids.push_back(ItemType(i + 1));
  find(state, ids, [](ItemType id) { return Data::GetItemData(id).get(); });
  Data::use(before);
}
BENCHMARK(findItem);

void findSkillLevel(benchmark::State& state) {
  useSmallWorld();
  auto table = Data::table<SkillTable>();
  struct Key {
    RaceType race;
    int skill;
    uint8_t level;
  };
  std::vector<Key> keys;
  // A race with 5 skills adds 50 keys, for levels 1 to 10 of each.
  for (auto [race, skills] : table->GetRaces())
    for (auto& skill : skills)
      for (uint8_t level = 1; level <= 10; ++level) keys.push_back({race, skill->skillType, level});
  find(state, keys, [&](const Key& key) { return table->GetSkillByLevel(key.race, key.skill, key.level); });
}
BENCHMARK(findSkillLevel);

void findText(benchmark::State& state) {
  LocalStringTable table;
  std::vector<Text> keys;
  for (int i = 0; i < 5000; ++i) keys.push_back(format("weapon_{0}", i));
  for (auto name : {"ui", "itemnames", "skillnames", "errormsgs"}) {
    auto category = table.GetCategory(name, true);
    for (auto& key : keys) category->Add(key, "The Sword of " + key.str());
  }
  table.GetAll();
  const Text category = "itemnames";
  // Each round looks up the category and then the text, and returns its address to avoid copying
  // it.
  find(state, keys, [&](const Text& key) { return &table.Get(category)->GetString(key); });
}
BENCHMARK(findText);

}  // namespace
}  // namespace KelvoBattleLib
