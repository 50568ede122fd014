/*
 * Holds the parts of DataTable that are the same for all row types. Each row is stored as a
 * segment of its own, so bytes left over after reading reveal another layout.
 */
#include "KelvoBattleLib/tables/DataTable.h"

#include "KelvoBattleLib/protocol/Serializer.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib::detail {

Segment storedRow(const Record& row) {
  return Segment::of(Serializer<Record>::serialize(const_cast<Record*>(&row)));  // writing doesn't change the row
}

int readStoredRow(const Segment& segment, RefBase& row, const RecordType& type) {
  SynchronizerMem reader(segment);
  reader.record(row, type);
  // A segment of 16 bytes read up to position 12 gives 4.
  return segment.count - reader.position();
}

void logLayoutMismatch(std::string_view table, const FormatValue& key, int bytesLeft) {
  Logger::error(format("[{0}] {1}: {2} bytes of the row weren't read: it was stored with another layout", table,
                       key.text(""), bytesLeft));
}

bool checkRow(const CSVTableData& row, std::string_view type, const FormatValue& key) {
  // Despite its name, checkError() returns true for a valid row.
  if (row.checkError()) return true;
  Logger::error(format("[{0}] {1}: its values are inconsistent", type, key.text("")));
  return false;
}

}  // namespace KelvoBattleLib::detail
