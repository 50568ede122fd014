/*
 * Shows a storm as a ring of ghosts and lets one of them strike for each "attack" event. The
 * ghosts are placed around the projectile's position, become children of its node and are kept in
 * ghosts_, from which the nearest idle one is picked for an attack. When the sub-effects end, the
 * ghosts go back to the pool before the base class ends its own effects.
 */
#include "Kelvo/battle/proxies/ProjectileProxy_GhostStorm.h"

#include "engine/play/AnimationPlayer.h"
#include "engine/view/StandIn.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleResourcePool.h"
#include "Kelvo/effects/EffectTable.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

RECORDS(GhostStormEffect)

// --- GhostStormEffect

Live<AnimationPlayer> GhostStormEffect::animComp() {
  if (!animComp_)
    for (auto& player : node().getBelow<AnimationPlayer>(true)) return animComp_ = player;
  return animComp_;
}

void GhostStormEffect::attack(Combatant& target) {
  // A ghost exactly at the target's position keeps its rotation, because a zero vector gives no
  // direction to look in.
  if (auto way = target.getPos() - position(); way != Vector3::zero) node().setWorldRot(Quaternion::LookRotation(way));
  if (!animComp()) return;
  animComp_->play(atkAniName.view());
  attackani_ = animComp_->state(atkAniName.view());
}

bool GhostStormEffect::attacking() const {
  return attackani_ && attackani_->enabled() && attackani_->normalizedTime() < 1;
}

// --- ProjectileProxy_GhostStorm

void ProjectileProxy_GhostStorm::spawnEffect() { spawnGhosts(data().ext_GhostStorm->ghostNum, node().worldPos()); }

static Live<Node> makeGhost(const ShotEffects& effects, const Vector3& pos) {
  if (effects.needsStandIn()) {
    auto& ghost = create("ghost");
    addStandIn(ghost, StandIn::Unit, {0.6f, 0.8f, 1});
    ghost.add<AnimationPlayer>();
    ghost.add<GhostStormEffect>();
    ghost.setWorldPos(pos);
    return ghost;
  }
  auto row = EffectTable::instance ? EffectTable::instance->findEffectData(EffectId(effects.path, "sub")) : nullptr;
  auto pool = BattleResourcePool::Instance;
  return row && pool ? pool->getAvailableInstance(row->eff, pos) : nullptr;
}

void ProjectileProxy_GhostStorm::spawnGhosts(int num, const Vector3& centerPos) {
  for (int i = 0; i < num; ++i) {
    auto away = Vector3::forward * data().ext_GhostStorm->radius;
    // The angles are spread evenly: with 4 ghosts they are 0, 90, 180 and 270 degrees.
    auto pos = centerPos + Quaternion::Euler(0, 360.f / float(num) * float(i), 0) * away;
    auto ghost = makeGhost(effects(), pos);
    if (!ghost) return;
    ghost->setParent(&node(), true);
    if (auto effect = ghost->get<GhostStormEffect>()) ghosts_.add(effect);
  }
}

void ProjectileProxy_GhostStorm::endSubEffects() {
  // The exchange empties ghosts_ before the loop, so a second call returns nothing twice.
  for (auto& ghost : std::exchange(ghosts_, empty))
    if (ghost && BattleResourcePool::Instance) BattleResourcePool::Instance->poolResource(ghost->node());
  ProjectileProxy::endSubEffects();
}

void ProjectileProxy_GhostStorm::onEvent(std::string_view event, const SkillTarget& at) {
  // Ends here without reaching the base class, unlike the other events that aren't attacks.
  if (event == "stop") return;
  if (event != "attack") return ProjectileProxy::onEvent(event, at);
  auto* victim = at.getMonster(*worldProxy()->world());
  auto combatant = worldProxy()->findCombatant(victim);
  if (!combatant) return;
  if (auto ghost = findNearestGhost(victim->getPos())) ghost->attack(*combatant);
}

Live<GhostStormEffect> ProjectileProxy_GhostStorm::findNearestGhost(const Vector3& pos) const {
  Live<GhostStormEffect> nearest;
  // Pairs compare their first members first, and false is less than true. An idle ghost at squared
  // distance 9 therefore beats an attacking one at 1, and among equals the earlier ghost stays.
  std::pair<bool, float> best;  // whether it is attacking, and its squared distance
  for (auto& ghost : ghosts_) {
    if (!ghost) continue;
    std::pair is(ghost->attacking(), MathHelper::CalcDist2DSq(ghost->position(), pos));
    if (nearest && !(is < best)) continue;
    nearest = ghost;
    best = is;
  }
  return nearest;
}

}  // namespace Kelvo
