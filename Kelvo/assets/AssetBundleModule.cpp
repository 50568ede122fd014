#include "Kelvo/assets/AssetBundleModule.h"

namespace Kelvo {

Live<IAssetBundleManager> AssetBundleModule::GetBundleMgr() const { return {}; }
int64_t AssetBundleModule::CalcDownloadSize() { return {}; }
Routine AssetBundleModule::DownloadAssetBundles() { co_return; }
Routine AssetBundleModule::DownloadStoryBundle() { co_return; }
void AssetBundleModule::buildAssetBundleDBs() {}
void AssetBundleModule::UnloadAssetBundle(const Text&) {}
Routine AssetBundleModule::Init() { co_return; }

}  // namespace Kelvo
