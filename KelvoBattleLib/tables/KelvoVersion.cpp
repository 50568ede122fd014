/*
 * Keeps the data version and hash for the whole process. The hash is computed on first use unless
 * one was set before, and an empty text means that it isn't known yet.
 */
#include "KelvoBattleLib/tables/KelvoVersion.h"

#include "KelvoBattleLib/protocol/SerializerHelper.h"
#include "KelvoBattleLib/tables/Data.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

static int version = 0;
static Text hash;

std::string_view KelvoVersion::packetver() { return SerializerHelper::version; }
bool KelvoVersion::checkPacketVersion(const Text& ver) { return ver == packetver(); }

int KelvoVersion::DataVersion() { return version; }
void KelvoVersion::setDataVersion(int dataVersion) {
  version = dataVersion;
  Logger::log(format("##setDataVersion {0}", version));
}

Text KelvoVersion::DataHash() {
  if (hash.isEmpty()) hash = DataSet::calcHash();
  return hash;
}
void KelvoVersion::setDataHash(Text newHash) {
  hash = std::move(newHash);
  // Reading it through DataHash computes the hash at once if the new one is empty.
  Logger::log("##setDataHash " + DataHash().str());
}
void KelvoVersion::setTestDataVersion() { hash = "local test data"; }

}  // namespace KelvoBattleLib
