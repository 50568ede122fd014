#pragma once
#include "engine/play/Curve.h"
#include "engine/play/Timing.h"
#include "engine/scene/Node.h"

namespace engine {

ENUM(Wrap, Once, Loop, Clamp);  // Clamp holds the last frame
ENUM(AnimatedValue, Pos, Rot, Scale, Active);

struct AnimationEvent {
  float time = 0;
  Text name;
  int32_t number = 0;
  Text text;
  FIELDS(time, name, number, text)
};

// Animation of the nodes of a model, loaded from a file "x.anim". The nodes are found by their names within the model.
class AnimationClip : public Record {
 public:
  struct Track {
    Text node;  // name of the node; empty for the model itself
    AnimatedValue value = AnimatedValue::Pos;
    Curve x, y, z;  // angles in degrees for Rot; Active only uses x, and is true from 0.5
    FIELDS(node, value, x, y, z)
  };

  Text name = "";
  float length = 1;
  Wrap wrap = Wrap::Once;
  List<Track> tracks = empty;
  List<AnimationEvent> events = empty;
  FIELDS(length, wrap, tracks, events)

  // Visits the events after `from`, up to and including `to`.
  template <class F>
  void eachEvent(double from, double to, F&& visit) const {
    for (auto& event : events)
      if (!reached(from, event.time) && reached(to, event.time)) visit(event);
  }
};

// Applies a clip to the nodes of one model.
class AnimatedModel {
 public:
  AnimatedModel() = default;
  AnimatedModel(Ref<AnimationClip> clip, Node& model);
  // Poses the nodes as at that time of the clip. A weight below 1 blends this with their current pose.
  void pose(float time, float weight) const;

 private:
  Ref<AnimationClip> clip_;
  std::vector<Live<Node>> nodes_;  // one for each track
};

}  // namespace engine
