#include "Kelvo/Classes.h"

#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/battle/scene/BattleCameraData.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/battle/scene/BattleResourcePoolHelper.h"
#include "Kelvo/battle/scene/BattleScene.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/battle/scene/BattleStageSelector.h"
#include "Kelvo/battle/scene/GroundMarks.h"
#include "Kelvo/battle/scene/PathIndicator.h"
#include "Kelvo/battle/scene/UpscaleRenderer.h"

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
      {&componentClass<PathArrow>(), "Ui/Combat/PathIndicator.template"},
      &componentClass<PathIndicator>(),
      {&componentClass<TargetCircleEnemy>(), "Effect/TargetCircle/TargetCircleEnemy.template"},
      {&componentClass<TargetCircleMainTarget>(), "Effect/TargetCircle/TargetCircleMainTarget.template"},
      {&componentClass<TargetCircleMe>(), "Effect/TargetCircle/TargetCircleMe.template"},
      {&componentClass<TargetCircleNpc>(), "Effect/TargetCircle/TargetCircleNpc.template"},
      {&componentClass<TargetCirclePlayer>(), "Effect/TargetCircle/TargetCirclePlayer.template"},
      {&componentClass<TargetCircleResource>(), "Effect/TargetCircle/TargetCircleResource.template"},
      {&componentClass<UpscaleRenderer>(), "UpscaleRenderer.template"},
  });
}

}  // namespace Kelvo
