#pragma once
#include "Kelvo/effects/SoundPlayer.h"

namespace Kelvo {

// For tests, which say themselves what they want to hear.
struct QuietPlayer : SoundPlayer {
  using SoundPlayer::PlaySfx;
  void PlaySfx(const Text&, bool) override {}
  void setDefaultMusicVolume(float) override {}
  void setDefaultFxVolume(float) override {}
  void setDefaultVoiceVolume(float) override {}
  void MuteMusic(bool) override {}
  void MuteSoundVoice(bool) override {}
  void PlayVoice(const SoundPath&, float) override {}
  void StopVoiceAll() override {}
  void clearClipCache() override {}
  Routine Init() override { co_return; }
};

}  // namespace Kelvo
