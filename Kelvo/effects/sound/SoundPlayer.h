#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/core/ModuleManager.h"
#include "Kelvo/effects/sound/SfxHandle.h"
#include "Kelvo/effects/sound/SoundClips.h"
#include "KelvoBattleLib/tables/presentation/DialogType.h"

namespace Kelvo {

class BGMusicPlayer;
class Soundtrack;
class VoicePlayer;

// Sound of the game: effects, voices, music.
class SoundPlayer : public Module<SoundPlayer> {
 public:
  // --- the player's settings, 0 to 1
  virtual void setDefaultMusicVolume(float volume);
  virtual void setDefaultFxVolume(float volume);
  virtual void setDefaultVoiceVolume(float volume);
  virtual void MuteMusic(bool mute);
  virtual void MuteSoundFx(bool mute);  // doesn't affect sounds that are already playing
  virtual void MuteSoundVoice(bool mute);
  float MusicVolume() const { return muteMusic_ ? 0 : defaultMusicVolume_; }
  float SoundFxVolume() const { return muteFx_ ? 0 : defaultFxVolume_; }
  float SoundVoiceVolume() const { return muteVoice_ ? 0 : defaultVoiceVolume_; }

  // --- sound effects, by their id in SoundTable or by a path. They return null if nothing is played.
  static Live<SfxHandle> play(const Text& soundId, bool loop = false) {  // no-op without a sound player
    return Instance ? Instance->PlaySfx(soundId, loop) : nullptr;
  }
  virtual Live<SfxHandle> PlaySfx(const Text& soundId, bool loop);
  virtual Live<SfxHandle> PlaySfx(const SoundPath& path, float delay, bool loop, float volume, float pitch);
  // Ignores `loop`, and starts after a second.
  virtual Live<SfxHandle> PlaySfx3D(const Text& soundId, const Vector3& pos, bool loop);
  virtual Live<SfxHandle> PlaySfx3D(const SoundPath& path, const Vector3& pos, float delay, bool loop, float volume,
                                    float pitch);
  // The same for a loaded clip. With `checkPlayCount`, the clip plays at most `count` times at once.
  Live<SfxHandle> PlaySfx2D(const Ref<SoundClip>& clip, bool checkPlayCount, int count, float delay, bool loop,
                            float volume, float pitch);
  Live<SfxHandle> PlaySfx3D(const Ref<SoundClip>& clip, const Vector3& pos, float delay, bool loop, float volume,
                            float pitch);
  const SfxHandles& handles() const { return sfx_; }

  // --- clip cache
  Ref<SoundClip> getAudio(const SoundPath& path, bool useCache);
  Ref<SoundClip> getAudio(const Text& soundId, bool useCache);
  virtual void reserveSound(const SoundPath& path) { clips_.reserve(path); }
  void reserveSound(const Text& soundId);
  virtual void clearClipCache() { clips_.clear(); }

  // --- voices, unless the player has disabled them
  // Uses the next of five voice players or, with `usePrev`, the last one again, which interrupts its clip.
  virtual void PlayNomalVoice(const SoundPath& path, bool usePrev, float delay);
  virtual void PlaySkillVoice(const SoundPath& path);
  // Plays the lines of a dialog step one after another, and returns their length in seconds. Other sounds are quieter
  // until the step ends.
  virtual float PlayQuestVoice(const List<SoundPath>& paths, DialogType type);
  virtual float PlayVoice(const SoundPath& path, DialogType type, bool attach);
  virtual float PlayNpcBoolVoice(const SoundPath& path);
  virtual void EndQuestStep();
  virtual void StopCurVoice(DialogType type);
  virtual void StopVoiceAll();
  // For tools: ignores the player's settings. Returns the index of the voice player, or -1 if nothing is played.
  int PlayNomalVoiceByTool(const SoundPath& path, float volume);
  void StopNormalVoiceByTool(int player);
  bool isNormalVoicePlayingByTool(int player) const;

  // --- music
  Live<BGMusicPlayer> PlayMusicBySoundtrack(const Ref<SoundClip>& clip, bool loop);
  void PlayAmbientBySoundtrack(const Ref<SoundClip>& clip, float delay);
  void FadeOutMusic(float seconds);
  void FadeMusic(float volume, float seconds);
  void SetMusicVolumeRate(float rate, float seconds);  // multiplies the volume by `rate` for some seconds
  void StopAmbient();
  void StopBgm();
  virtual void StopBgmAndAmbient();
  void continueSoundTrack();
  bool IsPlayingMusic() const;
  bool IsPlayingSoundtrack(const Text& trackName) const;
  void SetSoundtrack(Live<Soundtrack> soundtrack) { soundtrack_ = soundtrack; }

  // --- applies the player's volume to the sounds of a cut-scene
  virtual void volumeControlWithTimeline(TimelinePlayer& timeline);
  virtual void endControlWithTimeline();

  void enterQuestTalk();
  void exitQuestTalk();

  Routine Init() override;
  void OnBattleStageInit(Ptr<const FieldData> field) override;
  void OnBattleStageRelease(SceneType next, Ptr<const FieldData> nextField) override;
  void onFrame() override;
  void onLateFrame() override;

 private:
  using Voices = std::vector<Live<VoicePlayer>>;
  static bool areVoicesEnabled();
  Ref<SoundClip> voice(const SoundPath& path);
  Live<VoicePlayer> questVoice(DialogType type) const;
  Voices makeVoices(const char* name, int count, const char* group);
  void makePlayer(Live<BGMusicPlayer>& player, const char* name);
  void applyMusic();
  void applyVoices();
  Routine duck(float rate, float seconds);

  static inline float& defaultMusicVolume_ = resetAtStart(0);
  float defaultFxVolume_ = 1.1f, defaultVoiceVolume_ = 1;
  bool muteMusic_ = false, muteFx_ = false, muteVoice_ = false;
  Ref<SoundMixer> mixer_;
  SfxHandles sfx_{*this};
  SoundClips clips_;
  Live<BGMusicPlayer> music_, ambient_;
  Live<Soundtrack> soundtrack_;
  Voices questVoices_, skillVoices_, normalVoices_, npcVoice_;
  int lastNormal_ = 0, lastSkill_ = 0;
  int openQuestSteps_ = 0;
  std::vector<Live<SoundSource>> timelineSources_;
  std::vector<Live<Node>> timelineNodes_;  // nodes of sound sources that the timeline was missing
};

}  // namespace Kelvo
