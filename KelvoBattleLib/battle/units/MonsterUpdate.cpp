#include <algorithm>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/Cmd.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/PerfCounter.h"
#include "TovakCoreLib/time/GameTime.h"

namespace KelvoBattleLib {

// --- callbacks from the world

void Monster::onBattleStart() {
  if (brain_) brain_->stopPartyFollow();
}

void Monster::onBattleEnd() {
  states.removeAllAbnormalState();
  if (auto* pet = world().findMyPet(getUid())) states.removeStateByCaster(pet->getUid());
  reset(getPos());
}

void Monster::onRemovedFromWorld() {
  struct Leaving {
    Monster& unit;
    ~Leaving() {
      unit.brain_ = nullptr;
      if (unit.link_) unit.link_->clear();
      unit.link_ = nullptr;
      unit.Entity::onRemovedFromWorld();
    }
  } leaving{*this};  // runs even if something below throws
  skillMgr.StopAll();
  skillMgr.DestroyAllProjectiles();
  if (auto* master = isPet() ? owner() : nullptr) master->states.removeStateByCaster(getUid());
}

void Monster::onAreaPrepared() {
  if (brain_) brain_->onAreaPrepared();
  stopMove(getPos());
  skillAction_.stop();
}

// --- per-frame update

// Actions run on the unit's own clock, which is slower or faster in some states. Buffs, cooldowns and commands use the
// time of the frame.
void Monster::update(float deltaTimeOri, int64_t now) {
  auto section = world().perf().enter("_aggro.Update");
  aggro().Update(*this, deltaTimeOri);
  aggroScore_ -= Data::table<BattleParameter>()->AggroScoreDecreaseSpeed * deltaTimeOri;
  if (spawnKeepDuration_ > 0) {
    spawnKeepDuration_ -= deltaTimeOri;
    if (spawnKeepDuration_ <= 0) {
      shouldDespawn_ = true;
      return;
    }
  }
  if (isServerDead_) {
    section.next("dead");
    updateServerDeath(deltaTimeOri);
  }
  if (shouldDespawn()) return;
  section.next("cmds");
  if (!cmds_.isEmpty()) updateCmds(deltaTimeOri, now);
  float deltaTime = timeScale_ * deltaTimeOri;
  setActionDelay(actionDelay_ - deltaTime);
  setMoveDelay(moveDelay_ - deltaTime);
  section.next("skillMgr.update");
  skillMgr.update(deltaTimeOri, deltaTime);
  section.next("_stateManager.updateTime");
  states.updateTime(deltaTimeOri);
  section.next("updateDots");
  if (!dots_.isEmpty()) updateDots(deltaTime);
  if (comboRemainTicks_ <= 0)
    comboNum_ = 0;
  else
    comboRemainTicks_ -= GameTime::secToTicks(deltaTime);
  section.next("updateActions");
  updateActions(deltaTime);
  section.next("cooltimes");
  cooltimes_.removeIf([&](auto& cooltime) { return (cooltime.remaintime -= deltaTimeOri) <= 0; });
  section.next("regen");
  if (!IsDead() && isPlayer()) regenerate(deltaTimeOri);
  section.next("brain");
  if (brain_) brain_->think(deltaTime);
}

bool Monster::shouldDespawn() const { return Entity::shouldDespawn() || shouldDespawn_; }

// Waits a moment for the last hit, then kills the unit without it. A snapshot that arrives in between only sets the HP
// to 0, so the unit still has to die here.
void Monster::updateServerDeath(float deltaTime) {
  constexpr float timeout = 0.5f;
  serverDeadElapsed_ += deltaTime;
  if (serverDeadElapsed_ < timeout || didDead_) return;
  DamageInfo damage(AttributeType::None, 1, false, false);
  damage.targetIsDead = true;
  dead(damage, nullptr);
  events().onMonsterDie(*this, damage, nullptr);
}

// A command may clear the queue or append to it.
void Monster::updateCmds(float deltaTime, int64_t now) {
  if (IsDead() || isServerDead_) cmds_.clear();
  int64_t passed = GameTime::secToTicks(deltaTime);
  for (int i = 0; i < cmds_.size();) {
    auto cmd = cmds_[i];
    if (cmd && (cmd->remainTick -= passed) > 0) {
      ++i;
      continue;
    }
    cmds_.removeAt(i);
    if (!cmd) continue;
    try {
      cmd->apply(now, world());
    } catch (...) {
      Logger::exception(cmd->toText());
    }
  }
}

// A tick may kill the unit, which removes all damage over time. After a tick, the same index is checked again: the
// entry there gains the time of the frame a second time, as on the servers.
void Monster::updateDots(float deltaTime) {
  constexpr int maxTicks = 1000;  // ticks per frame; a server may send an interval of 0 and any count
  bool changed = false;
  for (int i = 0, ticks = 0; i < dots_.size() && ticks < maxTicks;) {
    if ((dots_[i]->elapsed += deltaTime) < dots_[i]->interval) {
      ++i;
      continue;
    }
    auto dot = dots_[i];
    ++ticks;
    dot->elapsed -= dot->interval;
    if (--dot->count <= 0) {
      dots_.removeAt(i);
      changed = true;
    }
    DamageInfo damage(dot->attr, dot->dmg, true, false);
    auto* attacker = world().findMonster(dot->attackerId);
    calcTakingDamage(attacker, dot->attackerLv, damage);
    takeDamage(attacker, damage, {.byServer = world().isServer()});
    events().onDotDamage.raise(*this, attacker ? dot->attackerId : 0, dot->attackerLv, damage);
  }
  if (changed) events().onDotChanged.raise(*this);
}

bool Monster::updateActions(float deltaTime) {
  if (reviveAction_.update(deltaTime)) return true;
  bool busy = operateAction_.update(deltaTime) || warpAction_.update(deltaTime) || retreatAction_.update(deltaTime) ||
              skillAction_.update(deltaTime);
  if (isMovingDesired() && canMove()) {
    moveByPadAction_.start(dirIdxDesired_);
    moveToTargetAction_.stop();
  } else if (moveByPadAction_.isActive()) {
    moveByPadAction_.stop();
  }
  if (moveByPadAction_.update(deltaTime)) return true;
  return moveToTargetAction_.update(deltaTime) || busy;
}

// Restores only as much as the active potions have left.
void Monster::regenerate(float deltaTime) {
  auto restored = [&](MonsterAbilityType ability, float max, BuffItemSlotType slot) {
    auto heal = abilities_->getPointAndRate(ability);
    auto* potion = states.getItemSkillState(int(slot));
    return potion ? potion->checkRemainValue((heal.point + max * heal.rate) * deltaTime) : 0;
  };
  if (float max = getMaxMp(); curMp_ < max)
    setCurMp(std::min(curMp_ + restored(MonsterAbilityType::MpHeal, max, BuffItemSlotType::MpPotion), max));
  if (float max = getMaxHp(); curHp_ < max)
    setCurHp(std::min(curHp_ + restored(MonsterAbilityType::HpHeal, max, BuffItemSlotType::HpPotion), max));
}

}  // namespace KelvoBattleLib
