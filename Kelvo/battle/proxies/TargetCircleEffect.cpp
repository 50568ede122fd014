#include "Kelvo/battle/proxies/TargetCircleEffect.h"

namespace Kelvo {

void TargetCircleEffect::OnDead(Combatant&) {}
void TargetCircleEffect::OnDisapear(Combatant&) {}
void TargetCircleEffect::OnShow(bool) {}

}  // namespace Kelvo
