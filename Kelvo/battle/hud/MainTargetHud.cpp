#include "Kelvo/battle/hud/MainTargetHud.h"

namespace Kelvo {

void MainTargetHud::Set(Ref<Monster>, Ref<BattleSimulation>, bool) {}
void MainTargetHud::Set(Live<LobbyNpc>) {}
void MainTargetHud::TargetClear() {}
void MainTargetHud::OnClose() {}
bool MainTargetHud::isMonsterTarget() const { return false; }
Ref<Monster> MainTargetHud::target() const { return {}; }
void BossTargetHud::Set(Ref<Monster>, Ref<BattleSimulation>) {}
Ref<Monster> BossTargetHud::target() const { return {}; }

}  // namespace Kelvo
