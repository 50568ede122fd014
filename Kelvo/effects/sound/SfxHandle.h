#pragma once
#include <optional>

#include "engine/play/Sound.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class SfxHandles;
class SoundPlayer;

// A playing sound. The handle is destroyed when the sound has ended.
class SfxHandle : public Component {
 public:
  virtual void Stop(bool forced);  // without `forced`, only stops loops; other sounds play to their end
  static void StopSafe(Live<SfxHandle>& handle);

  float PlayTime() const { return playTime_; }  // includes the delay
  bool loops() const { return sound_.loop; }

  void onFrame() override;

 private:
  friend class SfxHandles;
  struct Sound {
    Ref<SoundClip> clip;
    float delay = 0;
    bool loop = false;
    float volume = 1, pitch = 1;  // 0 counts as 1
  };
  void begin();

  SfxHandles* owner_ = nullptr;
  Live<SoundSource> source_;
  Sound sound_;
  bool stopped_ = false, begun_ = false;
  float playTime_ = 0, elapsed_ = 0;
};

// All playing sounds. Their nodes are reused.
class SfxHandles {
 public:
  using Sound = SfxHandle::Sound;
  static constexpr int MaxPlayCount = 30;  // one more sound is still accepted

  explicit SfxHandles(SoundPlayer& player) : player_(player) {}

  struct Limit {
    int count = 0;  // how often the same clip may play at once; 0 means unlimited
  };
  // Returns null if too many sounds are playing, or the same clip has only just started. Without a position, the sound
  // isn't spatial.
  Live<SfxHandle> play(Sound sound, Limit limit, const std::optional<Vector3>& pos);
  void stopAll();
  void setVolume(float volume);  // of all playing sounds, whatever their own volume
  int playCount() const { return playCount_; }
  int playCount(const Text& clipName) const;

 private:
  friend class SfxHandle;
  static constexpr int batch = 5;       // number of nodes created at once
  static constexpr float pause = 0.1f;  // minimum seconds between two starts of the same clip
  Node& takeNode();
  void finish(SfxHandle& handle);

  SoundPlayer& player_;
  Dict<Text, std::vector<Live<SfxHandle>>> playing_ = empty;  // by clip name, oldest first
  std::vector<Live<Node>> idle_;
  int playCount_ = 0;
};

}  // namespace Kelvo
