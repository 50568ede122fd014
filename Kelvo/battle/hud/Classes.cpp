#include "Kelvo/Classes.h"

#include "Kelvo/battle/hud/AlertAutoMovePopUp.h"
#include "Kelvo/battle/hud/ChatBalloon.h"
#include "Kelvo/battle/hud/CombatantHudPool.h"
#include "Kelvo/battle/hud/DamageCounter.h"
#include "Kelvo/battle/hud/HeroPortraitWidget.h"
#include "Kelvo/battle/hud/HPBarWidget.h"
#include "Kelvo/battle/hud/HUDText.h"
#include "Kelvo/battle/hud/HudTextEntryPool.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/hud/NpcHud.h"
#include "Kelvo/battle/hud/SeperatableComponent.h"

namespace Kelvo {

void addBattleHudClasses() {
  addComponentClasses({
      &componentClass<AlertAutoMovePopUp>(),
      &componentClass<BossTargetHud>(),
      {&componentClass<ChatBalloon>(), "UI/ChatBalloon.template"},
      {&componentClass<CombatantHud>(), CombatantHudPool::playerPath},
      {&componentClass<CombatantHud>(), CombatantHudPool::monsterPath},
      {&componentClass<CombatantHud>(), CombatantHudPool::bossPath},
      {&componentClass<DamageCounter>(), CombatantHud::dmgCounterResrcPath},
      &componentClass<HPBarWidget>(),
      &componentClass<HUDText>(),
      {&componentClass<HUDTextEntry>(), HudTextEntryPool::resrcPath},
      &componentClass<HeroPortraitWidget>(),
      &componentClass<MainTargetHud>(),
      {&componentClass<NpcHud>(), "UI/Combat/NpcHud.template"},
      &componentClass<SeperatableComponent>(),
  });
}

}  // namespace Kelvo
