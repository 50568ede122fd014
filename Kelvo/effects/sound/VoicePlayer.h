#pragma once
#include <deque>

#include "engine/play/Sound.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Voice of one speaker. Clips that come while he speaks can wait for their turn.
class VoicePlayer : public Component {
 public:
  static VoicePlayer& Builder(Node& parent, const std::string& name);

  void setVolume(float volume);  // of the player's settings; each clip has a share of its own
  void setMixerGroup(const Ref<SoundMixer>& mixer, const Text& group);
  bool isPlay() const { return !reserveList_.empty() || source_->isPlaying(); }
  void Play(Ref<SoundClip> clip, bool attach, float clipVolume, float delay);  // at once, or after the others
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
