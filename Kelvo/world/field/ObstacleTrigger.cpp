/*
 * Finds out in each frame whether the hero is in the area behind a wall, and changes the look of
 * the wall when that changes. `UpdateBoxCollider` passes the result of `contains` to `setInside`,
 * which keeps the status and calls the enter or exit handler only on a change. Both handlers end
 * in `setNeedAlpha`.
 */
#include "Kelvo/world/field/ObstacleTrigger.h"

#include <cmath>

#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleController.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

RECORDS(ObstacleTrigger)

bool ObstacleTrigger::contains(const Vector3& centre) const {
  auto middle = pos();
  // No point of the area is farther from the middle: the circle's centre is size.z / 2 away, and
  // its radius is size.x / 2. This skips the exact test for a distant hero.
  float reach = (size.x + size.z) / 2;
  if (std::abs(centre.x - middle.x) > reach || std::abs(centre.z - middle.z) > reach) return false;
  auto ahead = node().worldRot() * Vector3::forward;
  auto back = middle - ahead * (size.z / 2);
  // The height of the middle is left out here, and that of the hero below, so neither counts.
  back.y = -ahead.y * (size.z / 2);
  auto away = Vector3{centre.x, 0, centre.z} - back;
  float depth = Vector3::Dot(away, ahead);
  return depth > 0 && depth < size.z && away.magnitude() < size.x / 2;
}

void ObstacleTrigger::UpdateBoxCollider() {
  auto battle = BattleController::instance;
  auto hero = battle && battle->worldProxy() ? battle->worldProxy()->hero() : nullptr;
  // Without a battle or a hero, the status stays as it is.
  if (hero) setInside(contains(hero->centerPos()), hero);
}

void ObstacleTrigger::setInside(bool inside, Live<Combatant> target) {
  // GoInside and GoOut last for one call, and then become Inside and None if nothing has changed.
  bool was = CurrentTriggerStatus == TriggerStatus::GoInside || CurrentTriggerStatus == TriggerStatus::Inside;
  if (inside == was) {
    CurrentTriggerStatus = inside ? TriggerStatus::Inside : TriggerStatus::None;
  } else if (inside) {
    CurrentTriggerStatus = TriggerStatus::GoInside;
    OnCustomTriggerEnter(target);
  } else {
    CurrentTriggerStatus = TriggerStatus::GoOut;
    OnCustomTriggerExit(target);
  }
}

void ObstacleTrigger::OnCustomTriggerEnter(Live<Combatant> target) {
  Logger::log("enter:" + (target ? target->getName() : Text()));
  setNeedAlpha(true);
}

void ObstacleTrigger::OnCustomTriggerExit(Live<Combatant> target) {
  Logger::log("exit: " + (target ? target->getName() : Text()));
  setNeedAlpha(false);
}

void ObstacleTrigger::setNeedAlpha(bool needAlpha) {
  if (auto wall = targetObject ? targetObject->get<MeshRenderer>() : nullptr) look.set(*wall, needAlpha);
}

bool ObstacleTrigger::GetObjectBounds(Live<Combatant> target, Bounds& bounds) {
  if (!target) return false;
  bounds = {target->centerPos(), Vector3::one * 2};
  return true;
}

float ObstacleTrigger::FindDistanceToSegment(const Vector2& pt, const Vector2& p1, const Vector2& p2,
                                             Vector2& closest) {
  auto way = p2 - p1;
  float length = way.sqrMagnitude();
  // The projection gives the share of the way from p1 to p2, limited to the segment by Lerp. For
  // (13, 4) and a segment from (0, 0) to (10, 0), it is 1.3, so the closest point is the end and
  // the distance 5. A segment without length gives p1, and avoids a division by 0.
  closest = Vector2::Lerp(p1, p2, length > 0 ? Vector2::Dot(pt - p1, way) / length : 0);
  return (pt - closest).magnitude();
}

}  // namespace Kelvo
