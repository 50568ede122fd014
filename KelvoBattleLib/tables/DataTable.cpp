#include "KelvoBattleLib/tables/DataTable.h"

#include "KelvoBattleLib/protocol/SynchronizerMem.h"

namespace KelvoBattleLib::detail {

Segment storedRow(Ref<Record> row) {
  std::vector<uint8_t> bytes;
  SynchronizerMem writer(&bytes);
  writer.sync(row);
  writer.finish();
  int count = int(bytes.size());
  return {make<Buffer>(std::move(bytes)), 0, count};
}

void readStoredRow(const Segment& segment, RefBase& row, const RecordType& type) {
  SynchronizerMem(segment).record(row, type);
}

}  // namespace KelvoBattleLib::detail
