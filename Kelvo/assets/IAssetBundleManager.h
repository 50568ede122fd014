#pragma once
#include "engine/assets/Archive.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Sprite.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// The archives on the device, by their name in the manifest: "ui", "map/town".
class IAssetBundleManager {
 public:
  virtual ~IAssetBundleManager() = default;

  // The open archive with all that it refers to; none, and a line in the log, when the device hasn't got it.
  virtual Ref<Archive> Open(const Text& bundle) = 0;
  template <class T>
  Ref<T> LoadAsset(const Text& bundle, const Text& asset, bool withFullPath = false) {
    auto archive = bundle.isEmpty() || asset.isEmpty() ? nullptr : Open(bundle);
    return archive ? archive->load<T>(withFullPath ? asset.str() : assetName(asset)) : nullptr;
  }
  Ref<Sprite> LoadSprite(const Text& bundle, const Text& asset) { return LoadAsset<Sprite>(bundle, asset); }
  virtual Ref<AssetLoad> LoadAssetAsync(const Text& bundle, const Text& asset, bool withFullPath = false) = 0;

  // None when it can't begin. The archive closes once somebody has seen the scene loaded.
  virtual Ref<AsyncOp> LoadLevelAsync(const Text& bundle, const Text& level, bool isAdditive) = 0;
  virtual Ref<AsyncOp> LoadBundleAsync(const Text& bundle) = 0;
  virtual void LoadLevel(const Text& bundle, const Text& level, bool isAdditive) = 0;

  virtual List<Text> GetAllAssetPaths(const Text& bundle) = 0;
  virtual void UnloadAssetBundle(const Text& bundle) = 0;
  virtual void ReloadAllBundle() = 0;
  virtual void PreSceneLoadProcess() {}
  virtual void PostSceneLoadProcess() {}
};

}  // namespace Kelvo
