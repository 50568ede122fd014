#include "Kelvo/battle/hud/CombatantHud.h"

namespace Kelvo {

void CombatantHud::activate(bool) {}
void CombatantHud::Refresh() {}
void CombatantHud::SetDirty() {}
void CombatantHud::setNameAlpha(float) {}
void CombatantHud::showHitInfo(Live<ClientProxy>, const DamageInfo&) {}
void CombatantHud::showHeal(float, bool) {}
void CombatantHud::setHighlight() {}
void CombatantHud::onAddState(MonsterState&, bool) {}
void CombatantHud::onRemoveState(MonsterState&) {}
void CombatantHud::RefreshHudType() {}
HudTypeSub CombatantHud::GetHudType() const { return {}; }
void CombatantHud::SetVisible(bool) {}

}  // namespace Kelvo
