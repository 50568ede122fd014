/*
 * Registers the classes of the battle's figures, HUDs and effects in one call, so that they can be
 * created by type.
 */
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
  // These HUDs share one folder, while each addScreenAt below names the full path for a single
  // class.
  addScreens<ChaosHud, DropBoxHud, FlagHud, PetHud, SkyLightTowerHud>("ui/combat/");
  addScreenAt<ChaosGateModel>("Effect/Common_Effect/Common/fx_ChaosDungeon_potal_01");
  addScreenAt<FlagModel>(ModeObjectProxy::flagPath);
  addScreenAt<GoalAreaModel>("Effect/Common_Effect/Common/fx_siege_goal_area");
  addScreenAt<LockAreaModel>(ModeObjectProxy::lockAreaPath);
  addScreenAt<StormProxyEffect>("Effect/Common_Effect/Common/fx_pk_floor_01");
  // Registered without a path. Combatant, for one, is made by createProxy, which looks for a
  // template named after the class.
  addComponents<Combatant, CombatantChatBalloonTrigger, GhostStormEffect, MissileProxy, PetProxy, ProjectileProxy,
                ProjectileProxy_GhostStorm, TargetCircleEffect>();
}

}  // namespace Kelvo
