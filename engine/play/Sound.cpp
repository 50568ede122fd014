/*
 * Keeps the playback time of sources and turns their settings into voices for the speaker.
 * onFrame() advances the time whether or not the speaker is open, and feedSpeaker() later lets the
 * active sources create or update their voices. Calls such as play() and setTime() drop the voice,
 * so that the next update starts a new one at from_. Mixer fades run on the clock that stepSound()
 * advances.
 */
#include "engine/play/Sound.h"

#include <algorithm>
#include <cmath>

#include "engine/play/Speaker.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace engine {

RECORDS(SoundMixer::Snapshot, SoundMixer, SoundSource)

namespace {
double clock = 0;
std::vector<SoundListener*> listeners;
std::vector<SoundSource*> sources;  // active sources
}  // namespace

double soundTime() { return clock; }
void stepSound() { clock += frameTime.unscaledDelta; }

SoundClip::SoundClip(Bytes file) : file_(std::move(file)), length_(float(SoundFile(file_).length())) {}

// Mixers

void SoundMixer::fadeTo(std::string_view snapshot, float seconds) {
  int wanted = snapshots.indexIf([&](auto& one) { return one.name == snapshot; });
  if (wanted < 0) return;
  // Collected before the fields below change, since volume() reads them. This lets a new fade
  // start in the middle of another.
  Dict<Text, float> now = empty;
  for (auto& group : groups) now.set(group, volume(group));
  from_ = now;
  target_ = wanted;
  start_ = clock;
  seconds_ = seconds;
}

float SoundMixer::volume(const Text& group) const {
  if (!snapshots.has(target_)) return 1;
  float target = snapshots[target_].volumes.get(group, 1);
  // Also keeps a fade of 0 seconds from dividing by zero.
  if (reached(clock - start_, seconds_)) return target;
  return MathHelper::Lerp(from_.get(group, 1), target, float(clock - start_) / seconds_);
}

// Listeners

Live<SoundListener> SoundListener::current() {
  for (auto* listener : listeners)
    if (listener->isAlive()) return listener;
  return nullptr;
}
void SoundListener::onEnable() { listeners.push_back(this); }
void SoundListener::onDisable() { std::erase(listeners, this); }

// Sources

void feedSpeaker() {
  if (!speaker::isOpen()) return;
  for (auto* source : sources) source->updateVoice();
}

void SoundSource::onEnable() {
  sources.push_back(this);
  if (playsAtOnce) play();
}

void SoundSource::onDisable() {
  std::erase(sources, this);
  stop();
}

void SoundSource::play() {
  if (state_ != State::Paused || playing_ != clip) time_ = 0;
  stopVoice();
  from_ = time_;
  playing_ = clip;
  state_ = clip && runsRoutines() ? State::Playing : State::Stopped;
  start_.set();
}

void SoundSource::playDelayed(float seconds) {
  // Without this, play() would resume a paused clip and leave from_ at the old position, where the
  // sound would start after the delay.
  stop();
  play();
  time_ = -double(std::max(seconds, 0.f));
}

void SoundSource::pause() {
  if (isPlaying()) state_ = State::Paused;
  stopVoice();
}

void SoundSource::stop() {
  state_ = State::Stopped;
  time_ = 0;
  stopVoice();
}

void SoundSource::stopVoice() {
  // Dropping the reference alone would let the sound play on, as the end of onFrame() does on
  // purpose.
  if (voice_) voice_->stopped = true;
  voice_ = nullptr;
}

void SoundSource::setTime(float time) {
  time_ = from_ = time;
  start_.set();
  stopVoice();
}

void SoundSource::onFrame() {
  if (!isPlaying() || start_.isNow()) return;
  double delta = frameTime.unscaledDelta, length = playing_->length();
  bool waits = !reached(time_, 0);
  time_ += waits ? delta : delta * pitch;
  // The delay passes at normal speed; only the part of the frame after it is scaled. From -0.05, a
  // frame of 0.1 at pitch 2 leads to 0.1.
  if (waits && time_ > 0) time_ *= pitch;
  if (!reached(time_, length)) return;
  // A clip without length ends here, because fmod() by 0 gives NaN.
  if (loop && length > 0) {
    time_ = std::max(std::fmod(time_, length), 0.0);
    return;
  }
  if (voice_) voice_->loop = false;
  // Must come before stop(), which would otherwise cut off the rest of the sound.
  voice_ = nullptr;  // plays to its end by itself
  stop();
}

void SoundSource::updateVoice() {
  if (!isPlaying() || !reached(time_, 0) || playing_->file().isEmpty()) return;
  bool isNew = !voice_;
  if (isNew) {
    voice_ = make<Voice>(playing_, from_);
    voice_->priority = priority;
  }
  float loud = mute ? 0 : volume;
  if (mixer) loud *= mixer->volume(group);
  float side = 0;
  if (auto ear = SoundListener::current(); ear && spatial > 0) {
    auto way = Quaternion::Inverse(ear->node().worldRot()) * (node().worldPos() - ear->node().worldPos());
    float distance = std::clamp(way.magnitude(), minDistance, std::max(minDistance, maxDistance));
    // With a minDistance of 1, a distance of 2 gives 0.5. The distance can be 0 only if
    // minDistance is 0.
    float nearness = distance > 0 ? minDistance / distance : 1;
    loud *= MathHelper::Lerp(1, nearness, spatial);
    constexpr float maxEffect = 0.6f;  // limits the stereo effect, since the far ear hears the sound, too
    side = maxEffect * way.GetNormalized().x * spatial * (1 - nearness);
  }
  // The minimum lets the far ear lose volume without making the near one louder.
  voice_->left = loud * std::min(1 - side, 1.f);
  voice_->right = loud * std::min(1 + side, 1.f);
  voice_->pitch = pitch;
  voice_->loop = loop;
  if (isNew) speaker::add(voice_);
}

// Files

void loadSoundFile(AssetFile& file) {
  auto clip = make<SoundClip>(file.content());
  clip->name = file.title();
  file.add(clip);
}

}  // namespace engine
