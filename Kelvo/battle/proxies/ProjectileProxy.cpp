/*
 * Draws a projectile of the simulation. createProjectile makes the node, init places it at the
 * shooter, onFired settles start and target, and onFrame then moves it along the path. Its effects
 * appear in init or with the first shot, depending on the fire data. Events add arrows, missiles
 * or lightning through doSpawnSubEffects, each starting at the position in an ArrowHolder. Parts
 * listed in parts_ end with the projectile, whereas arrows end by themselves when they land.
 */
#include "Kelvo/battle/proxies/ProjectileProxy.h"

#include "engine/play/Tween.h"
#include "engine/view/StandIn.h"
#include "Kelvo/battle/proxies/ClientProxy.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/MissileProxy.h"
#include "Kelvo/battle/proxies/ProjectileProxy_GhostStorm.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleTime.h"
#include "Kelvo/effects/EffectMgr.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "KelvoBattleLib/tables/skills/SkillOperation.h"

namespace Kelvo {

constexpr Colour standInColour{1, 0.85f, 0.4f};

// --- creation

Node& ProjectileProxy::root() {
  static Live<Node> root;  // destroyed with its scene
  if (!root) root = create("ProjectileRoot");
  return *root;
}

// Returns null if the shooter has no figure or no model, since the start position and the effects
// depend on them.
Live<ProjectileProxy> ProjectileProxy::createProjectile(WorldProxy& worldProxy, Ref<Projectile> projectile) {
  auto* unit = projectile->getShooter();
  auto* shooter = unit ? unit->getProxy<IProjectileShooter>() : nullptr;
  auto body = shooter ? shooter->character() : nullptr;
  if (!body || !body->model) return nullptr;
  auto& row = projectile->data();
  auto& made = row.ext_GhostStorm ? createProxy<ProjectileProxy_GhostStorm>(row.name.str(), root())
                                  : createProxy<ProjectileProxy>(row.name.str(), root());
  made.init(worldProxy, projectile, *shooter);
  return made;
}

// A shared move starts at a fixed point of the simulation. Otherwise the point is described by the
// shooter, its fire position and an offset, which is zero if there is none.
Ref<ProjectileProxyPos> ProjectileProxy::getTempStartPos(const IProjectileShooter& shooter,
                                                         const Projectile& projectile) {
  if (projectile.data().shareMove) return make<ProjectileProxyPos>(projectile.startPos());
  auto offset = projectile.getFireOffset();
  return make<ProjectileProxyPos>(shooter, projectile.getFirePos(), offset ? offset->ToVector3() : Vector3());
}

void ProjectileProxy::init(WorldProxy& worldProxy, Ref<Projectile> projectile, IProjectileShooter& shooter) {
  worldProxy_ = &worldProxy;
  projectile_ = projectile;
  shooter_ = shooter;
  effects_ = {data().effPath, shooter.myId(), shooter.isMyShot(), shooter.effectTarget()};
  // The fallback has to be in place before needsStandIn() is asked and before an effect is
  // spawned.
  if (!effects_.path || !*effects_.path) effects_.path = EffectPath::createProjectile(data().name.view());
  needsStandIn_ = effects_.needsStandIn();
  startPos_ = getTempStartPos(shooter, *projectile);
  // Comes before spawnEffect, so that an effect created right away appears at the start position.
  placeAt(startPos_->getPosition());
  if (projectile->firedata().createAtStart) spawnEffect();
}

const ProjectileData& ProjectileProxy::data() const { return projectile_->data(); }

void ProjectileProxy::Attach() {
  auto body = shooter_ ? shooter_->character() : nullptr;
  if (!body || !body->model) return;
  node().setWorldPos(projectile_->getStartPosition());
  node().setWorldRot(body->getRotation());
  if (auto point = projectile_->getFirePos(); !point.isEmpty()) {
    // The names center and bottom stand for the model itself, other names for bones. If the bone
    // isn't found, the projectile keeps its parent.
    auto holder = point == "center" || point == "bottom" ? body->model : body->findBone(point);
    if (holder) node().setParent(holder.get(), true);
  }
  // Comes last, since it replaces the rotation taken from the body.
  if (auto rot = projectile_->getAttachRot()) node().setRot(Quaternion::Euler(rot->ToVector3()));
}

void ProjectileProxy::Detach() { node().setParent(&root(), true); }

// --- flight

void ProjectileProxy::onFired() {
  // A bouncing projectile is fired again, from its position in the simulation.
  bool bounces = std::exchange(wasFired_, true);
  // An ordinary first shot keeps the start position made in init; only a bounce or a shared move
  // takes a new one.
  if (bounces || data().shareMove) startPos_ = make<ProjectileProxyPos>(projectile_->startPos());
  targetPos_ = make<ProjectileProxyPos>(projectile_->targetPos());
  if (!bounces && !data().startRelative) startPos_->makeAbsolute();
  if (!bounces && !data().targetRelative) targetPos_->makeAbsolute();
  faceStart();
  // Needs both positions, as pathPos() dereferences them; before the first shot there is no target
  // position.
  placeAt(getPathPos(0));
  if (!bounces && !projectile_->firedata().createAtStart) spawnEffect();
}

Vector3 ProjectileProxy::pathPos(float t) const { return projectile_->getPathPos(*startPos_, *targetPos_, t); }
Vector3 ProjectileProxy::hitPos() const { return projectile_->getPos(); }

// Extrapolates between the steps of the simulation. A projectile that has arrived doesn't move on, and one without a
// duration arrives at once.
float ProjectileProxy::calcProxyMoveT() {
  float t = projectile_->moveT(), duration = projectile_->getDuration();
  if (duration <= 0) return 1;
  // Stores the new value and compares the old one with it. Once the simulation has made a step,
  // the extrapolated time is dropped, as the step already contains it.
  if (std::exchange(lastMoveT_, t) != t || t >= 1) {
    elapsedMoveTime_ = 0;
    return t;
  }
  // With a duration of 2 and t staying at 0.25, two frames of 0.1 seconds give 0.3 and 0.35.
  elapsedMoveTime_ += BattleTime::deltaTime();
  return t + elapsedMoveTime_ / duration;
}

// Until it is fired, the projectile is put at the start position in each frame, as that may move
// with the shooter. After that, a frame without battle time leaves it where it is.
void ProjectileProxy::onFrame() {
  if (!projectile_->fired())
    placeAt(startPos_->getPosition());
  else if (BattleTime::deltaTime() != 0)
    moveTo(getPathPos(calcProxyMoveT()));
  carryShooter();
}

// In a dash the shooter travels with its projectile, so its figure is put at the unit's simulated
// position in each frame.
void ProjectileProxy::carryShooter() const {
  auto* unit = data().dash ? projectile_->getShooter() : nullptr;
  if (auto figure = unit ? worldProxy_->findCombatant(unit) : nullptr) figure->stop(unit->getPos());
}

void ProjectileProxy::endSubEffects() {
  // The list is emptied before the loop, so ending the parts again in onDestroy does no harm.
  for (auto& part : std::exchange(parts_, {})) part.end();
}

void ProjectileProxy::onDestroy() {
  endSubEffects();
  FlyingEffect::onDestroy();
}

// --- effects

void ProjectileProxy::Part::end() const {
  if (effId == -1) {
    if (object) engine::destroy(*object);
  } else if (EffectMgr::HasInstance()) {  // the manager may be destroyed with the same scene
    EffectMgr::instance()->DestroyEffect(effId, false);
  }
}

void ProjectileProxy::spawnEffect() {
  for (auto* key : {"proxy", "trail"})
    if (int id = effects_.spawn(key, *this); id != -1) parts_.push_back({nullptr, id});
  bool hitsByParts = data().ext_ArrowRain || data().ext_MultiMissile || data().ext_Lightning;
  if (needsStandIn_ && !hitsByParts) addStandIn(node(), StandIn::Projectile, standInColour);
}

// Copies the id and the camera setting instead of keeping the projectile, which an arrow may
// outlive.
ProjectileProxy::ArrowHolder::ArrowHolder(const ProjectileProxy& from, const Vector3& pos,
                                          Callback<Node&> onSpawnedCallback)
    : startPos(pos),
      starterId_(from.starterId()),
      cameraShakeOn_(from.cameraShakeOn()),
      onSpawnedCallback_(std::move(onSpawnedCallback)) {}

void ProjectileProxy::ArrowHolder::onSpawned(Node& effect) {
  if (onSpawnedCallback_) onSpawnedCallback_(effect);
}

void ProjectileProxy::doSpawnSubEffects(ArrowHolder& holder, bool keep, const std::function<void(const Part&)>& onEff) {
  auto add = [&](const Part& part) {
    if (onEff) onEff(part);
    if (keep) parts_.push_back(part);
  };
  for (auto* key : {"sub", "sub1", "sub2"})
    if (int id = effects_.spawn(key, holder); id != -1) add({EffectMgr::instance()->getEffObj(id), id});
  if (!needsStandIn_) return;
  auto& arrow = create("arrow", &root());
  arrow.setWorldPos(holder.startPos);
  arrow.setWorldRot(Quaternion::Euler(90, 0, 0));
  addStandIn(arrow, StandIn::Projectile, standInColour);
  // No effect manager reports this plain node, so the callback is called by hand. The arrow has
  // been placed before, as a tween in the callback starts from there.
  holder.onSpawned(arrow);
  add({arrow});
}

// An event has an effect only if the row has the matching extension; a missile also needs a target
// that is still found in the world.
void ProjectileProxy::onEvent(std::string_view event, const SkillTarget& at) {
  auto& row = data();
  if (event == "spawnarrow" && row.ext_ArrowRain) {
    auto& rain = *row.ext_ArrowRain;
    spawnArrow(at.pos, Vec3::ToVector3(rain.arrowFrom), rain.arrowDmgDelay);
  } else if (event == "spawnmissile" && row.ext_MultiMissile) {
    if (auto* target = at.getMonster(*worldProxy_->world())) spawnMissile(*target);
  } else if (event == "spawnlightning" && row.ext_Lightning) {
    auto& lightning = *row.ext_Lightning;
    spawnLightning(at.pos, Vec3::ToVector3(lightning.addOffset), lightning.duration);
  }
}

// The arrow continues to fall after the projectile has been destroyed.
void ProjectileProxy::spawnArrow(const Vector3& pos, const Vector3& from, float delay) {
  // The second vector is an offset: a target at (3, 0, 4) and an offset of (0, 10, 0) let the
  // arrow start at (3, 10, 4).
  auto holder = make<ArrowHolder>(*this, pos + from, nullptr);
  doSpawnSubEffects(*holder, false, [&](const Part& arrow) {
    if (!arrow.object) return;
    // Captures copies and not this, because the projectile may be gone when the arrow lands.
    tweenWorldPos(*arrow.object, pos, delay).onDone([effects = effects_, arrow, pos] {
      effects.explode(pos);
      arrow.end();
    });
  });
}

void ProjectileProxy::spawnMissile(Monster& target) {
  // The handle to the projectile may be empty when the effect arrives; enemy is then null, so
  // *self isn't reached. The Ref keeps the target's Monster alive until then.
  auto fire = [self = Live<ProjectileProxy>(*this), target = Ref<Monster>(&target)](Node& effect) {
    auto found = effect.get<MissileProxy>();
    // An effect that already carries a MissileProxy uses it again instead of getting a second one.
    auto& missile = found ? *found : effect.add<MissileProxy>();
    auto enemy = self ? self->worldProxy_->findCombatant(target.get()) : nullptr;
    if (enemy && enemy->character() && enemy->character()->model) missile.Fire(*self, *enemy);
  };
  auto holder = make<ArrowHolder>(*this, projectile_->getPos(), fire);
  doSpawnSubEffects(*holder, true, nullptr);
}

void ProjectileProxy::spawnLightning(const Vector3& pos, const Vector3& addPos, float delay) {
  // Takes the effect from pos plus addPos down to pos within the row's duration. The parts are
  // kept, so they end with the projectile at the latest.
  auto strike = [pos, delay](Node& effect) { tweenWorldPos(effect, pos, delay); };
  auto holder = make<ArrowHolder>(*this, pos + addPos, strike);
  doSpawnSubEffects(*holder, true, nullptr);
}

}  // namespace Kelvo
