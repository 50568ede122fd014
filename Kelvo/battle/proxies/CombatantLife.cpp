/*
 * Takes a unit through hits, death, revival, spawning and riding. A hit that reports death leads
 * to dead(), whose routine plays the death and then marks it as done. A revival stops that
 * routine, clears the death flags, initializes the unit again and spawns it. Mounting and
 * dismounting both go through rideOn(), which keeps the vehicle, the rider's idle sequence and the
 * simulation in step.
 */
#include "Kelvo/battle/control/HeroControlWidget.h"
#include "Kelvo/battle/hud/CombatantHud.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/CombatantChatBalloonTrigger.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/battle/scene/BattleCamera.h"
#include "Kelvo/effects/EtcEffId.h"
#include "Kelvo/effects/Sequence.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/world/models/Vehicle.h"
#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/units/VehicleTable.h"
#include "TovakCoreLib/log/Logger.h"

namespace Kelvo {

// --- hits

void Combatant::onTakeDamage(Monster* attacker, const DamageInfo& damage) {
  if (isUser())
    if (auto control = MainUI::heroControlWidget()) control->onHeroTakeDamage(attacker);
  // The hero's controls learn of the damage even while the node is inactive; everything visible is
  // skipped then.
  if (!node().activeInScene()) return;
  Live<ClientProxy> from = attacker ? attacker->getProxy<ClientProxy>() : nullptr;
  hit(from, damage);
  rideOn({});
  auto enemy = damage.isCritical && from ? from->character() : nullptr;
  if (enemy) SpawnEffect(EtcEffId::critical, Live<IEffectTarget>(*enemy));
}

void Combatant::hit(Live<ClientProxy> attacker, const DamageInfo& dmgInfo) {
  constexpr int crowd = 20;  // with this many entities, hits don't flash
  reserveDead_ |= dmgInfo.targetIsDead;
  if (hud_) hud_->showHitInfo(attacker, dmgInfo);
  updateShieldEffects();
  if (dmgInfo.dmg > 0 && monster_->world().getEntityCount() < crowd) playRendererEffect("hit");
  if (attacker) attacker->onHitEnemy(*this, dmgInfo);
  if (dmgInfo.shieldDmg > 0) {
    auto* shield = monster_->hasShield(dmgInfo.shieldType);
    // The general hit effect is used if the shield is already gone, names no effect or its effect
    // can't be played.
    auto own = shield ? shield->source().effShieldHitId() : EffectId();
    if (!own || SpawnEffect(own) == -1) SpawnEffect(EffectId::createShieldHit(dmgInfo.shieldType));
  }
  // Bosses don't flinch, nor does a unit whose shield took the whole hit. A sheep flinches too,
  // since it is what the player sees.
  if (dmgInfo.dmg > 0 && !monster_->boss()) {
    if (character_) flinch(*character_, attacker);
    if (sheep_) flinch(*sheep_, attacker);
  }
  if (reserveDead_) dead(nullptr, false, dmgInfo.isBlowaway);
}

void Combatant::flinch(Character& body, Live<ClientProxy> attacker) {
  if (!body.HasSequence("damage")) return;
  // Ends a flinch that is still running, so that the next hit starts it from the beginning.
  body.StopSequence("damage", true, true);
  body.StartSequence("damage", {.priority = 10, .attacker = attacker});
}

void Combatant::onHeal(float amount) {
  if (isReleased_) return;
  if (hud_) hud_->showHeal(amount, !worldProxy_ || !worldProxy_->isEnemy(*this));
  if (character_) SpawnEffect(EtcEffId::heal, Live<IEffectTarget>(*character_));
}

// --- death

void Combatant::dead(Monster*, bool immediate, bool blowaway) {
  // Further hits may arrive while the unit is dying. doDead() sets isDead_ before its first wait,
  // so they don't start a second death.
  if (isDead_) return;
  notifyDisappeared();
  dying_ = start(doDead(immediate, blowaway));
}

void Combatant::stopDying() {
  stop(dying_);
  dying_ = nullptr;
}

Routine Combatant::doDead(bool immediate, bool blowaway) {
  removeSheep();
  if (auto trigger = immediate ? nullptr : node().get<CombatantChatBalloonTrigger>()) trigger->onDead();
  isDead_ = true;
  removeAllEffects();
  setAniMoving(false);
  bool nothingToSee = false;
  if (character_) {
    Text seq = blowaway && character_->HasSequence("die2") ? "die2" : "die1";
    character_->StartSequence(seq, {.priority = 100});
    // Without an idle sequence the body doesn't return to idling after the death animation.
    // resetDeath() sets it again.
    character_->setIdleSeq("");
    auto played = character_->GetSequence(seq);
    // A death sequence of length 0 leaves nothing to watch, so the waits are skipped and the unit
    // is hidden immediately.
    nothingToSee = played && played->getAniLength(*character_) == 0;
  }
  removeAliveEffects();

  if (!immediate && !nothingToSee) {
    co_await seconds(3);
    playRendererEffect("dead");
    if (character_) character_->showShadow(false);
    if (hud_) hud_->setEnabled(false);
    // The name loses the frame's time from its alpha: at 0.25 per frame it is gone after four
    // frames. The HUD is checked again each time because it may be destroyed during the wait.
    for (float alpha = 1; hud_ && alpha > 0;) {
      alpha = std::max(0.f, alpha - frameTime.delta);
      hud_->setNameAlpha(alpha);
      co_await nextFrame();
    }
    co_await seconds(1);
  } else if (character_) {
    character_->showShadow(false);
  }
  // In a field the bodies of all but the user's unit are hidden; elsewhere they stay visible.
  if (nothingToSee || (monster_->world().isField() && !isUser())) hide();
  isDeadDone_ = true;
}

// --- revival and spawning

void Combatant::onMonsterReviveStart() {
  setPos(monster_->getPos());
  setRot(monster_->getRot());
  SpawnEffect(EtcEffId::revivestart);
  // The model stays hidden until the revival ends and doPostSpawn() shows the body again.
  if (character_) character_->showModel(false);
}

void Combatant::onMonsterReviveEnd() { revive(true); }

void Combatant::resetDeath() {
  // Has to come first: a routine still running would later fade the name, hide the unit and set
  // isDeadDone_ again.
  stopDying();
  if (character_) {
    character_->stopRendererEffect("dead");
    character_->StopSequence({}, true, true);
    character_->setIdleSeq("idle");
  }
  if (hud_) {
    hud_->setEnabled(true);
    hud_->setNameAlpha(1);  // also resets the alpha of a hidden HUD
  }
  reserveDead_ = isDead_ = isDeadDone_ = false;
  show();
}

void Combatant::revive(bool inBattle) {
  resetDeath();
  init(monster_, isMyTeam_);
  playRendererEffect("revive");
  spawn(0, inBattle, EtcEffId::appearpc, false);
  Logger::log(format("revive end {0}", node().name));
}

void Combatant::spawn(float delay, bool inBattle, const EffectId& effId, bool spawned) {
  if (hud_) hud_->activate(true);
  // A newly spawned unit appears at once, whatever the delay. Outside battle only the effect is
  // played.
  if (spawned) return doPostSpawn(effId, true);
  if (!inBattle) {
    if (effId) SpawnEffect(effId);
    return;
  }
  if (delay > 0) {
    start(doInBattleSpawn(delay, effId, spawned));
  } else {
    doPreSpawn();
    doPostSpawn(effId, spawned);
  }
}

// The effect id is taken by value, since a reference might no longer be valid after the wait.
Routine Combatant::doInBattleSpawn(float delay, EffectId effId, bool spawned) {
  doPreSpawn();
  co_await seconds(delay);
  doPostSpawn(effId, spawned);
}

void Combatant::doPreSpawn() {
  setPos(monster_->getPos());
  if (character_) character_->showModel(false);
}

void Combatant::doPostSpawn(const EffectId& effId, bool spawned) {
  if (!character_) return;
  showBody();
  auto vehicle = monster_->vehicle();
  auto running = character_->CurSequence();
  if (spawned && character_->HasSequence("spawn")) {
    character_->StartSequence("spawn", {.priority = 10});
  } else if (spawned && vehicle) {
    rideOn(vehicle->id);
  } else if (spawned) {
    rideOn({});
    character_->StartIdleSequence(false);
  } else if (running.isEmpty()) {
    character_->StartIdleSequence(false);
    character_->makeAniRandomize();
  } else {
    // Read before the stop, after which the sequence is no longer the current one. It then
    // restarts with its old priority.
    int priority = character_->CurSeqPriority();
    character_->StopSequence(running, false, true);
    character_->StartSequence(running, {.priority = priority, .showWeapon = character_->showsWeapon()});
  }
  if (effId) SpawnEffect(effId);
}

// --- riding

void Combatant::rideOn(const Text& vehicleId) {
  Text id = vehicleId.isEmpty() ? Text() : vehicleId;
  // Nothing happens if the unit already rides this vehicle, or is to dismount without having one.
  // An empty id was made absent above, so both ways to ask for dismounting compare alike.
  if (changesRide_ || (vehicle_ ? vehicle_->data->id == id : id.isAbsent())) return;
  auto field = monster_->world().fieldData();
  if (field && field->type == BattleType::Arena) return;
  SpawnEffect(EtcEffId::ride);
  if (vehicle_) vehicle_->destroy();
  vehicle_ = nullptr;
  changesRide_ = true;  // the simulation calls rideOn() again
  monster_->rideOn(id);
  changesRide_ = false;
  InvalidateTimeScale();

  // For a hidden unit the simulation still rides, but no vehicle is created that would reveal it.
  if (!id.isAbsent() && !isHidden()) {
    if (character_) character_->StopSequence("move", false, true);
    auto turn = character_ && character_->model ? character_->model->rot() : Quaternion();
    // Loading may end after the unit is destroyed, so the callback holds a live reference and
    // checks it.
    vehicle_ = Vehicle::create(id, node(), turn, false, [self = Live<Combatant>(*this)] {
      if (self) self->onVehicleLoaded();
    });
    if (vehicle_ && character_) {
      character_->StartSequence(vehicle_->data->rideani, {.showWeapon = false});
      character_->setIdleSeq(vehicle_->data->rideani);
    }
  } else if (character_) {
    if (!isDead_) {
      character_->setIdleSeq("idle");
      character_->StartIdleSequence(false);
    }
    // Restores the upright rotation, even while frozen, since the vehicle may have tilted the rider.
    character_->setRotation(Quaternion::Euler(0, monster_->getRot(), 0));
  }
  onVehicleLoaded();  // the vehicle may have loaded immediately, or there is none
  setAniMoving(moving());
}

void Combatant::onVehicleLoaded() {
  if (vehicle_) vehicle_->showModel(isShown_ && IsPlayerActive());
  InvalidateAlpha();
  if (!isUser() || !BattleCamera::instance) return;
  bool seated = vehicle_ && vehicle_->linkBone;
  // The offset returns to 0 when the hero dismounts or the vehicle has no bone to sit on.
  BattleCamera::instance->vehicleLinkOffset = seated ? vehicle_->data->hudHeight : 0;
}

}  // namespace Kelvo
