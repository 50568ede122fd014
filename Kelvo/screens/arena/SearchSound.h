#pragma once
#include "Kelvo/effects/sound/SoundPlayer.h"

namespace Kelvo {

// Sound while the server looks for opponents.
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
