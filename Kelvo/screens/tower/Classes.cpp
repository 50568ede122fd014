/*
 * Passes the windows and components of the tower screens to the functions that add them, in one
 * call of addTowerClasses(). ClearRewardWidget isn't in the lists: it has pure virtual methods, so
 * no object of it can exist, and its subclass for the tower is listed instead.
 */
#include "Kelvo/Classes.h"

#include "Kelvo/screens/tower/BattleStatusTimeWindow.h"
#include "Kelvo/screens/tower/ClearRewardWidget.h"
#include "Kelvo/screens/tower/DiceListWidget.h"
#include "Kelvo/screens/tower/InfTowerDungeonResult.h"
#include "Kelvo/screens/tower/InfTowerWindow.h"
#include "Kelvo/screens/tower/TowerBtnWidget.h"
#include "Kelvo/screens/tower/WorldBossResult.h"
#include "Kelvo/screens/tower/WorldBossStageListWidget.h"
#include "Kelvo/screens/tower/WorldBossWindow.h"

namespace Kelvo {

void addTowerClasses() {
  addWindows<InfTowerWindow, InfTowerDungeonResult, InfTowerBattleWidget, WorldBossWindow, WorldBossResult,
             WorldBossStageListWidget, WorldBossBattleWidget, BattleStatusTimeWindow>();
  addComponents<BattleStatusTimeItem, ClearRewardItem, ClearRewardWidget_InfTower, DiceListItem, DiceListWidget,
                InfTowerStageBtn, InfTowerStageListWidget, TowerBtnWidget, WorldBossStageBtn, WorldBossTimeStage>();
}

}  // namespace Kelvo
