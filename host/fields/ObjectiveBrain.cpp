/*
 * Lets a server-controlled fighter fight enemies nearby and otherwise work towards an objective
 * that a callback chooses. think() renews the objective every half second and gives fighting
 * precedence, unless the objective ignores enemies. pursue() then walks to the place, or operates
 * the target once it is close enough.
 */
#include "host/fields/ObjectiveBrain.h"

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/Cmd.h"

namespace host {

// Doesn't chase an enemy across the field.
bool ObjectiveBrain::isAllowedTarget(Monster& target) {
  constexpr float farthest = 1.5f * sight;
  return Vector3::Distance(unit_.getPos(), target.getPos()) < farthest;
}

void ObjectiveBrain::think(float deltaTime) {
  constexpr float interval = 0.5f;
  if (!awake || unit_.IsDead() || unit_.isHarvesting()) return;
  bool mustChoose = (untilNextChoice_ -= deltaTime) <= 0;
  if (mustChoose) {
    untilNextChoice_ = interval;
    objective_ = choose_(unit_);
  }
  if (!objective_ || !objective_->ignoresEnemies) {
    FighterBrain::think(deltaTime);
    if (unit_.mainTarget()) return;
  }
  // Waiting for mustChoose limits walking and operating to one attempt in each interval.
  if (objective_ && mustChoose && unit_.isIdle({.includeMoving = false})) pursue(*objective_);
}

void ObjectiveBrain::pursue(const Objective& objective) {
  if (Vector3::Distance(unit_.getPos(), objective.place) <= objective.within) {
    if (objective.targetId) operate_(unit_, objective);
    return;
  }
  bool isOnItsWay =
      unit_.isMovingToTarget() && unit_.moveToTarget().getTarget().getPos(unit_.world()) == objective.place;
  if (isOnItsWay || !unit_.canMove()) return;
  // Aims for half the allowed distance, so that the arrival check above has some margin.
  send_(MoveToTargetCmd::create(unit_, SkillTarget(objective.place), objective.within / 2));
}

}  // namespace host
