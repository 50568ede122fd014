#include "Kelvo/Classes.h"

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/CombatantChatBalloonTrigger.h"
#include "Kelvo/battle/proxies/PetHud.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/ProjectileProxy.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"

namespace Kelvo {

void addBattleProxyClasses() {
  addComponentClasses({
      &componentClass<Combatant>(),
      &componentClass<CombatantChatBalloonTrigger>(),
      {&componentClass<PetHud>(), "UI/Combat/PetHud.template"},
      &componentClass<PetProxy>(),
      &componentClass<ProjectileProxy>(),
      &componentClass<TargetCircleEffect>(),
  });
}

}  // namespace Kelvo
