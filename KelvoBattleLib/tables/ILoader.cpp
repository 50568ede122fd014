/*
 * Hashes the raw files of a table and converts tables from and to their stored bytes. An
 * OpaqueTable bypasses the synchronizer, so its bytes are saved as they were loaded.
 */
#include "KelvoBattleLib/tables/ILoader.h"

#include <algorithm>

#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/FileSystemDataProvider.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/util/Base64.h"
#include "TovakCoreLib/util/Hash.h"

namespace KelvoBattleLib {

std::string ILoader::calcHash() const {
  auto paths = files();
  // The digests are joined in this order, so the hash mustn't depend on the order in which files()
  // returns the paths.
  std::ranges::sort(paths, {}, [](auto& path) { return lower(path); });
  std::vector<uint8_t> digests;
  for (auto& path : paths) {
    if (path.ends_with(".meta") || path.ends_with(".xlsx")) continue;
    // A missing file is logged and counts as empty. Digests are joined, not hashed again: three
    // files give 48 bytes, or 64 characters.
    auto digest = md5(FileSystemDataProvider::loadBinary(tableBundle, path)).bytes;
    digests.insert(digests.end(), digest.begin(), digest.end());
  }
  return toBase64(digests);
}

Ref<ITableBase> ILoader::loadBinary(const Segment& segment) const {
  auto table = makeEmpty();
  table->name = name_;
  if (auto opaque = table.as<OpaqueTable>()) {
    opaque->bytes = segment;
  } else {
    SynchronizerMem reader(segment);
    table->sync(reader);
    // Leftover bytes are only logged, and the table is still returned.
    if (!reader.atEnd())
      Logger::error(format("[{0}] {1} bytes of the table weren't read: it was stored with another layout", name_,
                           segment.count - reader.position()));
  }
  return table;
}

Segment ILoader::saveBinary(ITableBase& table) {
  if (table.broken) throw Error("the table has errors");
  if (auto* opaque = dynamic_cast<OpaqueTable*>(&table)) return opaque->bytes;
  return Segment::of(toBytes(table));
}

}  // namespace KelvoBattleLib
