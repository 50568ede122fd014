/*
 * Lets a unit fight by itself: in each round, think() keeps or finds a target, chooses a skill if
 * none is chosen, and then walks or strikes. The target is kept by the unit, the skill in
 * chosenSkill_, which outlasts the round so that the unit can walk up to its target first. Walking
 * goes out as a command through send_, whereas the skill is started directly on the unit.
 */
#include "KelvoBattleLib/battle/server/FighterBrain.h"

#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace KelvoBattleLib {

void FighterBrain::think(float deltaTime) {
  constexpr float searchInterval = 0.1f;  // seconds
  if (!awake || unit_.IsDead()) return;
  if ((untilNextSearch_ -= deltaTime) > 0) return;
  // Time left over is dropped: with frames of 0.04 seconds, a round runs every 0.12.
  untilNextSearch_ = searchInterval;
  auto* target = unit_.mainTarget();
  if (target && !isAllowedTarget(*target)) {
    unit_.SetMainTarget(nullptr);
    // The skill was aimed at this target, so it goes too.
    chosenSkill_.reset();
    target = nullptr;
  }
  if (!target) target = findTarget();
  if (target && !chosenSkill_) chooseSkill(*target);
  if (chosenSkill_) useSkill();
}

Monster* FighterBrain::findTarget() {
  auto* enemy = unit_.world().monsterList->getNearestEnemy(unit_, sight_, {});
  if (!enemy || !isAllowedTarget(*enemy)) return nullptr;
  unit_.stopMove(unit_.getPos());
  unit_.aggro().AddAggro(unit_, *enemy, AggroType::Search);
  return unit_.mainTarget();
}

void FighterBrain::chooseSkill(Monster& target) {
  if (!unit_.isIdle({.includeMoving = false}) || !unit_.isEnemy(&target)) return;
  auto isCooledDown = [](Monster& unit, int skillType) { return unit.getCooldown(skillType).remainTime <= 0; };
  constexpr int noSkill = -1;
  if (!isCooledDown(unit_, noSkill)) return;  // all skills have to wait after the use of another one
  if ((chosenSkill_ = unit_.getAvailableActiveSkill(&target, Monster::SkillUse::Any, isCooledDown))) return;
  auto* skill = unit_.skillMgr.getDefaultSkill(unit_.ComboNum());
  if (!skill || !isCooledDown(unit_, skill->getSkillType()) || !unit_.canUseSkill() || !unit_.canSelectSkill(*skill))
    return;
  auto aim = skill->updateSkillTarget(unit_, &target);
  if (!aim.IsNone()) chosenSkill_ = {skill->getSkillType(), aim};
}

// Moves the unit within reach first.
void FighterBrain::useSkill() {
  constexpr float inside = 0.5f;  // how far inside the reach to stop, so that the target can't easily step out of it
  auto* skill = unit_.findSkill(chosenSkill_->skillType);
  if (!skill || !skill->isValidTarget(chosenSkill_->target)) return chosenSkill_.reset();
  float reach = skill->getData().maxDist;
  // A reach of 3 becomes 2.5, while one of 0.5 or less stays as it is.
  if (reach > inside) reach -= inside;
  if (reach > 0 && !unit_.isTargetInDist(unit_.getPos(), chosenSkill_->target, reach)) {
    // The unit is on its way already or can't walk now; the skill stays chosen for the next round.
    if (unit_.isMovingToTarget() || !unit_.canMove()) return;
    return send_(MoveToTargetCmd::create(unit_, chosenSkill_->target, reach));
  }
  if (!unit_.canUseSkill()) return;
  unit_.selectSkill(chosenSkill_->skillType, chosenSkill_->target, runIds_.Alloc(), {});
  chosenSkill_.reset();
}

}  // namespace KelvoBattleLib
