#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/quests/DialogType.h"
#include "KelvoBattleLib/tables/AssetPath.h"

namespace engine {
class TimelinePlayer;
}

namespace Kelvo {

// A sound that plays.
class SfxHandle : public Component {
 public:
  virtual void Stop(bool forced) = 0;  // what plays only once goes on to its end, unless it is forced
};

class SoundPlayer : public Module<SoundPlayer> {
 public:
  virtual void PlaySfx(const Text& soundId, bool loop) = 0;
  virtual void PlaySfx3D(const Text& /*soundId*/, const Vector3& /*pos*/, bool /*loop*/) {}
  // None when nothing sounds.
  virtual Live<SfxHandle> PlaySfx(const SoundPath& /*path*/, float /*delay*/, bool /*loop*/, float /*volume*/,
                                  float /*pitch*/) {
    return nullptr;
  }
  virtual Live<SfxHandle> PlaySfx3D(const SoundPath& /*path*/, const Vector3& /*pos*/, float /*delay*/, bool /*loop*/,
                                    float /*volume*/, float /*pitch*/) {
    return nullptr;
  }
  // In a voice of its own, or in that of the last one, which it cuts off.
  virtual void PlayNomalVoice(const SoundPath& /*path*/, bool /*usePrev*/, float /*delay*/) {}
  virtual float PlayNpcBoolVoice(const SoundPath& /*path*/) { return 0; }  // its length in seconds
  virtual void setDefaultMusicVolume(float volume) = 0;                    // 0 to 1
  virtual void setDefaultFxVolume(float volume) = 0;
  virtual void setDefaultVoiceVolume(float volume) = 0;
  virtual void MuteMusic(bool mute) = 0;
  virtual void MuteSoundVoice(bool mute) = 0;
  virtual void PlayVoice(const SoundPath& path, float delay) = 0;
  virtual void StopVoiceAll() = 0;
  virtual void clearClipCache() = 0;
  virtual Live<SfxHandle> PlayLoop(const Text& /*soundId*/) { return nullptr; }  // until its handle stops it
  virtual void reserveSound(const SoundPath& /*path*/) {}                        // loads it ahead
  // PlaySfx for who may stop it before its end.
  virtual Live<SfxHandle> PlayOnce(const Text& soundId) {
    PlaySfx(soundId, false);
    return nullptr;
  }
  virtual void StopBgmAndAmbient() {}
  virtual void PlaySkillVoice(const SoundPath& /*path*/) {}
  // One after the other, for a step of a conversation; their length in seconds. The rest is quieter until it ends.
  virtual float PlayQuestVoice(const List<SoundPath>& /*paths*/, DialogType /*type*/) { return 0; }
  virtual void EndQuestStep() {}
  virtual void StopCurVoice(DialogType /*type*/) {}
  // The sounds of a cut-scene follow the player's settings.
  virtual void volumeControlWithTimeline(TimelinePlayer& /*timeline*/) {}
  virtual void endControlWithTimeline() {}
};

}  // namespace Kelvo
