#include "Kelvo/Classes.h"

#include "Kelvo/battle/widgets/BattleGameMenuWidget.h"
#include "Kelvo/battle/widgets/BattleScoreWidget.h"
#include "Kelvo/battle/widgets/BattleStageAreaEffect.h"
#include "Kelvo/battle/widgets/BattleTimer.h"
#include "Kelvo/battle/widgets/BattleWavePopup.h"
#include "Kelvo/battle/widgets/DieHelpPopUp.h"
#include "Kelvo/battle/widgets/DungeonResult.h"
#include "Kelvo/battle/widgets/GlobalFieldUI.h"
#include "Kelvo/battle/widgets/ReadyStart.h"
#include "Kelvo/battle/widgets/SimpleDungeonUIs.h"
#include "Kelvo/battle/widgets/WaveWidget.h"

namespace Kelvo {

void addBattleWidgetClasses() {
  addComponentClasses({
      &componentClass<BattleGameMenuWidget>(),
      &componentClass<BattleMonsterInfoWidget>(),
      &componentClass<BattleScoreWidget>(),
      &componentClass<BattleStageAreaEffect>(),
      &componentClass<BattleTimer>(),
      {&componentClass<BattleWavePopup>(), "Ui/PopUps/BattleWavePopup.template"},
      {&componentClass<DailyDungeonUI>(), "UI/DungeonUI/DailyDungeonUI.template"},
      {&componentClass<DatingDungeonUI>(), "UI/DungeonUI/DatingDungeonUI.template"},
      {&componentClass<DiePopUp>(), "Ui/PopUps/DiePopUp.template"},
      {&componentClass<DieHelpPopUp>(), "Ui/PopUps/DieHelpPopUp.template"},
      window<DungeonResult>(),
      {&componentClass<GlobalFieldUI>(), "UI/DungeonUI/GlobalFieldUI.template"},
      {&componentClass<ReadyStart>(), "Ui/PopUps/ReadyStart.template"},
      &componentClass<WaveWidget>(),
  });
}

}  // namespace Kelvo
