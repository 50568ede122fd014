#pragma once
#include "engine/assets/Archive.h"
#include "engine/assets/Manifest.h"
#include "engine/net/HttpRequest.h"
#include "Kelvo/assets/StallWatch.h"
#include "Kelvo/login/ServerStatus.h"
#include "TovakCoreLib/tasks/Routine.h"

namespace Kelvo {

// Downloads single archives to the device, and the manifest into memory.
class AssetBundleDownloader : public Object {
 public:
  class Download;
  using OnDownloading = Callback<const Download&>;

  static const Ref<Manifest>& manifest();  // null before Initialize() has downloaded it
  static bool IsInitialized() { return bool(manifest()); }

  Routine Initialize(Ref<AssetUrl> manifestUrl, OnDownloading onDownloading);
  // Also deletes the other versions of the archive.
  Ref<Download> DownloadAssetBundle(const AssetUrl& assetUrl, bool isManifest, const OnDownloading& onDownloading);
  // Returns the best variant in the manifest, or the name itself if the archive has no variants.
  Text RemapVariantName(const Text& assetBundleName) const;
  List<Text> variants = empty;  // best first

  static Text UrlOf(const AssetUrl& assetUrl);  // groups for testing may use another host
  static Text GetBaseFolderForTest();
};

// A download that is polled once per frame, and given up if it stalls.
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
  Ref<Archive> Get();  // only for the manifest, and only once; null if it is damaged
  void Dispose();

 private:
  Ref<HttpRequest> req_;
  OnDownloading onDownloading_;
  double start_ = frameTime.sinceStart;
  StallWatch watch_{15};
  bool isDelay_ = false;
};

}  // namespace Kelvo
