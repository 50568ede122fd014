/*
 * Registers the classes of the battle hud by kind: a window, screens under a common folder,
 * screens at paths which other classes hold as constants, and components without a path.
 */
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
  addWindows<TargetSelectOptionWindow>();
  addScreens<AlertAutoMovePopUp>("ui/popups/");
  addScreens<BossTargetHud, ChatBalloon, FatigueSlider, MainTargetHud, TargetSelectWidget>("ui/");
  addScreens<NpcHud>("ui/combat/");
  // One class serves three paths, so players, monsters and bosses can have different plates with
  // the same behaviour.
  addScreenAt<CombatantHud>(CombatantHudPool::playerPath, CombatantHudPool::monsterPath, CombatantHudPool::bossPath);
  // CombatantHud::init() loads the counter by this same constant, so a change of the path reaches
  // both places.
  addScreenAt<DamageCounter>(CombatantHud::dmgCounterResrcPath);
  addScreenAt<HUDTextEntry>(HudTextEntryPool::resrcPath);
  addComponents<CombatantStateDetail, CombatantStateHud, CombatantStateHudWidget, ExpGainWidget, HPBarWidget, HUDText,
                PickedPlayerHUD, PickedPlayerTag, SeperatableComponent, ShadedLabel, TargetSelectListItem,
                TargetSelectOptionTabMenu>();
}

}  // namespace Kelvo
