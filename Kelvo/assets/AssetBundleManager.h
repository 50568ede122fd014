#pragma once
#include "engine/scene/Component.h"
#include "Kelvo/assets/AssetBundleDB.h"
#include "Kelvo/assets/IAssetBundleManager.h"

namespace Kelvo {

// Knows the archives on the device by what they are for. "customassetbundles/..." hold a zip file each, which becomes a
// folder of plain files that design data are read from.
class AssetBundleManager : public Component, public IAssetBundleManager {
 public:
  // The first one of a name stays.
  void AddAssetBundle(Ref<AssetBundleDB> db);
  void AddLevelBundle(Ref<AssetBundleDB> db);
  void AddCustomBundle(AssetBundleDB& db);              // throws when it can't be unpacked
  bool HasAssetBundleLoaded(const Text& bundle) const;  // it was added
  static std::string GetCustomAssetBundleFolder(const Text& bundle);
  static Text makeCacheKey(const Text& typeName, const Text& bundle, const Text& asset);

  Ref<Archive> Open(const Text& bundle) override;
  Ref<AssetLoad> LoadAssetAsync(const Text& bundle, const Text& asset, bool withFullPath) override;
  // A scene archive holds one scene, which comes whatever name the level has.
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
