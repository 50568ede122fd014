#include "Kelvo/assets/AssetLoader.h"

#include "engine/assets/Asset.h"
#include "engine/assets/Texture.h"
#include "engine/play/AnimationClip.h"
#include "engine/play/Sound.h"
#include "engine/scene/Template.h"
#include "engine/view/Material.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

Live<Node> AssetLoader::LoadUI(const ResourcePath& path, Live<Node> parent, bool addToCache) {
  auto original = LoadGameObject(path, true, addToCache);
  if (!original) {
    Logger::error(path.path() + " is not exist");
    return nullptr;
  }
  auto& made = copy(*original, parent.get());
  made.name = original->name;
  made.setPos({});
  made.setActive(true);
  return made;
}
Ref<Node> AssetLoader::LoadGameObject(const ResourcePath& path, bool, bool) { return loadTemplate(path.path()); }
Routine AssetLoader::LoadGameObjectAsync(ResourcePath path, bool checkTemplate, bool addToCache,
                                         Callback<Ref<Node>> callback) {
  callback(LoadGameObject(path, checkTemplate, addToCache));
  co_return;
}
Ref<Texture> AssetLoader::LoadTexture(const TexturePath&, bool) { return {}; }
Ref<Sprite> AssetLoader::LoadSprite(const TexturePath&, bool) { return {}; }
Ref<Sprite> AssetLoader::LoadSpriteWithVarient(const TexturePath&, const Text&, bool) { return {}; }
Ref<Material> AssetLoader::LoadMaterial(const MaterialPath& path, bool) { return loadAsset<Material>(path.path()); }
Ref<SoundClip> AssetLoader::LoadAudio(const SoundPath&) { return {}; }
Ref<AnimationClip> AssetLoader::LoadAnimation(const Text&, const Text&, const Text&, bool) { return {}; }
void AssetLoader::SetFieldId(const Text&) {}
void AssetLoader::ClearCaches() {}
Routine AssetLoader::Init() { co_return; }
void AssetLoader::Release() {}
void AssetLoader::OnBattleStageRelease(SceneType, Ptr<const FieldData>) {}
void AssetLoader::OnLowMemory() {}

}  // namespace Kelvo
