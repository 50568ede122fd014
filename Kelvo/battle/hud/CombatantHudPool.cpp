#include "Kelvo/battle/hud/CombatantHudPool.h"

namespace Kelvo {

Live<CombatantHud> CombatantHudPool::Get(CombatantHud::HudType) { return {}; }
void CombatantHudPool::Release(CombatantHud&) {}
void CombatantHudPool::Reserve() {}
Routine CombatantHudPool::Init() { co_return; }

}  // namespace Kelvo
