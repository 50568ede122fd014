#pragma once
#include "Kelvo/assets/AssetBundleDownloader.h"
#include "Kelvo/assets/CustomAssetBundleInfo.h"
#include "Kelvo/assets/IAssetBundleManager.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

class AssetBundleDB;
class AssetBundleManager;
class FileDownloader;

// Downloads missing archives and adds them to the manager: first those for the login screens, then the story, then the
// rest. If a whole group of archives is missing, it is downloaded as one packed file.
//
// Its calls of LoadStep: `progress` is the number of bytes completed, and `curRate` the completed fraction of the
// current download.
class AssetBundleModule : public Module<AssetBundleModule> {
 public:
  static constexpr int RETRY_COUNT = 5;

  virtual Live<IAssetBundleManager> GetBundleMgr() const;
  int64_t CalcDownloadSize();  // number of bytes still to download
  bool isOutdated() const;     // the server has other archives since the game was started, so it must be restarted
  Routine DownloadAssetBundles();
  Routine DownloadStoryBundle();
  void buildAssetBundleDBs();
  void UnloadAssetBundle(const Text& bundle);
  void ClearAllCached();

  void RegisterCallback(const Text& bundle, Callback<Text> onBundleLoaded);
  void UnregisterCallback(const Callback<Text>& onBundleLoaded);
  // Returns null if the type isn't registered.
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
  void removeUnlisted();  // deletes archives, and old versions of them, that the host no longer lists
  void OnDownloading(const AssetBundleDownloader::Download& download);

  Routine RearrangeAssetUrlsByGroups(Ref<DataStatus> status, List<Ref<AssetUrl>> assets);
  Routine downloadGroup(Ref<AssetUrl> groupUrl, Ref<FileDownloader> downloader);
  Routine decompactGroup(Ref<AssetUrl> groupUrl, Urls assetsInGroup);

  Ref<AssetBundleDownloader> downloader_ = make<AssetBundleDownloader>();
  Live<AssetBundleManager> bundleMgr_;
  Hash128 version_;                             // of the manifest
  Dict<Text, Ref<AssetBundleDB>> dbs_ = empty;  // archives on the device, and optional ones that were skipped
  List<std::pair<Text, Callback<Text>>> bundleLoadedCallbacks_ = empty;
};

}  // namespace Kelvo
