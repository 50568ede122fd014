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

  // Opens an archive and its dependencies. Logs a warning and returns null if it isn't on the device.
  virtual Ref<Archive> Open(const Text& bundle) = 0;
  template <class T>
  Ref<T> LoadAsset(const Text& bundle, const Text& asset, bool withFullPath = false) {
    auto archive = bundle.isEmpty() || asset.isEmpty() ? nullptr : Open(bundle);
    return archive ? archive->load<T>(withFullPath ? asset.str() : assetName(asset)) : nullptr;
  }
  Ref<Sprite> LoadSprite(const Text& bundle, const Text& asset) { return LoadAsset<Sprite>(bundle, asset); }
  virtual Ref<AssetLoad> LoadAssetAsync(const Text& bundle, const Text& asset, bool withFullPath = false) = 0;

  // Returns null if loading can't start. The archive is closed when done() first returns true.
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
