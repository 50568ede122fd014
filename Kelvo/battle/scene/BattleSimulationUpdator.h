#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "Kelvo/core/FrameOrder.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"

namespace Kelvo {

// Updates a battle simulation once per frame, and destroys itself when the battle is over.
class BattleSimulationUpdator : public Component {
 public:
  static constexpr auto frameOrder = FrameOrder::Simulation;
  static BattleSimulationUpdator& create(Ref<BattleSimulation> simul);
  Ref<BattleSimulation> simul;

  void onFrame() override;
};

}  // namespace Kelvo
