#pragma once
#include "Kelvo/assets/IAssetBundleManager.h"
#include "Kelvo/core/ModuleManager.h"

namespace Kelvo {

// Fetches the archives that the device lacks. What it tells by LoadStep: `progress` counts bytes, `curRate` is the
// share of the transfer at hand.
class AssetBundleModule : public Module<AssetBundleModule> {
 public:
  virtual Live<IAssetBundleManager> GetBundleMgr() const;
  int64_t CalcDownloadSize();  // bytes that are still to come
  Routine DownloadAssetBundles();
  Routine DownloadStoryBundle();
  void buildAssetBundleDBs();
  void UnloadAssetBundle(const Text& bundle);

  Routine Init() override;
};

}  // namespace Kelvo
