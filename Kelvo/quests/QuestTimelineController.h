#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace engine {
class TimelinePlayer;
}

namespace Kelvo {

// Plays the cut-scene of a quest that stands at somebody.
class QuestTimelineController : public Component {
 public:
  virtual void Play() = 0;             // loads it first when it must
  virtual float duration() const = 0;  // in seconds; 0 without one
  virtual Live<TimelinePlayer> timeline() const = 0;
};

}  // namespace Kelvo
