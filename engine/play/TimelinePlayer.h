#pragma once
#include "engine/assets/Asset.h"
#include "engine/play/AnimationClip.h"
#include "engine/play/Sound.h"
#include "engine/play/Timeline.h"
#include "TovakCoreLib/base/Event.h"

namespace engine {

// A part of a timeline that plays; its sounds come from one source.
class TimelineTrack : public Record {
 public:
  Text name;
  Live<TimelinePlayer> player;
  FIELDS(name, named("source", source_))

  bool hasSound() const;
  const Live<SoundSource>& source() const { return source_; }
  void setSource(Live<SoundSource> source);  // what sounds goes on there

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

// Plays a scene that is written down: who is to be seen when, how they move, what they say.
class TimelinePlayer : public Component {
 public:
  static constexpr int frameOrder = -1000;  // who looks at it finds everything in its place

  Asset<Timeline> timeline;
  bool playsAtOnce = false;  // whenever it is switched on
  bool holdsEnd = false;     // leaves everything as it is at the end, until it is stopped
  bool realTime = false;     // goes on while the game is halted
  FIELDS(timeline, playsAtOnce, holdsEnd, realTime)

  void play();  // from its time, or from the start when it is at the end
  void stop();  // and back to the start
  bool isPlaying() const { return playing_; }
  float length() const { return timeline ? timeline->length : 0; }
  float time() const { return float(time_); }  // still the length after it has ended
  void setTime(float time);                    // counts from the next frame, or from evaluate
  void evaluate();                             // brings everything to the time, but sends no markers

  const std::vector<Ref<TimelineTrack>>& tracks();
  Event<> onStopped;  // also after it has ended, unless it holds its end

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
  static constexpr double justBefore = 1e-4;  // a marker right at the time that was set is still to come
  double time_ = 0;
  double told_ = -justBefore;  // markers up to there have been sent
  int left_ = 0;               // how often all clips were left together
  bool playing_ = false, started_ = false, jumped_ = false;
  StartFrame start_;
};

// Shows a node for its time.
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

// Moves a model. A shorter animation begins again or holds its last picture, as it does elsewhere.
struct MotionClip : TimelineClip {
  Live<Node> node;
  Asset<AnimationClip> animation;
  FIELDS(base<TimelineClip>(this), node, animation)
  void onEnter(TimelineTrack&) override;
  void onTime(TimelineTrack&, float since) override;

 private:
  AnimatedModel model_;
};

// Plays a sound on the source of its track, which gets one when it has none.
struct SoundPart : TimelineClip {
  Asset<SoundClip> sound;
  float volume = 1;
  bool loop = false;
  FIELDS(base<TimelineClip>(this), sound, volume, loop)
  void onEnter(TimelineTrack& track) override;
  void onTime(TimelineTrack& track, float) override;  // sets the volume anew, so that others can take their share of it
  void onJump(TimelineTrack& track, float since) override;
  void onLeave(TimelineTrack& track) override;
};

}  // namespace engine
