#include "KelvoBattleLib/tables/DataTable.h"

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/log/Logger.h"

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

bool checkRow(const CSVTableData& row, std::string_view type, const FormatValue& key) {
  if (row.checkError()) return true;
  Logger::error(format("[{0}] {1}: its values don't go together", type, key.text("")));
  return false;
}

}  // namespace KelvoBattleLib::detail
