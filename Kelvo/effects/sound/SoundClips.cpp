/*
 * Loads sound clips and keeps them in a list for a limited time. Both get() and reserve() search
 * the list before they load, and step() removes what has expired. A clip that couldn't be loaded
 * isn't stored, so the next request tries again.
 */
#include "Kelvo/effects/sound/SoundClips.h"

#include <algorithm>

#include "Kelvo/assets/AssetBundleManager.h"
#include "Kelvo/assets/AssetLoader.h"

namespace Kelvo {

Ref<SoundClip> SoundClips::load(const SoundPath& path) {
  if (path.isAbsent()) return nullptr;
  if (AssetLoader::Instance) return AssetLoader::Instance->LoadAudio(path);
  // The first screens are silent until their sounds have been downloaded.
  auto* archives = dynamic_cast<AssetBundleManager*>(ResourceLoadHelper::bundleMgr().get());
  return archives && archives->HasAssetBundleLoaded(path.bundle()) ? ResourceLoadHelper::LoadAsset<SoundClip>(path)
                                                                   : nullptr;
}

SoundClips::Kept* SoundClips::find(const SoundPath& path) {
  auto at = std::find_if(kept_.begin(), kept_.end(), [&](auto& kept) { return kept.path == path; });
  return at == kept_.end() ? nullptr : &*at;
}

Ref<SoundClip> SoundClips::get(const SoundPath& path) {
  if (auto kept = find(path)) {
    // The first use grants 120 seconds and each further one adds 120. Four more in quick
    // succession reach 600, and the clip is reserved.
    if (!kept->reserved) kept->reserved = (kept->left += keepSeconds) >= keepSecondsReserved;
    return kept->clip;
  }
  auto clip = load(path);
  if (clip) kept_.push_back({path, clip});
  return clip;
}

void SoundClips::reserve(const SoundPath& path) {
  if (path.isAbsent()) return;
  if (auto kept = find(path))
    kept->reserved = true;
  else if (auto clip = load(path))
    kept_.push_back({path, clip, keepSeconds, true});
}

void SoundClips::step(float deltaTime) {
  untilNextPass_ -= deltaTime;
  if (untilNextPass_ >= 0) return;
  untilNextPass_ += 1;
  // Runs once per second, so `left` counts seconds. Reserved clips don't count down.
  std::erase_if(kept_, [](auto& kept) { return !kept.reserved && --kept.left < 1; });
}

}  // namespace Kelvo
