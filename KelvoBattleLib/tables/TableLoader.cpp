#include "KelvoBattleLib/tables/TableLoader.h"

#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

std::vector<std::string> filesOfFolder(std::string_view folder) {
  return FileSystemDataProvider::listFiles(tableBundle, folder);
}

namespace detail {

void logRowFailure(const TableException& failure) {
  Logger::error(format("{0} {1} {2} errorValue:{3}\n\t{4}", failure.tableName, failure.path, failure.position,
                       failure.value, messageOf(failure.e)));
}

void logRepeatedKey(std::string_view table, std::string_view key) {
  Logger::error(format("[{0}] Key is duplicated {1}", table, key));
}

Ref<Record> readSealed(std::string_view path, const std::vector<uint8_t>& bytes, const FileShield& shield) {
  ByteView rest = bytes;
  auto record = SerializerHelper::decodeData(path, TypeSet::FieldData, rest, shield);
  if (!record) throw Error("DECODE ERROR! - HACKING!");
  return record;
}

void logSealedFailure(std::string_view path) {
  auto failure = std::current_exception();
  Logger::error("## Error on loading fieldtable : " + std::string(path));
  Logger::error(messageOf(failure));
  Logger::error(stackOf(failure));
}

}  // namespace detail
}  // namespace KelvoBattleLib
