#include "Kelvo/Classes.h"
#include "Kelvo/screens/dungeons/BattleMenu.h"
#include "Kelvo/screens/dungeons/Countdown.h"
#include "Kelvo/screens/dungeons/DungeonDifficulties.h"
#include "Kelvo/screens/dungeons/ExpDungeonWindow.h"
#include "Kelvo/screens/dungeons/GlobalFieldWindow.h"
#include "Kelvo/screens/dungeons/NormalDungeonResult.h"
#include "Kelvo/screens/dungeons/NormalDungeonWindow.h"
#include "Kelvo/screens/dungeons/ResourceDungeonWindow.h"
#include "Kelvo/screens/dungeons/RewardPreviewPanel.h"

namespace Kelvo {

void addDungeonClasses() {
  addComponentClasses({
      window<NormalDungeonWindow>(),
      window<ResourceDungeonWindow>(),
      window<ExpDungeonWindow>(),
      window<GlobalFieldWindow>(),
      window<NormalDungeonResult>(),
      &componentClass<BattleMenu>(),
      &componentClass<Countdown>(),
      &componentClass<DungeonDifficultyBtn>(),
      &componentClass<BossDungeonLevel>(),
      &componentClass<NormalDungeonStage>(),
      &componentClass<ResourceDungeonStage>(),
      &componentClass<ExpDungeonStage>(),
      &componentClass<RewardPreviewPanel>(),
      &componentClass<RewardCategoryCell>(),
  });
}

}  // namespace Kelvo
