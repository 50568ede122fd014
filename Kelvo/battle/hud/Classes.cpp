#include "Kelvo/Classes.h"

#include "Kelvo/battle/hud/AlertAutoMovePopUp.h"
#include "Kelvo/battle/hud/ChatBalloon.h"
#include "Kelvo/battle/hud/CombatantHudPool.h"
#include "Kelvo/battle/hud/CombatantStateHudWidget.h"
#include "Kelvo/battle/hud/DamageCounter.h"
#include "Kelvo/battle/hud/ExpGainWidget.h"
#include "Kelvo/battle/hud/FatigueSlider.h"
#include "Kelvo/battle/hud/HPBarWidget.h"
#include "Kelvo/battle/hud/HUDText.h"
#include "Kelvo/battle/hud/HudTextEntryPool.h"
#include "Kelvo/battle/hud/MainTargetHud.h"
#include "Kelvo/battle/hud/NpcHud.h"
#include "Kelvo/battle/hud/PickedPlayerHUD.h"
#include "Kelvo/battle/hud/SeperatableComponent.h"
#include "Kelvo/battle/hud/ShadedLabel.h"
#include "Kelvo/battle/hud/TargetSelectWidget.h"

namespace Kelvo {

void addBattleHudClasses() {
  addComponentClasses({
      {&componentClass<AlertAutoMovePopUp>(), "ui/popups/AlertAutoMovePopUp.template"},
      {&componentClass<BossTargetHud>(), "ui/BossTargetHud.template"},
      {&componentClass<ChatBalloon>(), "UI/ChatBalloon.template"},
      {&componentClass<CombatantHud>(), CombatantHudPool::playerPath},
      {&componentClass<CombatantHud>(), CombatantHudPool::monsterPath},
      {&componentClass<CombatantHud>(), CombatantHudPool::bossPath},
      &componentClass<CombatantStateDetail>(),
      &componentClass<CombatantStateHud>(),
      &componentClass<CombatantStateHudWidget>(),
      {&componentClass<DamageCounter>(), CombatantHud::dmgCounterResrcPath},
      &componentClass<ExpGainWidget>(),
      {&componentClass<FatigueSlider>(), "ui/FatigueSlider.template"},
      &componentClass<HPBarWidget>(),
      &componentClass<HUDText>(),
      {&componentClass<HUDTextEntry>(), HudTextEntryPool::resrcPath},
      {&componentClass<MainTargetHud>(), "ui/MainTargetHud.template"},
      {&componentClass<NpcHud>(), "UI/Combat/NpcHud.template"},
      &componentClass<PickedPlayerHUD>(),
      &componentClass<PickedPlayerTag>(),
      &componentClass<SeperatableComponent>(),
      &componentClass<ShadedLabel>(),
      &componentClass<TargetSelectListItem>(),
      &componentClass<TargetSelectOptionTabMenu>(),
      window<TargetSelectOptionWindow>(),
      {&componentClass<TargetSelectWidget>(), "ui/TargetSelectWidget.template"},
  });
}

}  // namespace Kelvo
