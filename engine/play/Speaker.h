#pragma once
#include <atomic>
#include <span>

#include "engine/play/Sound.h"
#include "engine/play/SoundFile.h"

namespace engine {

// Playing sound clip, on its way to the speaker. The main thread sets volume and pitch, that of the device unpacks it.
class Voice : public Object {
 public:
  Voice(Ref<SoundClip> clip, double start);

  const Ref<SoundClip> clip;
  int priority = 0;
  std::atomic<float> left = 0, right = 0, pitch = 1;
  std::atomic<bool> loop = false, stopped = false;

  void addTo(std::span<float> stereo);
  void pass(size_t frames);  // unheard, because there is too much to hear

 private:
  void goTo(double seconds);
  SoundFile::Frame read();
  SoundFile file_;
  SoundFile::Frame now_, next_;
  double between_ = 0;  // how far it is from the one to the other
  double at_ = 0;       // the time in the clip, of a loop since its first start
  bool passed_ = false;
};

// Takes what sources play to the device. Only a program that opens it is heard.
namespace speaker {

inline constexpr int rate = 48000;

bool open();  // false, and a line in the log, when there is no device
void close();
void pause(bool paused);

bool isOpen();
void setOpen(bool open);  // without a device, for who calls mix himself
void add(Ref<Voice> voice);
void mix(std::span<float> stereo);  // the next piece, left and right in turn

}  // namespace speaker

}  // namespace engine
