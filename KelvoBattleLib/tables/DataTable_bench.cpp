/*
 * Measures how long a table of 20,000 rows takes to load from its binary form, once with the rows
 * left undecoded and once with all of them decoded. The difference is the cost of decoding.
 */
#include <benchmark/benchmark.h>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/DataTable.h"

namespace KelvoBattleLib {
namespace {

struct Ware : CSVTableData {
  int id = 0, grade = 1, price = 2, weight = 3;
  Text name = "a ware", icon = "icons/wares/ware";
  List<float> values = {1, 2, 3};
  FIELDS(id, grade, price, weight, name, icon, values)
};
RECORDS(Ware)
struct Lazy : DataTable<Ware> {
  void OnPostLoadData(bool) override {}
};

template <class Table>
void loadWares(benchmark::State& state) {
  Table source;
  for (int i = 1; i <= 20000; ++i) {
    auto row = make<Ware>();
    row->id = i;
    source.Add(row);
  }
  // Packed once, outside the timed loop.
  auto buffer = make<Buffer>(toBytes(source));
  for (auto _ : state) {
    Table table;
    SynchronizerMem reader(buffer);
    table.sync(reader);
    // Does nothing for Lazy, but decodes all rows for the plain DataTable.
    table.OnPostLoadData(false);
  }
  state.counters["bytes"] = double(buffer->bytes.size());
}
BENCHMARK(loadWares<Lazy>)->Unit(benchmark::kMillisecond);
BENCHMARK(loadWares<DataTable<Ware>>)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace KelvoBattleLib
