#include "engine/play/Speaker.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>
#include <mutex>

#include "TovakCoreLib/log/Logger.h"

namespace engine {

Voice::Voice(Ref<SoundClip> c, double start) : clip(std::move(c)), file_(clip->file()) { goTo(start); }

void Voice::goTo(double seconds) {
  at_ = seconds;
  between_ = 0;
  file_.goTo(seconds);
  now_ = read();
  next_ = read();
}

void Voice::skip(size_t frames) {
  at_ += double(frames) * pitch / speaker::rate;
  skipped_ = true;
  if (!loop && at_ >= file_.length()) stopped = true;
}

SoundFile::Frame Voice::read() {
  SoundFile::Frame frame;
  if (file_.read(frame)) return frame;
  if (loop) {
    file_.goTo(0);
    if (file_.read(frame)) return frame;
  }
  stopped = true;
  return {};
}

void Voice::addTo(std::span<float> stereo) {
  if (std::exchange(skipped_, false)) goTo(std::fmod(at_, std::max(file_.length(), 1e-3)));
  size_t frames = stereo.size() / 2;
  at_ += double(frames) * pitch / speaker::rate;
  float l = left, r = right;
  double step = std::clamp(double(pitch), 0.0, 100.0) * file_.rate() / speaker::rate;
  for (size_t i = 0; i + 1 < stereo.size() && !stopped; i += 2) {
    auto part = float(between_);
    stereo[i] += l * (now_.left + (next_.left - now_.left) * part);
    stereo[i + 1] += r * (now_.right + (next_.right - now_.right) * part);
    for (between_ += step; between_ >= 1 && !stopped; --between_) {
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

void mix(std::span<float> stereo) {
  std::ranges::fill(stereo, 0.f);
  std::lock_guard guard(lock);
  std::erase_if(voices, [](auto& voice) { return voice->stopped.load(); });
  if (voices.size() > maxVoices) std::ranges::stable_sort(voices, {}, [](auto& voice) { return voice->priority; });
  for (size_t i = 0; i < voices.size(); ++i)
    if (i < maxVoices)
      voices[i]->addTo(stereo);
    else
      voices[i]->skip(stereo.size() / 2);
  for (auto& sample : stereo) sample = std::clamp(sample, -1.f, 1.f);
}

}  // namespace speaker
}  // namespace engine
