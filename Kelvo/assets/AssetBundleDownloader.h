#pragma once
#include "engine/assets/Archive.h"
#include "engine/assets/Manifest.h"
#include "engine/net/HttpRequest.h"
#include "Kelvo/assets/StallWatch.h"
#include "Kelvo/login/ServerStatus.h"
#include "TovakCoreLib/tasks/Routine.h"

namespace Kelvo {

// Fetches one archive at a time to its place on the device, and the manifest into memory.
class AssetBundleDownloader : public Object {
 public:
  class Download;
  using OnDownloading = Callback<const Download&>;

  static void StaticInit();
  static const Ref<Manifest>& manifest();  // once fetched it stays
  static bool IsInitialized() { return bool(manifest()); }

  Routine Initialize(Ref<AssetUrl> manifestUrl, OnDownloading onDownloading);
  // Deletes the archive's other versions.
  Ref<Download> DownloadAssetBundle(const AssetUrl& assetUrl, bool isManifest, const OnDownloading& onDownloading);
  // The best variant that the manifest has of an archive with variants.
  Text RemapVariantName(const Text& assetBundleName) const;
  List<Text> variants = empty;  // best first

  static Text UrlOf(const AssetUrl& assetUrl);  // test groups may have a host of their own
  static Text GetBaseFolderForTest();
};

// A transfer that is asked once a frame, and given up when nothing comes any more.
class AssetBundleDownloader::Download : public Object {
 public:
  Download(Ref<HttpRequest> req, OnDownloading onDownloading);

  bool keepWaiting();
  bool isDelay() const { return isDelay_; }
  bool isError() const { return !req_ || !req_->error().isEmpty(); }
  Text GetErrorMsg() const;
  float GetProgress() const { return req_ ? req_->progress() : 0; }
  float GetSpeed() const;  // bytes per second
  int64_t GetDownloadedBytes() const { return req_ ? req_->received() : 0; }
  Ref<Archive> Get();  // of a manifest, once; none when it is damaged
  void Dispose();

 private:
  Ref<HttpRequest> req_;
  OnDownloading onDownloading_;
  double start_ = frameTime.sinceStart;
  StallWatch watch_{15};
  bool isDelay_ = false;
};

}  // namespace Kelvo
