#pragma once
#include "engine/assets/Sprite.h"
#include "engine/scene/Node.h"
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace engine {
class AnimationClip;
class Material;
class SoundClip;
}  // namespace engine

namespace Kelvo {

// Everything that design data and code name by a path. Missing things are logged, and none.
class AssetLoader : public Module<AssetLoader> {
 public:
  // A new screen from its template: AssetLoader::Instance->LoadUI<Toast>(ResourcePath("Ui/Toast"), parent, true)
  template <class T>
  Live<T> LoadUI(const ResourcePath& path, Live<Node> parent, bool addToCache) {
    auto made = LoadUI(path, parent, addToCache);
    return made ? made->get<T>() : nullptr;
  }
  Live<Node> LoadUI(const ResourcePath& path, Live<Node> parent, bool addToCache);
  Ref<Node> LoadGameObject(const ResourcePath& path, bool checkTemplate, bool addToCache);  // the template itself
  Routine LoadGameObjectAsync(ResourcePath path, bool checkTemplate, bool addToCache, Callback<Ref<Node>> callback);
  Ref<Texture> LoadTexture(const TexturePath& path, bool addToCache);
  Ref<Sprite> LoadSprite(const TexturePath& path, bool addToCache);
  Ref<Sprite> LoadSpriteWithVarient(const TexturePath& path, const Text& varient, bool addToCache);
  Ref<Material> LoadMaterial(const MaterialPath& path, bool addToCache);
  Ref<SoundClip> LoadAudio(const SoundPath& path);
  Ref<AnimationClip> LoadAnimation(const Text& bundle, const Text& folder, const Text& aniname, bool addToCache);
  void SetFieldId(const Text& fieldId);
  void ClearCaches();

  Routine Init() override;
  void Release() override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;
  void OnLowMemory() override;
};

}  // namespace Kelvo
