#pragma once
#include "Kelvo/core/ModuleManager.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace Kelvo {

class SoundPlayer : public Module<SoundPlayer> {
 public:
  virtual void PlaySfx(const Text& soundId, bool loop) = 0;
  virtual void PlaySfx3D(const Text& /*soundId*/, const Vector3& /*pos*/, bool /*loop*/) {}
  virtual void setDefaultMusicVolume(float volume) = 0;  // 0 to 1
  virtual void setDefaultFxVolume(float volume) = 0;
  virtual void setDefaultVoiceVolume(float volume) = 0;
  virtual void MuteMusic(bool mute) = 0;
  virtual void MuteSoundVoice(bool mute) = 0;
  virtual void PlayVoice(const SoundPath& path, float delay) = 0;
  virtual void StopVoiceAll() = 0;
  virtual void clearClipCache() = 0;
  virtual void reserveSound(const SoundPath& /*path*/) {}  // loads it ahead
};

}  // namespace Kelvo
