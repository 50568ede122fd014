// Projectiles of a unit, from creation to removal.

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/skills/SkillManager.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {

using MathHelper::RotateVector;

// Compares addresses and reads nothing from the projectile itself. A projectile counts as alive
// while it is in projectiles_, so one that is cancelled stops being alive even if something still
// holds a reference to it.
bool SkillManager::isProjectileAlive(const Projectile& projectile) const {
  return projectiles_.any([&](auto& one) { return one == &projectile; });
}

// The three values need not be unique: a multi shot creates one projectile per angle with the same
// values, and a single match is returned. The pointer does not own the projectile, and it is null
// if nothing matches.
Projectile* SkillManager::findProjectile(int skillType, int skillRunId, int timingIdx) const {
  return projectiles_
      .getIf([&](auto& one) {
        return one->skill().getSkillType() == skillType && one->skillRunId() == skillRunId &&
               one->timingNum() == timingIdx;
      })
      .get();
}

// Prefers the skill's own copy of the row, which has the values of the skill's level, unless the skill names another
// projectile.
Ptr<const ProjectileData> SkillManager::rowOf(const SkillProjectileFireData& fire) {
  auto& own = fire.projectileData;
  return own && own->name == fire.projectileName ? Ptr<const ProjectileData>(own.get())
                                                 : Data::row<ProjectileTable>(fire.projectileName);
}

Ref<Projectile> SkillManager::doCreateProjectile(Skill& skill, const SkillTarget& target, int skillRunId, int timingNum,
                                                 float fireAngle) {
  auto& fire = *skill.getData().projectile;
  auto row = rowOf(fire);
  // Creation can fail with null, which the caller has to expect. The event comes after init, so
  // listeners see the target, run ID and timing, but before the projectile joins projectiles_, so
  // isProjectileAlive is still false for it at that moment.
  auto projectile = ProjectileTable::create(*row, body_, skill, fire);
  if (!projectile) {
    Logger::error("failed to create projectile " + row->name.str());
    return nullptr;
  }
  projectile->init(target, skillRunId, timingNum, fireAngle);
  body_.events().onProjectileCreated(*projectile);
  return projectiles_.add(projectile);
}

List<Ref<Projectile>> SkillManager::createProjectile(Skill& skill, const SkillProjectileFireData& fire,
                                                     const SkillTarget& target, int skillRunId, int timingNum) {
  List<Ref<Projectile>> created = empty;
  // A projectile name without a row gives an empty list here, whereas createProjectiles throws.
  if (!rowOf(fire)) return created;
  // Leaves out projectiles that could not be created, so the result can be shorter than the number
  // of shots.
  auto shoot = [&](const SkillTarget& at, float angle) {
    if (auto made = doCreateProjectile(skill, at, skillRunId, timingNum, angle)) created.add(made);
  };
  auto& data = skill.getData();
  auto pos = body_.getPos();
  if (!data.rangePivotPosList.isEmpty()) {
    // Offsets are relative to the unit and turn with it. They take precedence over the angles, and
    // the given target plays no part.
    for (auto& offset : data.rangePivotPosList)
      shoot(SkillTarget(pos + RotateVector(Vec3::ToVector3(offset), body_.getRot())), 0);
  } else if (!fire.angles.isEmpty()) {
    auto dir = target.getPos(body_.world()) - pos;
    // A target within about 0.3 of the unit (0.1 is the squared distance) gives no usable
    // direction to normalize, so the unit's facing replaces it.
    if (dir.sqrMagnitude() < 0.1f) dir = body_.getDirection();
    dir = dir.GetNormalized();
    if (fire.fireToMulti) {
      // Fires one projectile per angle at once, so angles of -30, 0 and 30 give three. A
      // fireOffset keeps its length, which sets how far away the aimed point is; dir has length 1.
      auto base = fire.fireOffset ? RotateVector(Vec3::ToVector3(*fire.fireOffset), body_.getRot()) : dir;
      for (float angle : fire.angles) shoot(SkillTarget(pos + RotateVector(base, angle)), angle);
    } else if (int i = timingNum % std::max(fire.timings.size(), 1); fire.angles.has(i)) {
      // Here each timing fires one projectile with its own angle. With three timings, timing 4
      // gives i = 4 % 3 = 1 and so the second angle. The max with 1 avoids a division by zero if
      // there are no timings.
      shoot(SkillTarget(pos + RotateVector(dir, fire.angles[i])), fire.angles[i]);
    } else {
      Logger::error(format("{0} has no angle for its timing {1}", data.GetId(), timingNum));
    }
  } else if (data.IsTargetable() && fire.fireToMulti) {
    constexpr float spread = 40;  // degrees to each side
    // Each affected unit gets its own projectile, with a random angle from -40 up to 40 degrees: a
    // draw of 0.75 gives (0.75 * 2 - 1) * 40 = 20.
    for (auto& monster : skill.getSkillTargetMobs(body_, target, {.timingNum = timingNum}))
      shoot(SkillTarget(monster.get()), float((MersenneTwister::instance().NextDouble() * 2 - 1) * spread));
  } else {
    shoot(target, 0);
  }
  return created;
}

void SkillManager::fireProjectile(int skillRunId, int timingNum) {
  projectiles_.forEach([&](const Ref<Projectile>& projectile) {
    // Several projectiles can match, as one timing may have created a whole group, so the loop
    // goes through all of them.
    if (projectile->skillRunId() != skillRunId || projectile->timingNum() != timingNum) return;
    projectile->Fire();
    body_.events().onProjectileFired(*projectile);
  });
}

// Creates projectiles from the complete states that the server sends.
void SkillManager::createProjectiles(int skillType, int timingNum, const List<Bytes>& states) {
  Ref<Skill> skill(findSkill(skillType));
  auto* fire = skill ? skill->getData().projectile.get() : nullptr;
  // An unknown skill, or one without projectile data, is ignored, but a projectile name without a
  // row throws below.
  if (!fire) return;
  auto row = rowOf(*fire);
  if (!row) throw Error("unknown projectile " + fire->projectileName.str());
  for (auto& state : states) {
    auto projectile = ProjectileTable::create(*row, body_, *skill, *fire);
    // Unlike a state that cannot be read, this ends the whole batch. Projectiles added before it
    // stay, and the timing is not marked as created.
    if (!projectile) return Logger::error("failed to create projectile " + row->name.str());
    if (!projectile->Read(state)) continue;  // a partly read projectile would throw in each frame
    body_.events().onProjectileCreated(*projectile);
    projectiles_.add(projectile);
  }
  skill->setProjectileCreated(timingNum);
}

void SkillManager::executeProjectileByServer(int skillType, int timingIdx, int skillRunId) {
  if (auto* projectile = findProjectile(skillType, skillRunId, timingIdx)) projectile->executedByServer();
}

// --- removal

template <class Test>
void SkillManager::cancelProjectiles(Test test) {
  // Works in two passes: the matches leave projectiles_ first, and listeners hear of them
  // afterwards. A listener can therefore create or cancel projectiles without changing the list
  // during its iteration, and it already sees the cancelled ones as not alive.
  List<Ref<Projectile>> cancelled = empty;
  projectiles_.removeIf([&](const Ref<Projectile>& projectile) {
    if (!test(*projectile)) return false;
    cancelled.add(projectile);
    return true;
  });
  keepUntilUpdate(cancelled);
  for (auto& projectile : cancelled) body_.events().onProjectileDestroyed(*projectile, false);
}

void SkillManager::Stop(int skillType, int skillRunId) {
  Ref<Skill> skill(findSkill(skillType));
  // The skill may already be in a newer run, which must go on, so the run ID is compared first.
  // Projectiles can outlast their run, so they are cancelled below whether or not the skill was
  // still active.
  if (skill && skill->isActivated() && skill->SkillRunId() == skillRunId) skill->deactivate(true);
  cancelProjectiles([&](const Projectile& projectile) {
    return projectile.skill().getSkillType() == skillType && projectile.skillRunId() == skillRunId;
  });
}

void SkillManager::destroyProjectilesUnfired(Skill& skill, int skillRunId) {
  // Projectiles of the run that have been fired stay in flight.
  cancelProjectiles([&](const Projectile& projectile) {
    return projectile.skill().getSkillType() == skill.getSkillType() && projectile.skillRunId() == skillRunId &&
           !projectile.fired();
  });
}

void SkillManager::DestroyAllProjectiles() {
  cancelProjectiles([](const Projectile&) { return true; });
}

}  // namespace KelvoBattleLib
