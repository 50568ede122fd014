#include "Kelvo/Classes.h"

#include "Kelvo/battle/hud/AlertAutoMovePopUp.h"
#include "Kelvo/battle/hud/ChatBalloon.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/hud/HeroPortraitWidget.h"
#include "Kelvo/battle/hud/HPBarWidget.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/hud/NpcHud.h"

namespace Kelvo {

void addBattleHudClasses() {
  addComponentClasses({
      &componentClass<AlertAutoMovePopUp>(),
      &componentClass<BossTargetHud>(),
      &componentClass<ChatBalloon>(),
      &componentClass<CombatantHud>(),
      &componentClass<HPBarWidget>(),
      &componentClass<HeroPortraitWidget>(),
      &componentClass<MainTargetHud>(),
      &componentClass<NpcHud>(),
  });
}

}  // namespace Kelvo
