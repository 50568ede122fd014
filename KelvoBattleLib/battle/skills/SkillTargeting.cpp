// Which unit a skill aims at, and which units it affects.

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {

using TargetType = MonsterSkillTargetType;
using RangeType = MonsterSkillRangeType;
using ApplyType = MonsterSkillApplyType;

bool Skill::isValidTarget(const Monster* monster) const { return monster && !monster->isInvalidTarget(); }

// A unit must still be in the world and be a valid target. A position counts only if the skill is
// targetable.
bool Skill::isValidTarget(const SkillTarget& target) const {
  if (target.IsNone()) return false;
  return target.hasMonster() ? isValidTarget(target.getMonster(body().world())) : targetable();
}

// --- area

Vector3 Skill::getRangePivotPos(int timingNum, const Vector3& firstTargetPos) const {
  auto& own = body().getPos();
  bool atTarget = data_->rangePivot == MonsterWarpTargetType::Target;
  // The offset is turned so that its forward axis points from the pivot to the other end. With the
  // target 10 ahead and an offset of 2 forward, the result is 2 ahead of the unit, or 8 ahead if
  // the pivot is the target, since the offset then points back to the unit.
  auto dir = atTarget ? own - firstTargetPos : firstTargetPos - own;
  float angle = MathHelper::CalcAngle2D(Vector3::forward, dir.GetNormalized());
  return (atTarget ? firstTargetPos : own) + MathHelper::RotateVector(data_->getRangePivotPos(timingNum), angle);
}

// Removes the targets above the limit, but keeps the unit itself if friends count, and the main target if enemies
// count.
static void limit(List<Ref<Monster>>& targets, int maxCount, ApplyType applyType, Monster& self,
                  const SkillTarget& firstTarget) {
  // Removes from the front, and i moves only past units that must stay. With a limit of 2 and
  // friends counting, A, self, B, C, D becomes self, D. The bound on i ends the loop when only
  // such units are left, which can be more than the limit: the unit and the main target both stay
  // with a limit of 1 if both sides count.
  for (int i = 0; targets.size() > maxCount && i < targets.size();) {
    auto& target = *targets[i];
    bool isSelf = applyType != ApplyType::Enemy && &target == &self;
    bool isFirst = applyType != ApplyType::Friend && target.getUid() == firstTarget.monsterUid;
    if (isSelf || isFirst)
      ++i;
    else
      targets.removeAt(i);
  }
}

List<Ref<Monster>> Skill::getSkillTargetMobs(Monster& self, const SkillTarget& firstTarget,
                                             const TargetSearch& search) const {
  auto& world = self.world();
  auto& data = search.otherData ? *search.otherData : *data_;
  auto targetPos = firstTarget.getPos(world);
  // The default pivot comes from the skill's own data even if otherData is set, so a search that
  // needs another one has to pass it.
  auto pivot = search.pivot ? *search.pivot : getRangePivotPos(search.timingNum, targetPos);
  float width = data.applyAreaWidth, height = data.applyAreaHeight;
  auto isValid = [this](Monster& monster) { return isValidTarget(&monster); };
  List<Ref<Monster>> found = empty;

  if (data.rangeType == RangeType::SingleTarget) {
    // The owner or the unit itself is found even without a first target, whereas an area needs
    // one. These units do not go through isValid, only through the state filter below.
    auto* target = data.targetType == TargetType::Owner  ? self.owner()
                   : data.targetType == TargetType::Self ? &self
                                                         : firstTarget.getMonster(world);
    if (target) found.add(target);
  } else if (!firstTarget.IsNone()) {
    auto dir = targetPos - self.getPos();
    // A target within 0.1 of the unit gives no direction for a box or an arc, so the unit's facing
    // is used.
    if (dir.sqrMagnitude() < 0.01f) dir = self.getDirection();
    // An apply type that is neither Enemy nor Friend sets both flags.
    bool friends = data.applyType != ApplyType::Enemy, enemies = data.applyType != ApplyType::Friend;
    auto& units = *world.monsterList;
    switch (data.rangeType) {
      case RangeType::MultiTargetInCircle:
        if (friends) units.getFriendListInRange(self, isValid, pivot, width, found);
        if (enemies) units.getEnemyListInRange(self, isValid, pivot, width, found);
        break;
      case RangeType::MultiTargetInBox:
        if (friends) units.getFriendListInBox(self, isValid, pivot, dir, width, height, found);
        if (enemies) units.getEnemyListInBox(self, isValid, pivot, dir, width, height, found);
        break;
      default:  // an arc affects one side only
        // If both sides count, the arc takes the enemies.
        units.getListInArc(enemies ? Relation::Enemy : Relation::Friend, self, isValid, pivot, dir, width, height,
                           found);
    }
  }

  // Has to run before the limit, or hidden units would use up places of the ones that can be
  // affected.
  found.removeIf([&](const Ref<Monster>& monster) {
    using enum MonsterStateType;
    return !monster || monster->checkState(Seal) || (!search.includeDisappear && monster->checkState(Disappear)) ||
           monster->checkState(CheatHide);
  });
  // A limit of the search replaces that of the data, and zero or less means no limit.
  int maxCount = search.maxTargets.value_or(data.maxNumTargets);
  if (maxCount > 0) limit(found, maxCount, data.applyType, self, firstTarget);
  return found;
}

// Widened first because the absolute value of the lowest int does not fit in an int.
int Skill::getRandom(int n) const { return body().world().getRandomByPosition().getInt(std::abs(int64_t(n))); }

// --- choosing a target

SkillTarget Skill::updateSkillTarget(Monster& self, Monster* mainTarget) const {
  // For these two target types mainTarget does not matter. A missing owner gives a target of type
  // None.
  if (data_->targetType == TargetType::Self) return SkillTarget(&self);
  if (data_->targetType == TargetType::Owner) return SkillTarget(self.owner());
  bool isEnemy = body().isEnemy(mainTarget);
  if (data_->applyType == ApplyType::Enemy && !isEnemy) return {};
  // A friendly skill falls back to the unit itself when the main target is an enemy, while a skill
  // for enemies ends up without a target if there is none.
  if (data_->applyType == ApplyType::Friend && isEnemy) return SkillTarget(&self);
  return isValidTarget(mainTarget) ? SkillTarget(mainTarget) : SkillTarget();
}

SkillTarget Skill::findSkillTarget(Monster& self, float maxDist, Vector3 dir) const {
  // With a targetPivotPos the result is a fixed point beside the unit and does not follow it
  // later. Without one, the target is the unit itself, or None for null.
  auto aimAt = [&](Monster* unit, float angle) {
    if (!unit || !data_->targetPivotPos) return SkillTarget(unit);
    return SkillTarget(unit->getPos() + MathHelper::RotateVector(Vec3::ToVector3(*data_->targetPivotPos), angle));
  };
  if (data_->targetType == TargetType::Self) return aimAt(&self, self.getRot());
  if (data_->targetType == TargetType::Owner) return aimAt(self.owner(), self.owner() ? self.owner()->getRot() : 0);
  if (!data_->oper0) return {};

  bool atEnemies = data_->applyType == ApplyType::Enemy;
  auto* main = self.mainTarget();
  // A main target on the fitting side is preferred to any search and is taken as it is, without
  // regard to maxDist or targetPivotPos.
  if (main && self.getRelation(main) == (atEnemies ? Relation::Enemy : Relation::Friend)) return SkillTarget(main);
  // A zero vector stands for the unit's facing.
  if (dir == Vector3()) dir = self.getDirection();
  auto* found = self.world().monsterList->getMonsterByDistDir(
      self, dir, [this](Monster& monster) { return isValidTarget(&monster); }, maxDist,
      atEnemies ? Relation::Enemy : Relation::Friend);
  if (found) return aimAt(found, -self.getRot());
  // Boxes and arcs stretch in a direction and can be used with nobody there, so they get a point
  // one unit away along dir, from which getSkillTargetMobs derives the direction. Other range
  // types get None, for which an area search finds nothing.
  bool needsNobody = data_->rangeType == RangeType::MultiTargetInBox || data_->rangeType == RangeType::Arc;
  return needsNobody ? SkillTarget(self.getPos() + dir.GetNormalized()) : SkillTarget();
}

bool Skill::inValidSituation(Monster& self, const SkillTarget& firstTarget) const {
  if (data_->triggerType == MonsterSkillTriggerType::OnCC && !self.states.hasBadState()) return false;
  bool heals = data_->IsHeal();
  // Skills that neither heal nor target the unit itself pass without a search.
  if (data_->targetType != TargetType::Self && !heals) return true;
  auto targets = getSkillTargetMobs(self, firstTarget, {});  // the most expensive check, so it comes last
  // A heal needs at least one affected unit below full health, so it is refused if everyone in
  // reach has a ratio of 1. A skill on the unit itself just needs somebody to affect.
  return heals ? targets.any([](auto& monster) { return monster->getCurHpRatio() < 1; }) : !targets.isEmpty();
}

bool Skill::hasEnemyInRangeNow(Monster& self, const SkillTarget& firstTarget) const {
  auto near = [&] { return MathHelper::IsNear2d(self.getPos(), firstTarget.getPos(self.world()), data_->maxDist); };
  // getSkillTargetMobs measures no distance for a single target, so it is checked here. For the
  // other types the area sets the reach. Friends count too if the skill applies to them.
  if (data_->rangeType == RangeType::SingleTarget && !near()) return false;
  return !getSkillTargetMobs(self, firstTarget, {}).isEmpty();
}

}  // namespace KelvoBattleLib
