#pragma once
#include "engine/scene/Component.h"
#include "Kelvo/assets/AssetBundleDB.h"
#include "Kelvo/assets/IAssetBundleManager.h"

namespace Kelvo {

// The archives on the device, by their purpose. Those in "customassetbundles/" contain a ZIP file each, which is
// unpacked into a folder of plain files with design data.
class AssetBundleManager : public Component, public IAssetBundleManager {
 public:
  // Does nothing if the name is already present.
  void AddAssetBundle(Ref<AssetBundleDB> db);
  void AddLevelBundle(Ref<AssetBundleDB> db);
  void AddCustomBundle(AssetBundleDB& db);              // throws if the archive can't be unpacked
  bool HasAssetBundleLoaded(const Text& bundle) const;  // whether the archive has been added
  static std::string GetCustomAssetBundleFolder(const Text& bundle);
  static Text makeCacheKey(const Text& typeName, const Text& bundle, const Text& asset);

  Ref<Archive> Open(const Text& bundle) override;
  Ref<AssetLoad> LoadAssetAsync(const Text& bundle, const Text& asset, bool withFullPath) override;
  // Loads the only scene of the archive, whatever the name of the level is.
  Ref<AsyncOp> LoadLevelAsync(const Text& bundle, const Text& level, bool isAdditive) override;
  Ref<AsyncOp> LoadBundleAsync(const Text& bundle) override;
  void LoadLevel(const Text& bundle, const Text& level, bool isAdditive) override;
  List<Text> GetAllAssetPaths(const Text& bundle) override;
  void UnloadAssetBundle(const Text& bundle) override;
  void ReloadAllBundle() override;

 private:
  Dict<Text, Ref<AssetBundleDB>> levelDBs_ = empty, assetDBs_ = empty;
  Set<Text> customBundles_ = empty;
};

}  // namespace Kelvo
