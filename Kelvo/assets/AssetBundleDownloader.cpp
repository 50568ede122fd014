/*
 * Creates the requests for archives and for the manifest, and tracks their progress. Initialize()
 * polls the manifest download to its end and keeps the result in a static reference, which
 * RemapVariantName() consults for later downloads. A Download starts its request on construction;
 * its owner then calls keepWaiting() once per frame until it returns false. That result doesn't
 * mean success, so isError() and isDelay() have to be checked next, before Dispose() resets them.
 */
#include "Kelvo/assets/AssetBundleDownloader.h"

#include <filesystem>

#include "engine/ResetAtStart.h"
#include "Kelvo/assets/AssetBundleUtil.h"
#include "Kelvo/login/VersionCheckModule.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {
namespace {

Ref<Manifest>& assetBundleManifest = resetAtStart();

// Tries the names in turn until one loads as a Manifest. If none does, the result is null and
// IsInitialized() stays false.
Ref<Manifest> manifestOf(Archive& archive) {
  for (auto& name : archive.names())
    if (auto manifest = archive.load<Manifest>(name)) return manifest;
  return nullptr;
}

// "ui.hd" gives "ui"; a name without a dot is returned whole, because substr() accepts npos as a
// length.
std::string_view baseOf(std::string_view name) { return name.substr(0, name.find('.')); }

}  // namespace

const Ref<Manifest>& AssetBundleDownloader::manifest() { return assetBundleManifest; }

Routine AssetBundleDownloader::Initialize(Ref<AssetUrl> manifestUrl, OnDownloading onDownloading) {
  // Does nothing once a manifest is present, but can be called again after a failure.
  if (assetBundleManifest || !manifestUrl) co_return;
  auto download = DownloadAssetBundle(*manifestUrl, true, onDownloading);
  while (download->keepWaiting()) co_await nextFrame();
  if (download->isError() || download->isDelay()) {
    Logger::error(download->GetErrorMsg());
    download->Dispose();
    co_return;
  }
  if (auto archive = download->Get()) {
    assetBundleManifest = manifestOf(*archive);
    archive->unload();
  }
}

Ref<AssetBundleDownloader::Download> AssetBundleDownloader::DownloadAssetBundle(const AssetUrl& assetUrl,
                                                                                bool isManifest,
                                                                                const OnDownloading& onDownloading) {
  auto url = UrlOf(assetUrl);
  // The manifest skips the variant lookup, which itself needs the manifest.
  if (isManifest) return make<Download>(make<HttpRequest>(url), onDownloading);
  auto name = RemapVariantName(assetUrl.name);
  AssetBundleUtil::ClearOtherCachedVersions(name, assetUrl.version());
  return make<Download>(AssetBundleUtil::CreateWebRequest(name, url, assetUrl.version()), onDownloading);
}

Text AssetBundleDownloader::RemapVariantName(const Text& assetBundleName) const {
  if (!assetBundleManifest || !assetBundleManifest->withVariant.contains(assetBundleName)) return assetBundleName;
  // The order of `variants` decides: with "hd" before "sd", the name "ui.sd" becomes "ui.hd" if
  // the manifest lists that, and otherwise stays "ui.sd".
  for (auto& variant : variants) {
    Text name = Text(baseOf(assetBundleName)) + "." + variant;
    if (assetBundleManifest->withVariant.contains(name)) return name;
  }
  return assetBundleName;
}

Text AssetBundleDownloader::UrlOf(const AssetUrl& assetUrl) {
  auto group = VersionCheckModule::serverGroup();
  bool isTest = group == "DEV" || group == "REVIEW";
  return AssetBundleUtil::CompleteUrl(isTest && !assetUrl.urlSub.isEmpty() ? assetUrl.urlSub : assetUrl.url);
}

Text AssetBundleDownloader::GetBaseFolderForTest() { return "file://" + std::filesystem::current_path().native(); }

AssetBundleDownloader::Download::Download(Ref<HttpRequest> req, OnDownloading onDownloading)
    : req_(std::move(req)), onDownloading_(std::move(onDownloading)) {
  if (req_) req_->start();
  if (onDownloading_) onDownloading_(*this);
}

bool AssetBundleDownloader::Download::keepWaiting() {
  // Tested before the stall check, so a finished request isn't reported as delayed.
  if (!req_ || req_->done()) return false;
  isDelay_ = watch_.checkDelay(req_->received());
  if (isDelay_) return false;
  if (onDownloading_) onDownloading_(*this);
  return true;
}

Text AssetBundleDownloader::Download::GetErrorMsg() const {
  return !req_ ? Text("No WWW") : isDelay_ ? Text("Delay occurred in a network") : req_->error();
}

float AssetBundleDownloader::Download::GetSpeed() const {
  // Divides by at least one second, so 500,000 bytes after half a second count as 500,000 per
  // second and not as twice that.
  return float(double(GetDownloadedBytes()) / std::max(frameTime.sinceStart - start_, 1.0));
}

Ref<Archive> AssetBundleDownloader::Download::Get() {
  Ref<Archive> archive;
  try {
    if (req_) archive = Archive::open(req_->data());
  } catch (const Error&) {
    Logger::exception();
  }
  Dispose();
  return archive;
}

void AssetBundleDownloader::Download::Dispose() {
  if (req_) req_->dispose();
  // From now on isError() returns true and keepWaiting() false, and a second Dispose() does no
  // harm.
  req_ = nullptr;
  isDelay_ = false;
}

}  // namespace Kelvo
