#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

// Logs the lifecycle events of its node.
class LifeCycleLogger : public Component {
 public:
  Text eventsToReceive = "onWake;onBegin;onEnable;onDisable;onDestroy";
  Text DebugText = "";  // included in each line
  FIELDS(eventsToReceive, DebugText)

  void onWake() override { tell("onWake"); }
  void onBegin() override { tell("onBegin"); }
  void onEnable() override { tell("onEnable"); }
  void onDisable() override { tell("onDisable"); }
  void onDestroy() override { tell("onDestroy"); }

 private:
  void tell(std::string_view event) const;
};

}  // namespace Kelvo
