/*
 * Registers the classes of the battle scene, so that they are known before a scene uses them. The
 * camera, the marks and the renderer are registered with a path, the remaining components without
 * one.
 */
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
  addScreens<BattleCamera>("misc/");
  addScreens<TargetCircleEnemy, TargetCircleMainTarget, TargetCircleMe, TargetCircleNpc, TargetCirclePlayer,
             TargetCircleResource>("effect/targetcircle/");
  addScreens<UpscaleRenderer>("");
  // PathIndicator::create() loads its arrow from this path with ".template" added, so the two must
  // change together.
  addScreenAt<PathArrow>("Ui/Combat/PathIndicator");
  addComponents<BattleCameraData, BattleController, BattleResource, BattleResourcePoolHelper, BattleScene, BattleStage,
                BattleStageSelector, PathIndicator>();
}

}  // namespace Kelvo
