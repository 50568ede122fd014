#include "Kelvo/Classes.h"

#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleCameraData.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/battle/scene/BattleResourcePoolHelper.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/battle/scene/BattleStageSelector.h"
#include "Kelvo/battle/scene/PathIndicator.h"

namespace Kelvo {

void addBattleClasses() {
  addComponentClasses({
      {&componentClass<BattleCamera>(), "misc/BattleCamera.template"},
      &componentClass<BattleCameraData>(),
      &componentClass<BattleController>(),
      &componentClass<BattleResource>(),
      &componentClass<BattleResourcePoolHelper>(),
      &componentClass<BattleScene>(),
      &componentClass<BattleStage>(),
      &componentClass<BattleStageSelector>(),
      &componentClass<PathIndicator>(),
  });
}

}  // namespace Kelvo
