#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class SfxHandle;

// Shows "ready" and "start" before the first area of a match, and not again until ReadyStartReset().
class ReadyStart : public Component {
 public:
  float readyDuration = 2, startDuration = 1;  // seconds before and after the start
  Live<Node> ready, go;
  FIELDS(readyDuration, startDuration, ready, named("start", go))
  void plain(Node& node);

  void Show(Ref<BattleSimulation> simul, int64_t startTick);
  void ReadyStartReset();
  void onFrame() override;

 private:
  Ref<BattleSimulation> simul_;
  int64_t startTick_ = 0;  // in game ticks, which are the same for all players
  Live<SfxHandle> sfxHandle_;
  bool isFirst_ = true;
};

}  // namespace Kelvo
