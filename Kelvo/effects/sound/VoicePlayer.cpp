/*
 * Plays voice clips one at a time on a single sound source. Play() either queues a clip in
 * reserveList_ or drops the queue and begins at once, and onFrame() begins the next queued clip
 * when the source is idle.
 */
#include "Kelvo/effects/sound/VoicePlayer.h"

#include <limits>

namespace Kelvo {

VoicePlayer& VoicePlayer::Builder(Node& parent, const std::string& name) {
  return create(name, &parent).add<VoicePlayer>();
}

void VoicePlayer::onWake() {
  source_ = node().add<SoundSource>();
  source_->minDistance = 0;
  source_->maxDistance = std::numeric_limits<float>::max();
  source_->priority = 1;
}

void VoicePlayer::setVolume(float volume) {
  curPlayerVolume_ = volume;
  // The clip's own volume is kept apart, so a new setting doesn't lose it: 0.8 for the clip and
  // 0.5 for the player give 0.4.
  source_->volume = curClipVolume_ * volume;
}

void VoicePlayer::setMixerGroup(const Ref<SoundMixer>& mixer, const Text& group) {
  source_->mixer = mixer;
  source_->group = group;
}

void VoicePlayer::begin(const VoiceReserveUnit& unit) {
  source_->clip = unit.clip;
  source_->mute = mute_;
  curClipVolume_ = unit.clipVolume;
  source_->volume = curPlayerVolume_ * curClipVolume_;
  if (unit.delay > 0)
    source_->playDelayed(unit.delay);
  else
    source_->play();
}

void VoicePlayer::Play(Ref<SoundClip> clip, bool attach, float clipVolume, float delay) {
  VoiceReserveUnit unit{std::move(clip), clipVolume, delay};
  if (attach) return reserveList_.push_back(std::move(unit));
  // Without this, onFrame() would later continue with the lines of the interrupted dialog.
  reserveList_.clear();
  source_->stop();
  begin(unit);
}

void VoicePlayer::onFrame() {
  if (reserveList_.empty() || source_->isPlaying()) return;
  begin(reserveList_.front());
  reserveList_.pop_front();
}

void VoicePlayer::Stop() {
  reserveList_.clear();
  source_->stop();
}

void VoicePlayer::Mute(bool mute) {
  mute_ = mute;
  source_->mute = mute;
}

}  // namespace Kelvo
