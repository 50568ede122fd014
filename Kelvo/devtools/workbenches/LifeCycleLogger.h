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

  void onWake() override { log("onWake"); }
  void onBegin() override { log("onBegin"); }
  void onEnable() override { log("onEnable"); }
  void onDisable() override { log("onDisable"); }
  void onDestroy() override { log("onDestroy"); }

 private:
  void log(std::string_view event) const;
};

}  // namespace Kelvo
