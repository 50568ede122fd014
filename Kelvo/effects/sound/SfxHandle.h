#pragma once
#include <optional>

#include "engine/play/Sound.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class SfxHandles;
class SoundPlayer;

// A sound that plays. It is gone once the sound has ended.
class SfxHandle : public Component {
 public:
  virtual void Stop(bool forced);  // what plays only once goes on to its end, unless it is forced
  static void StopSafe(Live<SfxHandle>& handle);

  float PlayTime() const { return playTime_; }  // with the time that it had to wait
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
  void applyVolume();

  SfxHandles* owner_ = nullptr;
  Live<SoundSource> source_;
  Sound sound_;
  bool stopped_ = false, begun_ = false;
  float playTime_ = 0, elapsed_ = 0;
};

// Sounds that play at the moment. Their nodes are used again.
class SfxHandles {
 public:
  using Sound = SfxHandle::Sound;
  static constexpr int MaxPlayCount = 30;  // one more may still begin

  explicit SfxHandles(SoundPlayer& player) : player_(player) {}

  struct Limit {
    int count = 0;  // how many of the clip may sound at once; 0 for any number
  };
  // None when too much sounds already, or the same clip has just begun. At a place, or from everywhere.
  Live<SfxHandle> play(Sound sound, Limit limit, const std::optional<Vector3>& pos);
  void allStop();
  void applyVolume();  // of the player, to all that plays
  int playCount() const { return playCount_; }
  int playCount(const Text& clipName) const;

 private:
  friend class SfxHandle;
  static constexpr int batch = 5;       // so many nodes are made at once
  static constexpr float pause = 0.1f;  // between two beginnings of a clip, in seconds
  Node& takeNode();
  void finish(SfxHandle& handle);

  SoundPlayer& player_;
  Dict<Text, std::vector<Live<SfxHandle>>> playing_ = empty;  // by the name of the clip, the oldest first
  std::vector<Live<Node>> idle_;
  int playCount_ = 0;
};

}  // namespace Kelvo
