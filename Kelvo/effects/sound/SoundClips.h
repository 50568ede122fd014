#pragma once
#include "engine/play/Sound.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

// Keeps clips that are heard often. One that nobody has asked for in two minutes goes; the fifth use within its life
// keeps it until everything is cleared.
class SoundClips {
 public:
  static Ref<SoundClip> load(const SoundPath& path);  // without keeping it; none when it is missing

  Ref<SoundClip> get(const SoundPath& path);
  void reserve(const SoundPath& path);  // loads it ahead, and keeps it
  void step(float deltaTime);
  void clear() { kept_.clear(); }

 private:
  static constexpr int life = 120, lifeOfReserved = 600;  // in seconds
  struct Kept {
    SoundPath path;
    Ref<SoundClip> clip;
    int left = life;
    bool reserved = false;
  };
  Kept* find(const SoundPath& path);

  std::vector<Kept> kept_;
  float untilNextPass_ = 0;
};

}  // namespace Kelvo
