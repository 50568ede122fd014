#include "KelvoBattleLib/tables/TableLoader.h"

#include <algorithm>

#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Base64.h"
#include "TovakCoreLib/util/Hash.h"

namespace KelvoBattleLib {

std::string ILoader::calcHash() const {
  auto paths = files();
  std::ranges::sort(paths, {}, [](auto& path) { return lower(path); });
  std::vector<uint8_t> digests;
  for (auto& path : paths) {
    if (path.ends_with(".meta") || path.ends_with(".xlsx")) continue;
    auto digest = md5(FileSystemDataProvider::loadBinary(tableBundle, path)).bytes;
    digests.insert(digests.end(), digest.begin(), digest.end());
  }
  return toBase64(digests);
}

Ref<ITableBase> ILoader::loadBinary(const Segment& segment) const {
  auto table = makeEmpty();
  if (auto opaque = table.as<OpaqueTable>()) {
    opaque->bytes = segment;
  } else {
    SynchronizerMem reader(segment);
    table->sync(reader);
  }
  return table;
}

Segment ILoader::saveBinary(ITableBase& table) {
  if (table.broken) throw Error("the table has faults");
  if (auto* opaque = dynamic_cast<OpaqueTable*>(&table)) return opaque->bytes;
  auto bytes = toBytes(table);
  int count = int(bytes.size());
  return {make<Buffer>(std::move(bytes)), 0, count};
}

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
