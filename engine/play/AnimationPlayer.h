#pragma once
#include "engine/assets/Asset.h"
#include "engine/play/AnimationClip.h"
#include "engine/play/Timing.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// A named clip of an AnimationPlayer, with its playback settings.
class AnimationState : public Object {
 public:
  AnimationState(Text n, Ref<AnimationClip> c);

  const Text name;
  Ref<AnimationClip> clip;  // null if there is no animation file; the state then lasts one second
  Wrap wrap = Wrap::Once;
  float speed = 1;

  float length() const { return clip ? clip->length : 1; }  // in seconds at speed 1
  float time() const { return float(time_); }               // in seconds; restarts with each loop
  void setTime(float time) { time_ = raisedUntil_ = time; }
  float normalizedTime() const { return length() > 0 ? time() / length() : 0; }  // 0 to 1
  void setNormalizedTime(float share) { setTime(share * length()); }
  bool enabled() const { return enabled_; }  // is playing, or holds its last frame

 private:
  friend class AnimationPlayer;
  double time_ = 0, raisedUntil_ = -1;  // events up to raisedUntil_ have been raised
  bool enabled_ = false, nearEnd_ = false;
  StartFrame start_;
  float weight_ = 1, fade_ = 0;  // blend weight, and the duration of the fade-in in seconds
  AnimatedModel model_;
};

// Plays animation clips on the model of its node. A state that plays once returns to its start when it has ended.
//
// The timing doesn't depend on the art: a state with an unknown name lasts one second.
class AnimationPlayer : public Component {
 public:
  static constexpr int frameOrder = -1000;  // runs early, so that other components see the states of this frame

  List<Asset<AnimationClip>> clips = empty;
  Text clip;  // played whenever the component is activated
  FIELDS(clips, clip)

  void add(Ref<AnimationClip> clip, const Text& name);
  Ref<AnimationState> state(std::string_view name);  // null if the name is unknown
  const List<Ref<AnimationState>>& states();

  // Start a state and clear the queue. Other states end immediately, or once the new one has faded in. A state that is
  // already playing continues.
  void play(std::string_view name) { crossFade(name, 0); }
  void crossFade(std::string_view name, float seconds);
  void queue(std::string_view name, float fadeSeconds = 0);  // plays when all current states have ended
  void stop(std::string_view name);
  void stopAll();  // also clears the queue
  bool isPlaying() const { return !playing_.empty(); }

  Event<AnimationEvent> onEvent;  // events of the clips
  Event<Text> onNearEnd;          // raised once per run, with the name of a state that has less than 0.1 seconds left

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
  void raiseEvents(AnimationState& state, double now);

  List<Ref<AnimationState>> states_ = empty;
  std::vector<Ref<AnimationState>> playing_;  // newest last, which fades in over the others
  std::vector<Waiting> queue_;
  bool clipsAdded_ = false;
};

}  // namespace engine
