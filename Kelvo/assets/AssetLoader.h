#pragma once
#include "engine/assets/Sprite.h"
#include "engine/scene/Node.h"
#include "Kelvo/assets/AssetBundleCache.h"
#include "Kelvo/assets/ResourceLoadHelper.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/world/models/Factory.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace engine {
class AnimationClip;
class SoundClip;
}  // namespace engine

namespace Kelvo {

// Loads assets by the paths in design data and code. A missing asset is logged, and null is returned.
//
// With `addToCache`, the same path returns the same object until the battle stage ends, or until the asset hasn't been
// requested for a while. Keep the Ref if you need it for longer.
class AssetLoader : public Module<AssetLoader>, public Factory::ILoader {
 public:
  // Creates a screen from its template: AssetLoader::Instance->LoadUI<Toast>(ResourcePath("Ui/Toast"), parent, true)
  template <class T>
  Live<T> LoadUI(const ResourcePath& path, Live<Node> parent, bool addToCache) {
    auto made = LoadUI(path, parent, addToCache);
    return made ? made->get<T>() : nullptr;
  }
  Live<Node> LoadUI(const ResourcePath& path, Live<Node> parent, bool addToCache);
  // Returns the template itself, not a copy. With `checkTemplate`, "x.template" is preferred to the model "x.fbx".
  Ref<Node> LoadGameObject(const ResourcePath& path, bool checkTemplate, bool addToCache) override;
  // Ends without calling back if the path is absent.
  Routine LoadGameObjectAsync(ResourcePath path, bool checkTemplate, bool addToCache,
                              Callback<Ref<Node>> callback) override;
  Ref<Texture> LoadTexture(const TexturePath& path, bool addToCache);
  Ref<Sprite> LoadSprite(const TexturePath& path, bool addToCache);
  // For the variant "_ko" of "ui/flag.png", loads "ui/flag_ko.png", or the original if there is no such variant.
  Ref<Sprite> LoadSpriteWithVarient(const TexturePath& path, const Text& varient, bool addToCache);
  Ref<Material> LoadMaterial(const MaterialPath& path, bool addToCache);
  Ref<SoundClip> LoadAudio(const SoundPath& path);  // not cached, since the sound player keeps it
  Ref<AnimationClip> LoadAnimation(const Text& bundle, const Text& folder, const Text& name, bool addToCache);
  template <class T>
  Ref<T> LoadScriptableObject(const ResourcePath& path) {
    return load<T>(path, false);
  }
  void SetFieldId(const Text& fieldId) { cache_.SetFieldId(fieldId); }
  void setUseCache(bool use) { useCache_ = use; }
  void ClearCaches();
  Routine OnUpdateCaches();

  Routine Init() override;
  void Release() override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;
  void OnLowMemory() override;

 private:
  template <class T>
  Ref<T> cached(const Text& key) {
    return useCache_ ? cache_.getCache<T>(key) : nullptr;
  }
  template <class T>
  Ref<T> load(const AssetPath& path, bool addToCache) {
    if (path.isAbsent()) return nullptr;
    if (auto known = cached<T>(path.path())) return known;
    auto found = ResourceLoadHelper::LoadAsset<T>(path);
    if (addToCache && useCache_) cache_.addCache(path.path(), found);
    return found;
  }
  void restartFactory();

  AssetBundleCache cache_;
  bool useCache_ = true;
};

}  // namespace Kelvo
