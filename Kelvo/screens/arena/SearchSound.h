#pragma once
#include "Kelvo/effects/sound/SoundPlayer.h"

namespace Kelvo {

// Sound that plays while the server searches for opponents.
class SearchSound {
 public:
  void begin() {
    if (!sound_) sound_ = SoundPlayer::play("pvp_finding", true);
  }
  void end() { SfxHandle::StopSafe(sound_); }

 private:
  Live<SfxHandle> sound_;
};

}  // namespace Kelvo
