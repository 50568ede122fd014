#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Logs what happens to its node.
class LifeCycleLogger : public Component {
 public:
  Text eventsToReceive = "Awake;Start;OnEnable;OnDisable;OnDestroy";
  Text DebugText = "";  // stands in each line
  FIELDS(eventsToReceive, DebugText)

  void onWake() override { tell("Awake"); }
  void onBegin() override { tell("Start"); }
  void onEnable() override { tell("OnEnable"); }
  void onDisable() override { tell("OnDisable"); }
  void onDestroy() override { tell("OnDestroy"); }

 private:
  void tell(std::string_view event) const;
};

}  // namespace Kelvo
