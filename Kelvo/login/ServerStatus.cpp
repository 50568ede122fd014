/*
 * Decides whether an archive must be downloaded, by looking for its main version and then its
 * alternative one on the device. The answer is kept with the hash it belongs to until
 * onDownloaded() drops it.
 */
#include "Kelvo/login/ServerStatus.h"

#include "Kelvo/assets/AssetBundleUtil.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ServerState, AuthServer, CrashReport, UrlsInfo, ServerInfoStatus, BlockedBundle, AppBlockInfo, AppMeta,
        AppMetaInfo, ServerStatus, AssetUrl, DataStatus, EmergencyNotice)

bool AssetUrl::ShouldBeDownloaded(Hash128& downloadedHash, bool includeAdditional) {
  // Leaves the kept answer alone, so a later call that includes optional archives still checks the
  // device.
  if (additional && !includeAdditional) {
    downloadedHash = {};
    return false;
  }
  if (!shouldBeDownloaded_) shouldBeDownloaded_ = !GetDownloadedHash(downloadedHash_);
  downloadedHash = downloadedHash_;
  return *shouldBeDownloaded_;
}

bool AssetUrl::GetDownloadedHash(Hash128& downloadedHash) const {
  // Set before the checks, so a result of false leaves the version to download here.
  downloadedHash = version();
  if (AssetBundleUtil::IsVersionCached(name, downloadedHash, size)) return true;
  Hash128 second;
  if (hashExtra.isEmpty() || !tryParse(hashExtra, second)) return false;
  if (!AssetBundleUtil::IsVersionCached(name, second, sizeExtra)) return false;
  downloadedHash = second;
  return true;
}

void AssetUrl::onDownloaded() { shouldBeDownloaded_.reset(); }

Hash128 AssetUrl::version() const {
  Hash128 version;
  tryParse(hash, version);
  return version;
}

bool AssetUrl::accepts(const Hash128& version) const {
  Hash128 second;
  // An unreadable hashExtra ends the test early, so the zeros in `second` never match.
  return version == this->version() || (tryParse(hashExtra, second) && version == second);
}

}  // namespace Kelvo
