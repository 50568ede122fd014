#pragma once
#include "engine/assets/Asset.h"
#include "engine/play/AnimationClip.h"
#include "engine/play/Timing.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// A clip that a player knows by a name.
class AnimationState : public Object {
 public:
  AnimationState(Text n, Ref<AnimationClip> c);

  const Text name;
  Ref<AnimationClip> clip;  // none without art: it then lasts a second
  Wrap wrap = Wrap::Once;
  float speed = 1;

  float length() const { return clip ? clip->length : 1; }  // at speed 1
  float time() const { return float(time_); }               // of a loop since its last start
  void setTime(float time) { time_ = told_ = time; }
  float normalizedTime() const { return length() > 0 ? time() / length() : 0; }  // 0 to 1
  void setNormalizedTime(float share) { setTime(share * length()); }
  bool enabled() const { return enabled_; }  // plays, or holds its last picture

 private:
  friend class AnimationPlayer;
  double time_ = 0, told_ = -1;  // events up to there have been told
  bool enabled_ = false, nearEnd_ = false;
  StartFrame start_;
  float weight_ = 1, fade_ = 0;  // how far it has come in, and in how many seconds it does
  AnimatedModel model_;
};

// Plays the clips of the model that its node is. A state that plays once falls back to its start when it has ended.
//
// With or without art, everything lasts its time: an unknown name plays for a second.
class AnimationPlayer : public Component {
 public:
  static constexpr int frameOrder = -1000;  // who looks at a model finds it as it is in this frame

  List<Asset<AnimationClip>> clips = empty;
  Text clip;  // plays whenever the player is switched on
  FIELDS(clips, clip)

  void add(Ref<AnimationClip> clip, const Text& name);
  Ref<AnimationState> state(std::string_view name);  // none for an unknown one
  const List<Ref<AnimationState>>& states();

  // A state that plays already goes on; the others end, at once or when it has faded in, and the queue is emptied.
  void play(std::string_view name) { crossFade(name, 0); }
  void crossFade(std::string_view name, float seconds);
  void queue(std::string_view name, float fadeSeconds = 0);  // when all that plays has ended
  void stop(std::string_view name);
  void stopAll();  // also what waits in the queue
  bool isPlaying() const { return !playing_.empty(); }

  Event<AnimationEvent> onEvent;  // of the clips
  Event<Text> onNearEnd;          // the name of a state that has less than 0.1 seconds left, once for each run

  void onEnable() override;
  void onFrame() override;
  void onLateFrame() override;

 private:
  struct Waiting {
    Text name;
    float fade;
  };
  AnimationState& getOrAdd(std::string_view name);
  void end(AnimationState& state);
  void step(AnimationState& state);
  void tellEvents(AnimationState& state, double now);

  List<Ref<AnimationState>> states_ = empty;
  std::vector<Ref<AnimationState>> playing_;  // the newest last: it fades in over the others
  std::vector<Waiting> queue_;
  bool clipsAdded_ = false;
};

}  // namespace engine
