#pragma once
#include <atomic>
#include <span>

#include "engine/play/Sound.h"
#include "engine/play/SoundFile.h"

namespace engine {

// A clip during audible playback. The main thread sets volume and pitch, and the audio thread decodes the clip.
class Voice : public Object {
 public:
  Voice(Ref<SoundClip> clip, double start);

  const Ref<SoundClip> clip;
  int priority = 0;
  std::atomic<float> left = 0, right = 0, pitch = 1;
  std::atomic<bool> loop = false;
  std::atomic<bool> stopped = false;  // fades out and ends

  bool hasEnded() const { return ended_; }
  void addTo(std::span<float> stereo, bool audible);  // adds the next samples; an inaudible voice only advances

 private:
  void goTo(double seconds);
  void skip(size_t frames);
  SoundFile::Frame read();
  SoundFile file_;
  SoundFile::Frame now_, next_;
  SoundFile::Frame seam_;  // fading difference between the end and the start of a loop, which compression may separate
  double between_ = 0;     // interpolation factor between now_ and next_
  double at_ = 0;          // playback time in seconds; a loop doesn't reset it
  float left_ = 0, right_ = 0;  // current volumes; they follow `left` and `right` gradually, because jumps click
  bool begun_, skipped_ = false, ended_ = false;
};

// Sends the sounds of all sources to the audio device. Programs must call open() to be audible.
namespace speaker {

inline constexpr int rate = 48000;

bool open();  // returns false and logs a warning if there is no device
void close();
void pause(bool paused);

bool isOpen();
void setOpen(bool open);  // without a device, for callers of mix()
void add(Ref<Voice> voice);
void mix(std::span<float> stereo);  // writes the next samples, alternating left and right

}  // namespace speaker

}  // namespace engine
