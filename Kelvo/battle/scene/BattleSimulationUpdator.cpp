/*
 * Drives a battle simulation from the frame loop until it reports that the game is over, then ends
 * it and destroys the node that create() made for it.
 */
#include "Kelvo/battle/scene/BattleSimulationUpdator.h"

#include "Kelvo/battle/scene/BattleTime.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

BattleSimulationUpdator& BattleSimulationUpdator::create(Ref<BattleSimulation> simul) {
  auto& updator = engine::create("BattleSimulationUpdator").add<BattleSimulationUpdator>();
  updator.simul = std::move(simul);
  return updator;
}

void BattleSimulationUpdator::onFrame() {
  if (BattleTime::Paused() || !simul) return;
  simul->update(BattleTime::timeScale());
  if (!simul->isGameOver()) return;
  Logger::log("simul.isGameOver");
  simul->end();
  destroy(node());
}

}  // namespace Kelvo
