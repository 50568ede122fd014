#pragma once
#include "Kelvo/assets/AssetBundleDownloader.h"
#include "Kelvo/assets/CustomAssetBundleInfo.h"
#include "Kelvo/assets/IAssetBundleManager.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class AssetBundleDB;
class AssetBundleManager;
class FileDownloader;

// Fetches the archives that the device lacks, and makes them known to the manager: first what the login screens need,
// then the story, then the rest. Where a whole group of archives is missing, it comes as one packed file.
//
// What it tells by LoadStep: `progress` counts bytes that are done, `curRate` is the share of the transfer at hand.
class AssetBundleModule : public Module<AssetBundleModule> {
 public:
  static constexpr int RETRY_COUNT = 5;

  virtual Live<IAssetBundleManager> GetBundleMgr() const;
  int64_t CalcDownloadSize();  // bytes that are still to come
  bool isOutdated() const;     // the server has got other archives while the game runs, which needs another start
  Routine DownloadAssetBundles();
  Routine DownloadStoryBundle();
  void buildAssetBundleDBs();
  void UnloadAssetBundle(const Text& bundle);
  void ClearAllCached();

  void RegisterCallback(const Text& bundle, Callback<Text> onBundleLoaded);
  void UnregisterCallback(const Callback<Text>& onBundleLoaded);
  // None for a kind that isn't registered.
  template <class T>
  static Ref<T> GetCustomAssetBundleInfo() {
    for (auto& info : customAssetBundleInfos())
      if (auto found = info.as<T>()) return found;
    return nullptr;
  }

  Routine Init() override;

 private:
  using Urls = Dict<Text, Ref<AssetUrl>>;
  static const List<Ref<ICustomAssetBundleInfo>>& customAssetBundleInfos();

  Routine DownloadPreAssetBundles();
  static List<Ref<AssetUrl>> BuildPreDownloadList(Urls& table, std::initializer_list<const char*> priorities);
  Routine LoadAssetBundlesFromServer(Ref<DataStatus> groups, List<Ref<AssetUrl>> assets);
  Routine doDownloadBundle(Ref<AssetUrl> assetUrl);
  void onDownloaded(AssetUrl& assetUrl, const Hash128& downloadedHash);
  void OnDownloading(const AssetBundleDownloader::Download& download);

  Routine RearrangeAssetUrlsByGroups(Ref<DataStatus> status, List<Ref<AssetUrl>> assets);
  Routine downloadGroup(Ref<AssetUrl> groupUrl, Ref<FileDownloader> downloader);
  Routine decompactGroup(Ref<AssetUrl> groupUrl, Urls assetsInGroup);

  Ref<AssetBundleDownloader> downloader_ = make<AssetBundleDownloader>();
  Live<AssetBundleManager> bundleMgr_;
  Hash128 version_;                             // of the manifest
  Dict<Text, Ref<AssetBundleDB>> dbs_ = empty;  // what is on the device, or was passed over
  List<std::pair<Text, Callback<Text>>> bundleLoadedCallbacks_ = empty;
};

}  // namespace Kelvo
