/*
 * Plays one clip at a time through a sound source that it adds to its own node on waking. Fades
 * are routines that set the volume once per frame. A fade-out sets fadeout_, which keeps later
 * fades from replacing it.
 */
#include "Kelvo/effects/sound/BGMusicPlayer.h"

#include <algorithm>
#include <limits>

namespace Kelvo {

BGMusicPlayer& BGMusicPlayer::Builder(Node& parent, const std::string& name) {
  return create(name, &parent).add<BGMusicPlayer>();
}

void BGMusicPlayer::onWake() {
  source_ = node().add<SoundSource>();
  source_->minDistance = 0;
  source_->maxDistance = std::numeric_limits<float>::max();
  source_->priority = 0;
}

void BGMusicPlayer::setMixerGroup(const Ref<SoundMixer>& mixer, const Text& group) {
  source_->mixer = mixer;
  source_->group = group;
}

void BGMusicPlayer::PlayDelayed(Ref<SoundClip> clip, float seconds) {
  source_->stop();
  source_->clip = std::move(clip);
  source_->mute = mute_;
  if (seconds > 0)
    source_->playDelayed(seconds);
  else
    source_->play();
}

void BGMusicPlayer::Mute(bool mute) {
  mute_ = mute;
  source_->mute = mute;
}

Routine BGMusicPlayer::fade(float from, float to, float seconds) {
  // For 0 seconds the loop is skipped, so nothing is divided by zero and the final volume applies
  // at once.
  for (float elapsed = 0; elapsed < seconds;) {
    elapsed += frameTime.delta;
    setVolume(from + (to - from) * std::clamp(elapsed / seconds, 0.f, 1.f));
    co_await nextFrame();
  }
  setVolume(to);
}

Routine BGMusicPlayer::fadeOut(float seconds, bool destroyAfter) {
  co_await fade(volume(), 0, seconds);
  if (destroyAfter)
    destroy(node());
  else
    source_->pause();
}

void BGMusicPlayer::Fade(float seconds, FadeType type, float volume, bool destroyAfter) {
  if (fadeout_) return;
  // A fade that is still running would otherwise keep setting the volume, too.
  stopAll();
  if (type == FadeType::In) {
    start(fade(0, volume, seconds));
    return;
  }
  fadeout_ = true;
  setVolume(volume);
  start(fadeOut(seconds, destroyAfter));
}

void BGMusicPlayer::FadeTo(float volume, float seconds) {
  if (!fadeout_) start(fade(this->volume(), volume, seconds));
}

void BGMusicPlayer::Resume(float musicVolume) {
  fadeout_ = false;
  setVolume(musicVolume);
  source_->play();
  // Ends a fade-out that is still running, which would otherwise lower the volume again and then
  // pause or destroy the player.
  stopAll();
}

}  // namespace Kelvo
