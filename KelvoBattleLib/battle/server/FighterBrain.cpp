#include "KelvoBattleLib/battle/server/FighterBrain.h"

#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/path/NavPath.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"

namespace KelvoBattleLib {

void FighterBrain::think(float deltaTime) {
  constexpr float lookEvery = 0.1f;  // seconds
  if (!awake || unit_.IsDead()) return;
  if ((untilNextLook_ -= deltaTime) > 0) return;
  untilNextLook_ = lookEvery;
  auto* target = unit_.mainTarget();
  if (target && !mayFight(*target)) {
    unit_.SetMainTarget(nullptr);
    chosen_.reset();
    target = nullptr;
  }
  if (!target) target = findTarget();
  if (target && !chosen_) chooseSkill(*target);
  if (chosen_) useSkill();
}

Monster* FighterBrain::findTarget() {
  auto* enemy = unit_.world().monsterList->getNearestEnemy(unit_, sight_, {});
  if (!enemy || !mayFight(*enemy)) return nullptr;
  unit_.stopMove(unit_.getPos());
  unit_.aggro().AddAggro(unit_, *enemy, AggroType::Search);
  return unit_.mainTarget();
}

void FighterBrain::chooseSkill(Monster& target) {
  if (!unit_.isIdle({.includeMoving = false}) || !unit_.isEnemy(&target)) return;
  auto isRested = [](Monster& unit, int skillType) { return unit.getWaiting(skillType).remainTime <= 0; };
  if ((chosen_ = unit_.getAvailableActiveSkill(&target, Monster::SkillUse::Any, isRested))) return;
  auto* skill = unit_.skillMgr.getDefaultSkill(unit_.ComboNum());
  if (!skill || !isRested(unit_, skill->getSkillType()) || !unit_.canUseSkill() || !unit_.canSelectSkill(*skill))
    return;
  auto aim = skill->updateSkillTarget(unit_, &target);
  if (!aim.IsNone()) chosen_ = {skill->getSkillType(), aim};
}

// Moves the unit within reach first.
void FighterBrain::useSkill() {
  constexpr float inside = 0.5f;  // how far inside the reach to stop, so that the target can't easily step out of it
  auto* skill = unit_.findSkill(chosen_->skillType);
  if (!skill || !skill->isValidTarget(chosen_->target)) return chosen_.reset();
  float reach = skill->getData().maxDist;
  if (reach > inside) reach -= inside;
  if (reach > 0 && !unit_.isTargetInDist(unit_.getPos(), chosen_->target, reach)) {
    if (unit_.isMovingToTarget() || !unit_.canMove()) return;
    auto go = make<MoveToTargetCmd>();
    go->remainTick = 0;
    go->monsterUid = unit_.getUid();
    go->target = chosen_->target;
    go->dist = reach;
    go->path = NavPath::buildPath(unit_.world(), unit_.getPos(), chosen_->target.getPos(unit_.world()));
    return send_(go);
  }
  if (!unit_.canUseSkill()) return;
  unit_.selectSkill(chosen_->skillType, chosen_->target, runIds_.Alloc(), {});
  chosen_.reset();
}

}  // namespace KelvoBattleLib
