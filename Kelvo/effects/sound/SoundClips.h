#pragma once
#include "engine/play/Sound.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

// Cache of sound clips. A clip is dropped two minutes after its last use, but frequent use extends that. From the fifth
// use on, it is kept until clear().
class SoundClips {
 public:
  static Ref<SoundClip> load(const SoundPath& path);  // doesn't use the cache; null if the clip is missing

  Ref<SoundClip> get(const SoundPath& path);
  void reserve(const SoundPath& path);  // loads the clip, and keeps it until clear()
  void step(float deltaTime);
  void clear() { kept_.clear(); }

 private:
  static constexpr int keepSeconds = 120, keepSecondsReserved = 600;  // in seconds
  struct Kept {
    SoundPath path;
    Ref<SoundClip> clip;
    int left = keepSeconds;
    bool reserved = false;
  };
  Kept* find(const SoundPath& path);

  std::vector<Kept> kept_;
  float untilNextPass_ = 0;
};

}  // namespace Kelvo
