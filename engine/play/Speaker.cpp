/*
 * Mixes decoded clips into one stereo stream of floats, which SDL's audio thread requests through
 * mix(). add() puts a voice on a list guarded by a mutex; mix() drops the ended voices, lets the
 * others add their samples, and limits the sum. A voice holds two neighbouring source frames and
 * interpolates between them, so pitch and the file's sample rate come down to one step width.
 * Silent voices are not decoded but keep their time, and seek to it when they are heard again.
 */
#include "engine/play/Speaker.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>
#include <mutex>

#include "TovakCoreLib/log/Logger.h"

namespace engine {

Voice::Voice(Ref<SoundClip> c, double start) : clip(std::move(c)), file_(clip->file()), begun_(start > 0) {
  goTo(start);
}

void Voice::goTo(double seconds) {
  at_ = seconds;
  between_ = 0;
  seam_ = {};
  file_.goTo(seconds);
  now_ = read();
  next_ = read();
}

void Voice::skip(size_t frames) {
  at_ += double(frames) * pitch / speaker::rate;
  skipped_ = true;
  // addTo() comes here with both volumes at zero, so a stopped voice has finished fading out by
  // now.
  if (stopped || (!loop && at_ >= file_.length())) ended_ = true;
}

SoundFile::Frame Voice::read() {
  SoundFile::Frame frame;
  if (!file_.read(frame)) {
    if (loop) file_.goTo(0);
    if (!loop || !file_.read(frame)) {
      ended_ = true;
      return {};
    }
    // Carries the jump from the last frame to the first one of the new round. After 0.5, a first
    // frame of -0.1 gives 0.6, which shrinks by 1% per frame, so the output goes on at 0.494.
    seam_ = {next_.left - frame.left, next_.right - frame.right};
  }
  constexpr float fading = 0.99f;
  frame.left += seam_.left *= fading;
  frame.right += seam_.right *= fading;
  return frame;
}

void Voice::addTo(std::span<float> stereo, bool audible) {
  bool fadesOut = !audible || stopped;
  float l = fadesOut ? 0 : left.load(), r = fadesOut ? 0 : right.load();
  if (!std::exchange(begun_, true)) left_ = l, right_ = r;  // doesn't soften the start of a clip
  size_t frames = stereo.size() / 2;
  if (l == 0 && r == 0 && left_ == 0 && right_ == 0) return skip(frames);
  // at_ keeps growing over the rounds of a loop: 7 s in a clip of 2.5 s means 2 s. The minimum
  // keeps the divisor above zero for an empty file.
  if (std::exchange(skipped_, false)) goTo(std::fmod(at_, std::max(file_.length(), 1e-3)));
  at_ += double(frames) * pitch / speaker::rate;
  constexpr float fastest = 50.f / speaker::rate;  // from silence to full volume in 20 ms
  // Source frames per output frame: 0.5 for a file of 24000 Hz at pitch 1.
  double step = std::clamp(double(pitch), 0.0, 100.0) * file_.rate() / speaker::rate;
  for (size_t i = 0; i + 1 < stereo.size() && !ended_; i += 2) {
    left_ += std::clamp(l - left_, -fastest, fastest);
    right_ += std::clamp(r - right_, -fastest, fastest);
    auto part = float(between_);
    stereo[i] += left_ * (now_.left + (next_.left - now_.left) * part);
    stereo[i + 1] += right_ * (now_.right + (next_.right - now_.right) * part);
    for (between_ += step; between_ >= 1 && !ended_; --between_) {
      now_ = next_;
      next_ = read();
    }
  }
}

namespace speaker {
namespace {

constexpr size_t maxVoices = 32;  // audible at the same time

std::mutex lock;
std::vector<Ref<Voice>> voices;
SDL_AudioDeviceID device = 0;
bool opened = false;

}  // namespace

bool open() {
  SDL_AudioSpec wanted{};
  wanted.freq = rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 1024;
  wanted.callback = [](void*, Uint8* bytes, int count) {
    mix({reinterpret_cast<float*>(bytes), size_t(count) / sizeof(float)});
  };
  SDL_InitSubSystem(SDL_INIT_AUDIO);
  device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!device) {
    Logger::warning(std::string("No sound: ") + SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  setOpen(true);
  pause(false);
  return true;
}

void close() {
  setOpen(false);
  if (!device) return;
  SDL_CloseAudioDevice(std::exchange(device, 0));
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void pause(bool paused) {
  if (device) SDL_PauseAudioDevice(device, paused);
}

bool isOpen() { return opened; }

void setOpen(bool open) {
  opened = open;
  std::lock_guard guard(lock);
  voices.clear();
}

void add(Ref<Voice> voice) {
  std::lock_guard guard(lock);
  voices.push_back(std::move(voice));
}

// Returns samples up to 0.7 unchanged, and compresses louder ones into the rest of the range: cut peaks would crackle.
static float limited(float sample) {
  constexpr float knee = 0.7f, rest = 1 - knee;
  float over = std::abs(sample) - knee;
  // A sample of 1 becomes 0.7 + 0.3 * 0.3 / 0.6 = 0.85, and louder ones approach 1.
  return over <= 0 ? sample : std::copysign(knee + rest * over / (over + rest), sample);
}

void mix(std::span<float> stereo) {
  std::ranges::fill(stereo, 0.f);
  std::lock_guard guard(lock);
  std::erase_if(voices, [](auto& voice) { return voice->hasEnded(); });
  // Lower numbers come first and get the audible places. Equal ones keep their order, so a new
  // voice doesn't displace them. Stopped voices take no place, as they just fade out.
  if (voices.size() > maxVoices) std::ranges::stable_sort(voices, {}, [](auto& voice) { return voice->priority; });
  size_t playing = 0;
  for (auto& voice : voices) voice->addTo(stereo, voice->stopped || playing++ < maxVoices);
  for (auto& sample : stereo) sample = limited(sample);
}

}  // namespace speaker
}  // namespace engine
