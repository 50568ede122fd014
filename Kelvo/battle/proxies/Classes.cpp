#include "Kelvo/Classes.h"

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/ProjectileProxy.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"

namespace Kelvo {

void addBattleProxyClasses() {
  addComponentClasses({
      &componentClass<Combatant>(),
      &componentClass<PetProxy>(),
      &componentClass<ProjectileProxy>(),
      &componentClass<TargetCircleEffect>(),
  });
}

}  // namespace Kelvo
