#include "Kelvo/battle/scene/BattleStageSelector.h"

namespace Kelvo {

void BattleStageSelector::StaticInit() {}
void BattleStageSelector::init() {}
Live<BattleStage> BattleStageSelector::GetBattleStage() { return {}; }
void BattleStageSelector::SetMainCamera(BattleStage&) {}
void BattleStageSelector::onBegin() {}

}  // namespace Kelvo
