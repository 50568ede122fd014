#include "Kelvo/Classes.h"

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/CombatantChatBalloonTrigger.h"
#include "Kelvo/battle/proxies/MissileProxy.h"
#include "Kelvo/battle/proxies/ModeObjectHuds.h"
#include "Kelvo/battle/proxies/ModeObjectModels.h"
#include "Kelvo/battle/proxies/PetHud.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/ProjectileProxy.h"
#include "Kelvo/battle/proxies/ProjectileProxy_GhostStorm.h"
#include "Kelvo/battle/proxies/TargetCircleEffect.h"

namespace Kelvo {

void addBattleProxyClasses() {
  addComponentClasses({
      {&componentClass<ChaosGateModel>(), "Effect/Common_Effect/Common/fx_ChaosDungeon_potal_01.template"},
      {&componentClass<ChaosHud>(), "UI/Combat/ChaosHud.template"},
      &componentClass<Combatant>(),
      &componentClass<CombatantChatBalloonTrigger>(),
      {&componentClass<DropBoxHud>(), "UI/Combat/DropBoxHud.template"},
      {&componentClass<FlagHud>(), "UI/Combat/FlagHud.template"},
      {&componentClass<FlagModel>(), ModeObjectProxy::flagPath},
      &componentClass<GhostStormEffect>(),
      {&componentClass<GoalAreaModel>(), "Effect/Common_Effect/Common/fx_siege_goal_area.template"},
      {&componentClass<LockAreaModel>(), ModeObjectProxy::lockAreaPath},
      &componentClass<MissileProxy>(),
      {&componentClass<PetHud>(), "UI/Combat/PetHud.template"},
      &componentClass<PetProxy>(),
      &componentClass<ProjectileProxy>(),
      &componentClass<ProjectileProxy_GhostStorm>(),
      {&componentClass<SkyLightTowerHud>(), "UI/Combat/SkyLightTowerHud.template"},
      {&componentClass<StormProxyEffect>(), "Effect/Common_Effect/Common/fx_pk_floor_01.template"},
      &componentClass<TargetCircleEffect>(),
  });
}

}  // namespace Kelvo
