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
  addComponentClasses({
      window<InfTowerWindow>(),
      window<InfTowerDungeonResult>(),
      window<InfTowerBattleWidget>(),
      window<WorldBossWindow>(),
      window<WorldBossResult>(),
      window<WorldBossStageListWidget>(),
      window<WorldBossBattleWidget>(),
      window<BattleStatusTimeWindow>(),
      &componentClass<BattleStatusTimeItem>(),
      &componentClass<ClearRewardItem>(),
      &componentClass<ClearRewardWidget_InfTower>(),
      &componentClass<DiceListItem>(),
      &componentClass<DiceListWidget>(),
      &componentClass<InfTowerStageBtn>(),
      &componentClass<InfTowerStageListWidget>(),
      &componentClass<TowerBtnWidget>(),
      &componentClass<WorldBossStageBtn>(),
      &componentClass<WorldBossTimeStage>(),
  });
}

}  // namespace Kelvo
