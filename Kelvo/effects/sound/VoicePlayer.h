#pragma once
#include <deque>

#include "engine/play/Sound.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Plays the voice of one speaker. Further clips can be queued.
class VoicePlayer : public Component {
 public:
  static VoicePlayer& Builder(Node& parent, const std::string& name);

  void setVolume(float volume);  // from the player's settings; multiplied by the volume of each clip
  void setMixerGroup(const Ref<SoundMixer>& mixer, const Text& group);
  bool isPlay() const { return !reserveList_.empty() || source_->isPlaying(); }
  // `attach` queues the clip instead of interrupting the current one.
  void Play(Ref<SoundClip> clip, bool attach, float clipVolume, float delay);
  void Stop();
  void Mute(bool mute);

  void onWake() override;
  void onFrame() override;

 private:
  struct VoiceReserveUnit {
    Ref<SoundClip> clip;
    float clipVolume, delay;
  };
  void begin(const VoiceReserveUnit& unit);

  Live<SoundSource> source_;
  bool mute_ = false;
  float curPlayerVolume_ = 0, curClipVolume_ = 1;
  std::deque<VoiceReserveUnit> reserveList_;
};

}  // namespace Kelvo
