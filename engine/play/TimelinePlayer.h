#pragma once
#include "engine/assets/Asset.h"
#include "engine/play/AnimationClip.h"
#include "engine/play/Sound.h"
#include "engine/play/Timeline.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// Track of a timeline that plays. One source plays all its sounds.
class TimelineTrack : public Record {
 public:
  Text name;
  Live<TimelinePlayer> player;
  FIELDS(name, named("source", source_))

  bool hasSound() const;
  const Live<SoundSource>& source() const { return source_; }
  void setSource(Live<SoundSource> source);  // moves the current sounds to the new source

 private:
  friend class TimelinePlayer;
  struct Running {
    Ref<TimelineClip> clip;
    bool inside = false;
  };
  Live<SoundSource> source_;
  std::vector<Running> clips_;
  std::vector<Ref<TimelineMarker>> markers_;
};

// Plays a scripted scene: which nodes are visible at what time, how they move, and what they say.
class TimelinePlayer : public Component {
 public:
  static constexpr int frameOrder = -1000;  // runs early, so that other components see the updated scene

  Asset<Timeline> timeline;
  bool playsAtOnce = false;  // plays whenever the component is activated
  bool holdsEnd = false;     // keeps the final state until it is stopped
  bool realTime = false;     // continues while game time is stopped
  FIELDS(timeline, playsAtOnce, holdsEnd, realTime)

  void play();  // from the current time, or from the start if it has ended
  void stop();  // returns to the start
  bool isPlaying() const { return playing_; }
  float length() const { return timeline ? timeline->length : 0; }
  float time() const { return float(time_); }  // remains equal to length() after the end
  void setTime(float time);                    // takes effect in the next frame, or with evaluate()
  void evaluate();                             // updates all clips to the current time, but sends no markers

  const std::vector<Ref<TimelineTrack>>& tracks();
  Event<> onStopped;  // also raised at the end, unless `holdsEnd` is true

  void onEnable() override;
  void onDisable() override { stop(); }
  void onFrame() override;

 private:
  void build();
  bool isInside(const TimelineClip& clip) const;
  void leaveAll();
  void sendMarkers(double to);

  Ref<Timeline> built_;
  std::vector<Ref<TimelineTrack>> tracks_;
  static constexpr double justBefore = 1e-4;  // so that setTime() doesn't skip a marker at exactly that time
  double time_ = 0;
  double sentUntil_ = -justBefore;  // markers up to this time have been sent
  int stopCount_ = 0;               // incremented whenever all clips are left at once
  bool playing_ = false, started_ = false, jumped_ = false;
  StartFrame start_;
};

// Activates a node during the clip.
struct ActivationClip : TimelineClip {
  Live<Node> node;
  FIELDS(base<TimelineClip>(this), node)
  void onBuild(TimelineTrack&) override { show(false); }
  void onEnter(TimelineTrack&) override { show(true); }
  void onLeave(TimelineTrack&) override { show(false); }

 private:
  void show(bool on) {
    if (node) node->setActive(on);
  }
};

// Animates a model. An animation that is shorter than the clip repeats or holds its last frame, depending on its Wrap.
struct MotionClip : TimelineClip {
  Live<Node> node;
  Asset<AnimationClip> animation;
  FIELDS(base<TimelineClip>(this), node, animation)
  void onEnter(TimelineTrack&) override;
  void onTime(TimelineTrack&, float since) override;

 private:
  AnimatedModel model_;
};

// Plays a sound on the source of its track, which is created if there is none.
struct SoundPart : TimelineClip {
  Asset<SoundClip> sound;
  float volume = 1;
  bool loop = false;
  FIELDS(base<TimelineClip>(this), sound, volume, loop)
  void onEnter(TimelineTrack& track) override;
  void onTime(TimelineTrack& track, float) override;  // resets the volume each frame, so that other code can scale it
  void onJump(TimelineTrack& track, float since) override;
  void onLeave(TimelineTrack& track) override;
};

}  // namespace engine
