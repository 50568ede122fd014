/*
 * Moves a projectile from its shooter to a target and keeps the state of its flight. First init()
 * stores the target and the starting point, then Fire() fixes the end, the direction and the
 * duration, and after that advance() is called with the time passed until done is set. Derived
 * classes decide in doFire() and doAdvance() what happens on the way, and move() gives them the
 * next point of the path. The shooter may vanish at any time, so it is looked up again for each
 * use.
 */
#include "KelvoBattleLib/battle/skills/Projectile.h"

#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/Skill.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillOperation.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"
#include "TovakCoreLib/math/Ray.h"
#include "TovakCoreLib/time/GameTime.h"

namespace KelvoBattleLib {

Projectile::Projectile(const ProjectileData& data, Monster& shooter, Skill& skill,
                       const SkillProjectileFireData& fireData)
    : skill_(&skill), data_(data), fireData_(fireData), shooter_(shooter.getLink()), world_(shooter.world().link()) {}

Skill& Projectile::skill() const { return *skill_; }

const MovePath& Projectile::getMovePath() const { return *data_.movePath; }
Text Projectile::getFirePos() const {
  // Positions repeat when there are more shots than positions: with 3 of them, timing 5 uses the
  // one at index 2.
  return fireData_.firePos.isEmpty() ? Text() : fireData_.firePos[timingNum_ % fireData_.firePos.size()];
}
std::optional<Vec3> Projectile::getFireOffset() const { return fireData_.fireOffset; }
std::optional<Vec3> Projectile::getAttachRot() const { return fireData_.attachRot; }

// --- start and end

void Projectile::init(const SkillTarget& target, int skillRunId, int timingNum, float fireAngle) {
  flight.target = target;
  skillRunId_ = skillRunId;
  timingNum_ = timingNum;
  flight.angle = fireAngle;
  // Must follow the timing number, which selects the firing position.
  flight.start = initStart();
  // Until Fire() succeeds, advance() does nothing.
  fired_ = false;
}

Ref<RelativePos> Projectile::initStart() {
  auto offset = fireData_.fireOffset ? Vec3::ToVector3(*fireData_.fireOffset) : Vector3();
  return make<RelativePos>(world(), getShooter(), getFirePos(), offset);
}

Ref<RelativePos> Projectile::initTarget() {
  auto& target = flight.target;
  auto* monster = target.hasMonster() ? target.getMonster(world()) : nullptr;
  auto end = monster ? monster->hitEffectPos() : make<RelativePos>(world(), target.getPos(world()));
  // The ground height is added only if the target isn't a monster. With ground at 2 and a distance
  // of 0.5, the offset is 0.5 for a monster and 2.5 for a place.
  if (data_.onGround) end->fireOffset.y = data_._groundDistance + (target.hasMonster() ? 0 : world().getGroundHeight());
  return end;
}

Vector3 Projectile::initMoveDir() {
  auto* shooter = getShooter();
  return shooter ? shooter->getDirection() : Vector3::forward;
}

static Vector3 aboveGround(Vector3 pos, const ProjectileData& data, const BattleWorld& world) {
  pos.y = world.getGroundHeight() + data._groundDistance;
  return pos;
}
Vector3 Projectile::getStartPosition() const {
  auto pos = flight.start->getPosition();
  return data_.onGround ? aboveGround(pos, data_, world()) : pos;
}
Vector3 Projectile::getTargetPosition() const {
  auto pos = flight.end->getPosition();
  return data_.onGround ? aboveGround(pos, data_, world()) : pos;
}
Vector3 Projectile::getPathPos(const IRelativePos& start, const IRelativePos& end, float t) const {
  auto& path = getMovePath();
  auto pos = path.getPos(start, end, t, flight.angle, world().getGroundHeight());
  // Only straight paths are held at a fixed height over the ground. Other paths keep the height
  // that they compute.
  return data_.onGround && path.moveType == MovePath::MoveType::Direct ? aboveGround(pos, data_, world()) : pos;
}

// --- flight

void Projectile::Fire() {
  flight.t = 0;
  flight.speed = data_._speed;
  // Without a target, the projectile stays unfired and has no end point.
  if (flight.target.IsNone()) return;
  flight.end = initTarget();
  flight.dir = initMoveDir();
  // Fixes the ends where they are now, unless the row wants them to follow what they are attached
  // to.
  if (!data_.startRelative) flight.start->makeAbsolute();
  if (!data_.targetRelative) flight.end->makeAbsolute();
  // Needs both ends. Without a speed the duration is 0, which move() takes as arrival in the first
  // step.
  flight.duration =
      flight.speed <= 0 ? 0 : getMovePath().CalcDuration(getTargetPosition(), getStartPosition(), flight.speed);
  flight.pos = flight.start->getPosition();
  fired_ = true;
  doFire();
}

void Projectile::advance(float deltaTime) {
  constexpr float maxDistance = 15;  // max distance from the shooter on a server
  if (!fired_) return;
  elapsedTicks_ += GameTime::secToTicks(deltaTime);
  // Nothing more happens once the shooter is gone, and the check below then ends the flight. On a
  // server, it also ends more than 15 units away from the shooter.
  if (getShooter()) doAdvance(deltaTime);
  auto* shooter = getShooter();  // a hit may have removed the shooter
  if (!shooter || (world().isServer() && MathHelper::IsFarFrom(shooter->getPos(), flight.pos, maxDistance)))
    done = true;
}

// Goes one step along the path and returns true at its end. The progress runs from 0 to 1: with a
// duration of 0.5 s, a step of 0.1 s adds 0.2.
bool Projectile::move(float deltaTime) {
  flight.speed += data_._accel * deltaTime;
  flight.t = flight.duration > 0 ? std::clamp(flight.t + deltaTime / flight.duration, 0.f, 1.f) : 1;
  auto pos = getPathPos(flight.t);
  // Needs the old position, so it comes before the update.
  flight.dir = (pos - flight.pos).GetNormalized();
  flight.pos = pos;
  // In a dash, the shooter travels with the projectile.
  if (data_.dash)
    if (auto* shooter = getShooter()) shooter->setPos(pos);
  return flight.t >= 1;
}

// Tells whether a step from a to b passes the point at no more than the given distance, ignoring
// height. From x = 0 to 4 along x, a point at x = 2 and z = 1 is passed with width 1. A point
// level with b counts and one level with a doesn't, so two successive steps don't both find it.
bool Projectile::between(const Vector3& a, const Vector3& b, const Vector3& check, const Vector3& dir, float width) {
  auto flat = [](const Vector3& v) { return Vector3{v.x, 0, v.z}; };
  bool beforeA = MathHelper::Dot(flat(check) - flat(a), dir) <= 0,
       beforeB = MathHelper::Dot(flat(check) - flat(b), dir) <= 0;
  return beforeA != beforeB && MathHelper::DistanceToLine(Ray(flat(a), dir), flat(check)) <= width;
}

// The bounds may come in either order. The lower one is included and the upper one isn't: from 30
// to -30, a target at -30 is inside and one at 30 is outside.
bool Projectile::betweenAngle(float a, float b, const Vector3& shootdir, const Vector3& pos, const Vector3& target) {
  float angle = MathHelper::CalcAngle2D(shootdir, target - pos);
  return std::min(a, b) <= angle && angle < std::max(a, b);
}

// --- serialization, without shooter, skill and row, which the reader already has

void Projectile::sync(ISynchronizer& s) {
  // The same code reads and writes, so the order of the fields is the format, and both sides must
  // agree on it.
  s.all("_skillRunId, _timingNum", skillRunId_, timingNum_);
  flight.target.sync(s);
  s.all("_fireAngle, _moveDir, _elapsedTicks, _fired, _moveT, _currentPos, _currentRot, _currentSpd, _duration, done",
        flight.angle, flight.dir, elapsedTicks_, fired_, flight.t, flight.pos, flight.rot, flight.speed,
        flight.duration, done);
  RelativePos::sync(flight.start, s, world());
  RelativePos::sync(flight.end, s, world());
}

Bytes Projectile::Write() {
  std::vector<uint8_t> bytes;
  SynchronizerMem writer(&bytes);
  sync(writer);
  // Completes the output, so the bytes are copied only afterwards.
  writer.finish();
  return {bytes.begin(), bytes.end()};
}

// Returns false instead of throwing if the bytes can't be read. Some fields may have changed by
// then, so the projectile shouldn't be used further.
bool Projectile::Read(const Bytes& state) {
  try {
    SynchronizerMem reader(state);
    sync(reader);
    return true;
  } catch (...) {
    Logger::exception("projectile");
    return false;
  }
}

}  // namespace KelvoBattleLib
