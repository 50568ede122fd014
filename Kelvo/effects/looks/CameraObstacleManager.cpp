/*
 * Tests each frame whether scenery hides the battle camera's target, and switches its look when
 * the answer changes. Obstacles found at the start of a battle stage stay listed until its
 * release; dynamic ones add and remove themselves as they are enabled and disabled.
 */
#include "Kelvo/effects/looks/CameraObstacleManager.h"

#include "engine/scene/Scene.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(CameraObstacle)

bool CameraObstacle::hides(const Vector3& camTarget, const Vector3& camPos, float camTanTheta) const {
  auto way = camTarget - pos();
  float reach = radius + height;
  if (way.x * way.x + way.z * way.z > reach * reach) return false;
  float side = way.z > 0 ? 1 : way.z < 0 ? -1 : 0;
  float beyondEdge = camPos.z - (pos().z + side * radius);
  // A target exactly level with the centre, where way.z is 0, also counts as visible.
  if (way.z * beyondEdge >= 0) return false;  // camera and target are on the same side
  if (beyondEdge >= 0 && beyondEdge < offset.z) return false;
  // With radius and height 3, reach is 6. A target 4 beyond the centre is hidden at a tangent of
  // 1, where the shadow is 6 long, but visible at a tangent of 2, where it is 3.
  float shadow = reach / camTanTheta;
  return way.z * way.z < shadow * shadow;
}

void CameraObstacle::setNeedAlpha(bool needAlpha) {
  if (needAlpha != inAlpha_) setAlpha(needAlpha);
}

void CameraObstacle::setAlpha(bool val) {
  inAlpha_ = val;
  if (auto renderer = node().get<Renderer>()) look.set(*renderer, val);
}

void CameraObstacle::onEnable() {
  if (dynamic && CameraObstacleManager::Instance) CameraObstacleManager::Instance->AddDynamic(*this);
}

void CameraObstacle::onDisable() {
  if (dynamic && CameraObstacleManager::Instance) CameraObstacleManager::Instance->RemoveDynamic(*this);
}

void CameraObstacleManager::OnBattleStageInit(Ptr<const FieldData>) {
  for (auto& obstacle : findAll<CameraObstacle>()) list_.add(obstacle);
}

void CameraObstacleManager::onFrame() {
  auto camera = BattleCamera::instance;
  if (!camera) return;
  for (auto* obstacles : {&list_, &dynamics_})
    for (auto& obstacle : *obstacles)
      if (obstacle)
        obstacle->setNeedAlpha(obstacle->hides(camera->targetPos(), camera->node().worldPos(), camera->tanTheta()));
}

}  // namespace Kelvo
