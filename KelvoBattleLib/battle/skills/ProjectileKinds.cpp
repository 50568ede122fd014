/*
 * Moves each kind of projectile and decides whom it hits, when, and when it is over.
 * ProjectileTable::create() picks the subclass by the kind of the row; its overrides then shape
 * the ends of the path, the firing and each frame. Hits go through Flying::hit() to
 * Skill::onProjectileHit(), so the effect of a hit is left to the skill. Subclasses share the
 * flight and the flag done; those that go on after the end of the path, or hit several times, keep
 * their own clocks and counters and override isDone(). Extra values follow those of Projectile in
 * sync().
 */
#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/random/MersenneTwister.h"
#include "TovakCoreLib/time/GameTime.h"

namespace KelvoBattleLib {

namespace {

using Monsters = List<Ref<Monster>>;

// Hits its target on arrival.
class Flying : public Projectile {
 public:
  using Projectile::Projectile;

 protected:
  void doAdvance(float deltaTime) override {
    if (move(deltaTime)) hit(flight.target);
  }

  void hit(const SkillTarget& target) {
    if (auto* shooter = getShooter()) skill().onProjectileHit(*shooter, target, *this);
  }
  // Looks up the shooter for each target, since a hit may remove it.
  void hit(const Monsters& monsters) {
    for (auto& monster : monsters)
      if (auto* shooter = getShooter()) skill().onProjectileHit(*shooter, *monster, *this);
  }
  // Finds the units that the skill accepts: enemies of the shooter by default, its friends for
  // another type. Without a shooter there are no sides to compare, so the list stays empty and
  // nobody is hit.
  Monsters around(const Vector3& pos, float range, MonsterSkillApplyType type = MonsterSkillApplyType::Enemy) const {
    Monsters found = empty;
    auto* shooter = getShooter();
    if (!shooter) return found;
    auto isValid = [&](Monster& monster) { return skill().isValidTarget(&monster); };
    auto& units = *world().monsterList;
    if (type == MonsterSkillApplyType::Enemy)
      units.getEnemyListInRange(*shooter, isValid, pos, range, found);
    else
      units.getFriendListInRange(*shooter, isValid, pos, range, found);
    return found;
  }
  // Horizontal direction from the shooter to the target.
  Vector3 shootingDir(const Vector3& from, const Vector3& to) const {
    Vector3 dir{to.x - from.x, 0, to.z - from.z};
    // Ends closer than about 0.32, the root of 0.1, give no usable direction, so the shooter's own
    // is taken. Only then does this need the shooter, and shooter() throws if it has left.
    return (dir.sqrMagnitude() < 0.1f ? shooter().getDirection() : dir).GetNormalized();
  }
  // Counts from the firing, not from the arrival.
  bool hasLasted(float seconds) const { return elapsedTicks() >= GameTime::secToTicks(seconds); }
};

// Like Flying, but a server can end it.
class Normal final : public Flying {
 public:
  using Flying::Flying;
  void executedByServer() override { done = true; }
};

class Lightning final : public Flying {
 public:
  using Flying::Flying;

 protected:
  void doFire() override {
    // A duration of 0 or less keeps the one already in flight. With 1 second, a target 5 units
    // away at speed 10 is hit after 1 second instead of 0.5.
    if (float duration = data().ext_Lightning->duration; duration > 0) flight.duration = duration;
    world().events.onProjectileEvent(*this, "spawnlightning", SkillTarget(getTargetPosition()));
  }
};

class Laser final : public Flying {
 public:
  using Flying::Flying;

 protected:
  void doAdvance(float deltaTime) override {
    flight.duration = data().ext_Laser->duration;  // overrides the value sent by a server
    auto dir = flight.dir;                         // keeps its initial direction
    bool arrived = move(deltaTime);
    flight.dir = dir;
    if (arrived) hit(flight.target);
  }
};

// Flies from the target back to the shooter.
class BloodSucking final : public Flying {
 public:
  using Flying::Flying;

 protected:
  // Only the ends of the path are swapped. The flight.target stays the unit that was aimed at, so
  // the hit goes there and not to the shooter.
  Ref<RelativePos> initStart() override { return Flying::initTarget(); }
  Ref<RelativePos> initTarget() override { return Flying::initStart(); }
  void doAdvance(float deltaTime) override {
    if (elapsedTicks() == 0) hit(flight.target);
    move(deltaTime);
  }
};

class CurvedMissile final : public Flying {
 public:
  using Flying::Flying;

 protected:
  void doFire() override {
    auto& ext = *data().ext_CurvedMissile;
    // Returns a number from -range to range: a draw of 0.75 with a range of 4 gives (1.5 - 1) * 4
    // = 2.
    auto between = [](float range) { return float(MersenneTwister::instance().NextDouble(true) * 2 - 1) * range; };
    flight.speed += between(ext.speedRandomRange);
    flight.angle += between(ext.angleRandomRange);
    float way = (getTargetPosition() - getStartPosition()).magnitude();
    // Has to follow the changed speed: 5 units at 12.5 take 0.4 seconds, at 10 they take 0.5. A
    // speed of 0 or less gives 0 instead of a division by it.
    flight.duration = flight.speed > 0 ? way / flight.speed : 0;
  }
};

// Neither moves nor hits. Only its duration ends it; done and the path have no say.
class GhostStorm final : public Flying {
 public:
  using Flying::Flying;
  bool isDone() const override { return hasLasted(data().ext_GhostStorm->duration); }

 protected:
  void doAdvance(float) override {}
};

// Hits all units around it at regular intervals, even after it has reached the end of its path.
class DotArea final : public Flying {
 public:
  using Flying::Flying;
  bool isDone() const override { return hasLasted(data().ext_Dot->duration); }
  void sync(ISynchronizer& s) override {
    Projectile::sync(s);
    // Without this count, a restored copy would take the intervals that are over for a new one and
    // hit again.
    s("dmgCount", dmgCount_);
  }

 protected:
  void doAdvance(float deltaTime) override {
    move(deltaTime);
    auto& ext = *data().ext_Dot;
    auto interval = GameTime::secToTicks(ext.interval);
    if (interval <= 0) {
      if (!std::exchange(errorLogged_, true)) Logger::error(data().name.str() + " has no interval, so it never hits");
      return;
    }
    // Whole intervals since the firing. With an interval of 1 second and frames of 0.1 it turns
    // from 0 to 1 in the tenth frame, so there is no hit at the start.
    int count = toInt(elapsedTicks() / interval);
    // A long frame that jumps from 1 to 3 still brings one hit.
    if (std::exchange(dmgCount_, count) == count) return;
    // A range in the row is searched on the side that the skill applies to, so it can reach
    // friends. Otherwise the skill searches its own area around the projectile.
    if (ext.range > 0) return hit(around(getPos(), ext.range, skill().getData().applyType));
    hit(skill().getSkillTargetMobs(shooter(), flight.target, {.includeDisappear = true, .pivot = getPos()}));
  }

 private:
  int dmgCount_ = 0;
  bool errorLogged_ = false;
};

class TimeBomb final : public Flying {
 public:
  using Flying::Flying;
  void executedByServer() override { done = true; }
  // Has the same limit as doAdvance(), so the frame that hits is also the last one.
  bool isDone() const override { return done || (moveT() >= 1 && elapsed_ >= data().ext_TimeBomb->delay); }
  void sync(ISynchronizer& s) override {
    Projectile::sync(s);
    s("elapsed", elapsed_);
  }

 protected:
  Ref<RelativePos> initTarget() override {
    elapsed_ = 0;
    auto base = Flying::initTarget();
    float dist = data().ext_TimeBomb->dist;
    if (dist <= 0) return base;
    auto from = shooter().hitEffectPos()->getPosition();
    // The target gives only the direction: from 0 towards a unit at 5, a dist of 7 lands at 7.
    return make<RelativePos>(world(), from + shootingDir(from, base->getPosition()) * dist);
  }
  void doAdvance(float deltaTime) override {
    auto& ext = *data().ext_TimeBomb;
    // The clock starts on arrival because elapsed_ is not touched while move() returns false. The
    // frame of the arrival counts in full: after arriving in the fifth frame of 0.1 seconds, a
    // delay of 1 is over in the fourteenth. This needs move() to return true in the later frames
    // too.
    if (!move(deltaTime) || (elapsed_ += deltaTime) < ext.delay) return;
    if (ext.radius > 0)
      hit(around(getPos(), ext.radius));
    else
      hit(ext.dist <= 0 ? flight.target : SkillTarget(getPos()));
  }

 private:
  float elapsed_ = 0;  // seconds since its arrival
};

class Mine final : public Flying {
 public:
  using Flying::Flying;
  void executedByServer() override { done = true; }
  bool shouldSendProjectileExecuted() const override { return true; }
  bool isDone() const override { return done || (moveT() >= 1 && elapsed_ >= data().ext_Mine->duration); }
  void sync(ISynchronizer& s) override {
    Projectile::sync(s);
    s("elapsed", elapsed_);
  }

 protected:
  void doAdvance(float deltaTime) override {
    auto& ext = *data().ext_Mine;
    if (!move(deltaTime) || (elapsed_ += deltaTime) <= ext.delay) return;
    // Looks again in each frame after the delay, so an enemy that comes later sets it off too.
    auto near = around(getPos(), ext.check_radius);
    if (near.isEmpty()) return;
    // Radii that differ by up to 0.1 count as equal, and the units already found are reused. With
    // 0.5 and 1.5, an enemy within 0.5 sets it off, and the enemies within 1.5 are hit.
    bool wider = std::abs(ext.check_radius - ext.explosion_radius) > 0.1f;
    hit(wider ? around(getPos(), ext.explosion_radius) : near);
    // The path is over already, so without this it would go off again in the next frame.
    done = true;
  }

 private:
  float elapsed_ = 0;  // seconds since its arrival
};

// Returns how many of "most" shots are due, with one in each interval.
int due(float elapsed, float interval, int maxCount) {
  // The first shot is due after one whole interval: 0.6 seconds at 0.25 each give 2. Callers
  // subtract the delay of the landing, so the time can be negative at first.
  return elapsed < 0 ? 0 : std::min(toInt(elapsed / interval), maxCount);
}

class ArrowRain final : public Flying {
 public:
  using Flying::Flying;
  bool isDone() const override { return hitIdx_ >= data().ext_ArrowRain->arrowNum; }
  void init(const SkillTarget& target, int skillRunId, int timingNum, float fireAngle) override {
    Projectile::init(target, skillRunId, timingNum, fireAngle);
    auto& ext = *data().ext_ArrowRain;
    auto centre = target.getPos(world());
    // All places are drawn in advance, so that each arrow lands where it was shown and sync() can
    // pass them on.
    for (int i = 0; i < ext.arrowNum; ++i)
      arrowPos_.add(MathHelper::getRandomPoint(world().getRandomByPosition(), i, centre, ext.radius, ext.minRadius));
  }
  void sync(ISynchronizer& s) override {
    Projectile::sync(s);
    s("arrowPos", arrowPos_);
  }

 protected:
  void doAdvance(float deltaTime) override {
    auto& ext = *data().ext_ArrowRain;
    move(deltaTime);
    elapsedTime_ += deltaTime;
    float interval = ext.duration / float(ext.arrowNum);
    for (int end = due(elapsedTime_, interval, arrowPos_.size()); arrowIdx_ < end; ++arrowIdx_)
      world().events.onProjectileEvent(*this, "spawnarrow", SkillTarget(arrowPos_[arrowIdx_]));
    // Same schedule, later by the delay: 3 arrows in 0.75 seconds with a delay of 0.3 land at
    // 0.55, 0.8 and 1.05 seconds.
    for (int last = due(elapsedTime_ - ext.arrowDmgDelay, interval, arrowPos_.size()); hitIdx_ < last; ++hitIdx_)
      hit(around(arrowPos_[hitIdx_], ext.arrowDmgRadius));
  }

 private:
  int arrowIdx_ = 0, hitIdx_ = 0;  // arrows that were shot, and arrows that have landed
  float elapsedTime_ = 0;
  List<Vector3> arrowPos_ = empty;
};

// Bounces from one target to the next.
class Chain final : public Flying {
 public:
  using Flying::Flying;
  // The path must be over as well, because bounce_ reaches the end of the list when the last
  // flight starts, not when it arrives.
  bool isDone() const override { return moveT() >= 1 && bounce_ >= targetIds_.size(); }
  void init(const SkillTarget& target, int skillRunId, int timingNum, float fireAngle) override {
    Projectile::init(target, skillRunId, timingNum, fireAngle);
    auto* first = target.hasMonster() ? target.getMonster(world()) : nullptr;
    if (!first) return;
    auto& ext = *data().ext_Chain;
    auto last = target.getPos(world());
    // The candidates come from around the first target; the distance is not measured again from
    // later ones.
    auto rest = around(last, ext.bounceDistance);
    rest.remove(first);
    // Starts at 1 because the first target counts: a maxBounce of 3 adds at most 2 more.
    for (int i = 1; i < ext.maxBounce && !rest.isEmpty(); ++i) {
      // Holds its own reference, since the next line takes the unit out of the list.
      Ref<Monster> next = *rest.findMin([&](auto& one) { return MathHelper::CalcDist2DSq(one->getPos(), last); });
      rest.remove(next);
      targetIds_.add(next->getUid());
      last = next->getPos();
    }
  }
  void sync(ISynchronizer& s) override {
    Projectile::sync(s);
    s.all("bounce, targetIds", bounce_, targetIds_);
  }

 protected:
  void doAdvance(float deltaTime) override {
    if (!move(deltaTime)) return;
    float radius = data().ext_Chain->dmgRadius;
    if (radius != 0)
      hit(around(flight.target.getPos(world()), radius));
    else
      hit(flight.target);
    bounce();
  }

 private:
  // Starts the flight to the next target that is still in the world and skips those that have
  // left. If there is none, flight.t stays at its end and isDone() becomes true.
  void bounce() {
    Monster* next = nullptr;
    while (!next && bounce_ < targetIds_.size()) next = world().findMonster(targetIds_[bounce_++]);
    if (!next) return;
    // Must come before flight.end changes, since the new path begins where the last one ended.
    flight.start = make<RelativePos>(world(), flight.end->getPosition());
    flight.end = next->hitEffectPos();
    flight.target = SkillTarget(next);
    flight.duration = flight.speed > 0 ? (getTargetPosition() - getStartPosition()).magnitude() / flight.speed : 0;
    flight.t = 0;
    world().events.onProjectileFired(*this);
  }

  int bounce_ = 0;
  List<uint64_t> targetIds_ = empty;
};

class MultiMissile final : public Flying {
 public:
  using Flying::Flying;
  bool isDone() const override { return hitIdx_ >= data().ext_MultiMissile->count; }
  void init(const SkillTarget& target, int skillRunId, int timingNum, float fireAngle) override {
    Projectile::init(target, skillRunId, timingNum, fireAngle);
    TargetSearch search{.timingNum = timingNum, .maxTargets = data().ext_MultiMissile->count};
    for (auto& monster : skill().getSkillTargetMobs(shooter(), target, search)) targetIds_.add(monster->getUid());
  }
  void sync(ISynchronizer& s) override {
    Projectile::sync(s);
    s("targetIds", targetIds_);
  }

 protected:
  void doAdvance(float deltaTime) override {
    auto& ext = *data().ext_MultiMissile;
    move(deltaTime);
    elapsedTime_ += deltaTime;
    float interval = ext.duration / float(ext.count);
    // A missile without a target is tried again in the next frame.
    for (int i = arrowIdx_, end = due(elapsedTime_, interval, ext.count); i < end; ++i)
      if (auto* target = targetOf(i)) {
        world().events.onProjectileEvent(*this, "spawnmissile", SkillTarget(target));
        arrowIdx_ = i + 1;
      }
    // Counts a missile even if its target is gone, since isDone() waits until this number reaches
    // count.
    for (int last = due(elapsedTime_ - ext.arrowDelay, interval, ext.count); hitIdx_ < last; ++hitIdx_)
      if (auto* target = targetOf(hitIdx_)) hit(Monsters{target});
  }

 private:
  Monster* targetOf(int i) const {
    if (targetIds_.isEmpty()) return nullptr;
    // The key is made of the missile and the run, so showing and hitting missile i ask for the
    // same number. An empty list is handled above, as the remainder would divide by 0.
    return world().findMonster(targetIds_[skill().getRandom(i + skillRunId()) % targetIds_.size()]);
  }

  int arrowIdx_ = 0, hitIdx_ = 0;
  float elapsedTime_ = 0;
  List<uint64_t> targetIds_ = empty;
};

class Pierce final : public Flying {
 public:
  using Flying::Flying;
  bool isDone() const override { return Projectile::isDone(); }
  void sync(ISynchronizer& s) override {
    Projectile::sync(s);
    s.all("dir, hitMonsters", dir_, hitMonsters_);
  }

 protected:
  Ref<RelativePos> initTarget() override {
    auto from = shooter().hitEffectPos()->getPosition();
    dir_ = shootingDir(from, Projectile::initTarget()->getPosition());
    // The target gives only the direction: aimed at a unit 5 away, a pierceDist of 9 still ends at
    // 9.
    return make<RelativePos>(world(), from + dir_ * data().ext_Pierce->pierceDist);
  }
  void doAdvance(float deltaTime) override {
    float width = data().ext_Pierce->width;
    // The first stretch begins at the shooter itself, so that enemies right in front of it are not
    // passed over.
    auto last = std::exchange(first_, false) ? shooter().getPos() : getPos();
    move(deltaTime);
    auto now = getPos();
    strikeBetween(last, now);
    done |= between(last, now, getTargetPosition(), dir_, width);
  }

 private:
  void strikeBetween(const Vector3& last, const Vector3& now) {
    auto& ext = *data().ext_Pierce;
    Monsters enemies = empty;
    // A circle around the new position, with the stretch as its radius, reaches back to the old
    // one. Then between() narrows it down to the strip.
    world().monsterList->getAllMonsterList(now, shooter(), MathHelper::CalcDist2D(last, now), Relation::Enemy, enemies);
    for (auto& enemy : enemies) {
      if (hitMonsters_.contains(enemy->getUid()) || !between(last, now, enemy->getPos(), dir_, ext.width)) continue;
      hit(Monsters{enemy});
      hitMonsters_.add(enemy->getUid());
      // A maxHitCount of 0 sets no limit.
      if (ext.maxHitCount > 0 && hitMonsters_.size() >= ext.maxHitCount) {
        done = true;
        return;
      }
    }
  }

  Vector3 dir_;
  List<uint64_t> hitMonsters_ = empty;
  bool first_ = true;
};

// Attack of a boss that turns across an arc and hits each enemy in it once.
class Sweep final : public Flying {
 public:
  using Flying::Flying;

 protected:
  // Remembers where the shooter stood and looked, so the arc stays in place if the shooter turns
  // or moves later. An arc of 90 degrees starts at -45.
  void doFire() override {
    auto& by = shooter();
    shootRot_ = by.getRot();
    shootDir_ = by.getDirection();
    shootPos_ = by.getPos();
    angle_ = -data().ext_Tarintus_Skill1->angle / 2;
    setRot(shootRot_ + angle_);
  }
  void doAdvance(float deltaTime) override {
    auto& ext = *data().ext_Tarintus_Skill1;
    float last = angle_, end = ext.angle / 2;
    angle_ = ext.duration > 0 ? std::min(angle_ + ext.angle / ext.duration * deltaTime, end) : end;
    setRot(shootRot_ + angle_);
    Monsters enemies = empty;
    world().monsterList->getAllMonsterList(getPos(), shooter(), ext.maxdist, Relation::Enemy, enemies);
    // Checks only the part of the arc passed in this frame. At 90 degrees in 1.1 seconds, a frame
    // of 0.1 turns about 8.2 degrees, so the middle is crossed in the sixth.
    for (auto& enemy : enemies)
      if (!hitMonsters_.contains(enemy->getUid()) &&
          betweenAngle(last, angle_, shootDir_, shootPos_, enemy->getPos())) {
        hit(Monsters{enemy});
        hitMonsters_.add(enemy->getUid());
      }
    // The path is not used here, so this flag has to end it.
    done |= angle_ >= end;
  }

 private:
  float angle_ = 0, shootRot_ = 0;
  Vector3 shootDir_, shootPos_;
  List<uint64_t> hitMonsters_ = empty;
};

}  // namespace

Ref<Projectile> ProjectileTable::create(const ProjectileData& data, Monster& shooter, Skill& skill,
                                        const SkillProjectileFireData& fireData) {
  auto of = [&]<class Kind>() -> Ref<Projectile> { return make<Kind>(data, shooter, skill, fireData); };
  switch (data.kind()) {
    case ProjectileKind::Normal:
      return of.operator()<Normal>();
    case ProjectileKind::ArrowRain:
      return of.operator()<ArrowRain>();
    case ProjectileKind::BloodSucking:
      return of.operator()<BloodSucking>();
    case ProjectileKind::Chain:
      return of.operator()<Chain>();
    case ProjectileKind::Dot:
      return of.operator()<DotArea>();
    case ProjectileKind::Laser:
      return of.operator()<Laser>();
    case ProjectileKind::Lightning:
      return of.operator()<Lightning>();
    case ProjectileKind::Pierce:
      return of.operator()<Pierce>();
    case ProjectileKind::Tarintus_Skill1:
      return of.operator()<Sweep>();
    case ProjectileKind::ThrowMarble:
      // Needs no class of its own: it flies like Normal, but executedByServer() does nothing.
      return of.operator()<Flying>();
    case ProjectileKind::GhostStorm:
      return of.operator()<GhostStorm>();
    case ProjectileKind::CurvedMissile:
      return of.operator()<CurvedMissile>();
    case ProjectileKind::MultiMissile:
      return of.operator()<MultiMissile>();
    case ProjectileKind::TimeBomb:
      return of.operator()<TimeBomb>();
    case ProjectileKind::Mine:
      return of.operator()<Mine>();
  }
  return nullptr;
}

}  // namespace KelvoBattleLib
