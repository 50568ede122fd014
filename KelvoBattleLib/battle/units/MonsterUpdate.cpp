#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/units/BattleParameter.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

// --- what the world tells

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
  } leaving{*this};  // also when something below fails
  skillMgr.StopAll();
  skillMgr.DestroyAllProjectiles();
  if (auto* master = isPet() ? owner() : nullptr) master->states.removeStateByCaster(getUid());
}

void Monster::onAreaPrepared() {
  if (brain_) brain_->onAreaPrepared();
  stopMove(getPos());
  skillAction_.stop();
}

// --- from frame to frame

void Monster::update(float deltaTimeOri, int64_t) {
  aggro_->Update(*this, deltaTimeOri);
  aggroScore_ -= Data::table<BattleParameter>()->AggroScoreDecreaseSpeed * deltaTimeOri;
  if (spawnKeepDuration_ > 0) {
    spawnKeepDuration_ -= deltaTimeOri;
    if (spawnKeepDuration_ <= 0) {
      shouldDespawn_ = true;
      return;
    }
  }
  if (shouldDespawn()) return;
  skillMgr.update(deltaTimeOri, timeScale_ * deltaTimeOri);
  states.updateTime(deltaTimeOri);
}

bool Monster::shouldDespawn() const { return Entity::shouldDespawn() || shouldDespawn_; }

void Monster::updateDots(float) { throw Error("not built"); }
bool Monster::updateActions(float) { throw Error("not built"); }

}  // namespace KelvoBattleLib
