#pragma once
#include "engine/play/Curve.h"
#include "engine/play/Timing.h"
#include "engine/scene/Node.h"

namespace engine {

ENUM(Wrap, Once, Loop, Clamp);  // Clamp holds the last picture
ENUM(AnimatedValue, Pos, Rot, Scale, Active);

struct AnimationEvent {
  float time = 0;
  Text name;
  int32_t number = 0;
  Text text;
  FIELDS(time, name, number, text)
};

// Animation of a model's nodes, from a file "x.anim". It finds them by their names below the model.
class AnimationClip : public Record {
 public:
  struct Track {
    Text node;  // absent: the model itself
    AnimatedValue value = AnimatedValue::Pos;
    Curve x, y, z;  // a turn in degrees; x alone for Active, which is on from a half upwards
    FIELDS(node, value, x, y, z)
  };

  Text name = "";
  float length = 1;
  Wrap wrap = Wrap::Once;
  List<Track> tracks = empty;
  List<AnimationEvent> events = empty;
  FIELDS(length, wrap, tracks, events)

  // Those events that one time had not reached yet and another has.
  template <class F>
  void eachEvent(double from, double to, F&& visit) const {
    for (auto& event : events)
      if (!reached(from, event.time) && reached(to, event.time)) visit(event);
  }
};

// A clip on the nodes of one model.
class AnimatedModel {
 public:
  AnimatedModel() = default;
  AnimatedModel(Ref<AnimationClip> clip, Node& model);
  // Brings the nodes into their places for that time, or as far towards them as the weight says.
  void pose(float time, float weight) const;

 private:
  Ref<AnimationClip> clip_;
  std::vector<Live<Node>> nodes_;  // one for each track
};

}  // namespace engine
