#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/core/FrameOrder.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"

namespace Kelvo {

// Takes a battle on by one frame after the other. It is gone when the battle is over.
class BattleSimulationUpdator : public Component {
 public:
  static constexpr auto frameOrder = FrameOrder::Simulation;
  static BattleSimulationUpdator& create(Ref<BattleSimulation> simul);
  Ref<BattleSimulation> simul;

  void onFrame() override;
};

}  // namespace Kelvo
