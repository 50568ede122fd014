/*
 * Loads templates, textures, sprites, materials, sounds and animations by path, and can keep them
 * in a cache. Loading a template looks in the cache first, then tries the possible places in
 * order. A routine started by Init() sweeps the cache at intervals, while the end of a battle
 * stage or a lack of memory empties it at once and restarts the factory.
 */
#include "Kelvo/assets/AssetLoader.h"

#include "engine/play/AnimationClip.h"
#include "engine/play/Sound.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Material.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/time/TimeUtil.h"

namespace Kelvo {
namespace {

constexpr float sweepTime = 900;  // seconds between two sweeps, and without use until a sweep marks an asset

// Returns the possible paths of a template, best first.
List<ResourcePath> placesOf(const ResourcePath& path, bool checkTemplate) {
  constexpr std::string_view model = ".fbx";
  auto text = path.path().view();
  // The extension is compared in lower case: "tree.FBX" gives "tree.template" first and "tree.FBX"
  // second.
  if (!checkTemplate || !lower(text).ends_with(model)) return {path};
  text.remove_suffix(model.size());
  return {ResourcePath(std::string(text) + ".template"), path};
}

TexturePath variantOf(const TexturePath& path, std::string_view variant) {
  auto text = path.path().str();
  auto dot = text.rfind('.');
  // A dot counts only if no slash follows. "ui/icon.png" with "_big" becomes "ui/icon_big.png",
  // while "v1.2/icon" gets the variant at its end.
  bool hasExtension = dot != text.npos && text.find('/', dot) == text.npos;
  return TexturePath(text.insert(hasExtension ? dot : text.size(), variant));
}

}  // namespace

Live<Node> AssetLoader::LoadUI(const ResourcePath& path, Live<Node> parent, bool addToCache) {
  auto original = LoadGameObject(path, false, addToCache);
  if (!original) {
    Logger::error(path.path() + " is not exist");
    return nullptr;
  }
  // Changes are made to the copy only, since the original may be in the cache and serve later
  // calls.
  auto& made = copy(*original, parent.get());
  made.setActive(true);
  constexpr std::string_view mark = "(Clone)";
  // Removes every mark, as a name can carry several.
  for (size_t at; (at = made.name.find(mark)) != made.name.npos;) made.name.erase(at, mark.size());
  made.setPos({});
  ResourceLoadHelper::addCanvas(made, path.path());
  for (auto& canvas : made.getBelow<Canvas>(true)) canvas->fit();  // the canvas was laid out at another position
  return made;
}

Ref<Node> AssetLoader::LoadGameObject(const ResourcePath& path, bool checkTemplate, bool addToCache) {
  if (path.isAbsent()) return nullptr;
  // The key is the requested path, even if the template beside a model was loaded. A cached node
  // is therefore returned whatever checkTemplate says.
  auto found = cached<Node>(path.path());
  if (found) return found;
  for (auto& place : placesOf(path, checkTemplate))
    if (!found) found = ResourceLoadHelper::LoadAsset<Node>(place);
  if (addToCache && useCache_) cache_.addCache(path.path(), found);
  return found;
}

// The path is taken by value, because a reference could become invalid while the routine is
// suspended. An absent path ends it without calling the callback; a failed load calls it with
// null.
Routine AssetLoader::LoadGameObjectAsync(ResourcePath path, bool checkTemplate, bool addToCache,
                                         Callback<Ref<Node>> callback) {
  if (path.isAbsent()) co_return;
  auto found = cached<Node>(path.path());
  if (!found) {
    auto places = placesOf(path, checkTemplate);
    for (int i = 0; i < places.size() && !found; ++i) {
      auto archives = ResourceLoadHelper::bundleMgr();
      auto loading = archives ? archives->LoadAssetAsync(places[i].bundle(), places[i].path()) : nullptr;
      if (loading) co_await loading;
      found = loading ? loading->asset<Node>() : nullptr;
      // Covers both a missing archive manager and an archive without this asset, before the next
      // place is tried.
      if (!found) found = loadTemplate(places[i].path());
    }
    if (addToCache) cache_.addCache(path.path(), found);
  }
  callback(found);
}

Ref<Texture> AssetLoader::LoadTexture(const TexturePath& path, bool addToCache) {
  return load<Texture>(path, addToCache);
}
Ref<Sprite> AssetLoader::LoadSprite(const TexturePath& path, bool addToCache) { return load<Sprite>(path, addToCache); }
// Falls back to the plain sprite if the variant does not exist, so callers need not know which
// sprites have variants.
Ref<Sprite> AssetLoader::LoadSpriteWithVarient(const TexturePath& path, const Text& varient, bool addToCache) {
  if (path.isAbsent()) return nullptr;
  auto found = load<Sprite>(variantOf(path, varient), addToCache);
  return found ? found : LoadSprite(path, addToCache);
}
Ref<Material> AssetLoader::LoadMaterial(const MaterialPath& path, bool addToCache) {
  return load<Material>(path, addToCache);
}
Ref<SoundClip> AssetLoader::LoadAudio(const SoundPath& path) {
  return path.isAbsent() ? nullptr : ResourceLoadHelper::LoadAsset<SoundClip>(path);
}
Ref<AnimationClip> AssetLoader::LoadAnimation(const Text& bundle, const Text& folder, const Text& name,
                                              bool addToCache) {
  // For example, "units", "hero" and "run" give the path "units/hero/run.anim".
  return load<AnimationClip>(AssetPath(format("{0}/{1}/{2}.anim", bundle, folder, name)), addToCache);
}

void AssetLoader::ClearCaches() {
  // Both caches let go of their assets first, so that they no longer hold them when unloadUnused()
  // looks for assets without users.
  cache_.clearCaches();
  if (SoundPlayer::Instance) SoundPlayer::Instance->clearClipCache();
  unloadUnused();
  if (auto archives = ResourceLoadHelper::bundleMgr()) archives->ReloadAllBundle();
}

Routine AssetLoader::OnUpdateCaches() {
  while (true) {
    // The first sweep happens as soon as the routine starts, the next ones 900 seconds apart. The
    // loop has no end of its own.
    cache_.collectCaches(TimeUtil::SecondsToTicks(sweepTime), true);
    co_await seconds(sweepTime);
  }
}

Routine AssetLoader::Init() {
  Factory::Init(*this);
  // The sweeping runs as a routine of its own. Waiting for it here would keep Init() from ever
  // finishing.
  start(OnUpdateCaches());
  co_return;
}
void AssetLoader::Release() { Factory::Release(); }

void AssetLoader::restartFactory() {
  Factory::Release();
  Factory::Init(*this);
}
void AssetLoader::OnBattleStageRelease(SceneType, Ptr<const FieldData>) {
  // The caches are emptied before the factory starts anew, so it does not begin with assets of the
  // stage that has ended.
  ClearCaches();
  restartFactory();
}
void AssetLoader::OnLowMemory() {
  Logger::warning("AssetLoader.OnLowMemory()");
  ClearCaches();
  restartFactory();
}

}  // namespace Kelvo
