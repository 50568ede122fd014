#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"

namespace Kelvo {

class SfxHandle;

// "Ready" and "start", before the first area of a match. Once, until it is reset.
class ReadyStart : public Component {
 public:
  float readyDuration = 2, startDuration = 1;  // seconds before and after the start
  Live<Node> ready, go;
  FIELDS(readyDuration, startDuration, ready, named("start", go))
  static void plain(Node& node);

  void Show(Ref<BattleSimulation> simul, int64_t startTick);
  void ReadyStartReset();
  void onFrame() override;

 private:
  Ref<BattleSimulation> simul_;
  int64_t startTick_ = 0;  // on the clock that all players share
  Live<SfxHandle> sfxHandle_;
  bool isFirst_ = true;
};

}  // namespace Kelvo
