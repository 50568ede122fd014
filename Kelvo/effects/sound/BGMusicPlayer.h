/*
 * Wraps a single sound source as a music player with fades and muting. Builder creates a node with
 * the component on it. The source is added in onWake(), which has to run before the other methods,
 * since they use source_ without checking it. Volume and loop are stored only in the source.
 */
#pragma once
#include "engine/play/Sound.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Plays the music, or the ambient sounds of a field.
class BGMusicPlayer : public Component {
 public:
  ENUM(FadeType, In, Out);
  static BGMusicPlayer& Builder(Node& parent, const std::string& name);

  Text clipName() const { return source_->clip ? source_->clip->name : Text(""); }
  bool isPlay() const { return source_->isPlaying(); }
  float volume() const { return source_->volume; }
  void setVolume(float volume) { source_->volume = volume; }
  bool loop() const { return source_->loop; }
  void setLoop(bool loop) { source_->loop = loop; }
  void setMixerGroup(const Ref<SoundMixer>& mixer, const Text& group);

  void Play(Ref<SoundClip> clip) { PlayDelayed(std::move(clip), 0); }
  void PlayDelayed(Ref<SoundClip> clip, float seconds);
  void Stop() { source_->stop(); }
  void Mute(bool mute);
  // After a fade-out, further fades are ignored until Resume().
  void Fade(float seconds, FadeType type, float volume, bool destroyAfter);
  void FadeTo(float volume, float seconds);
  void Resume(float musicVolume);

  void onWake() override;

 private:
  Routine fade(float from, float to, float seconds);
  Routine fadeOut(float seconds, bool destroyAfter);

  Live<SoundSource> source_;
  // The first stays set after the fade-out has ended, and Play() doesn't clear it. The second is
  // applied again whenever a clip starts.
  bool fadeout_ = false, mute_ = false;
};

}  // namespace Kelvo
