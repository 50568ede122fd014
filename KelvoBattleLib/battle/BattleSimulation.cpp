/*
 * Runs one battle as a clock, a queue of commands and a world that advance together frame by
 * frame. Both start() and SetSnapshot() create the clock, and until its start tick is reached
 * update() does nothing. Each frame moves the clock, applies the commands whose delay has run out,
 * advances the world unless paused, and then raises onAdvance. Commands come before the world's
 * step, so that step already sees their effect. After destroy() there is no clock, so further
 * updates do nothing.
 */
#include "KelvoBattleLib/battle/BattleSimulation.h"

#include <chrono>
#include <thread>

#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/PerfCounter.h"
#include "TovakCoreLib/time/GameTime.h"

namespace KelvoBattleLib {

// --- TimeFrameController

void TimeFrameController::start() {
  elapsed_ = 0;
  // The first update therefore counts all time since the start tick, which lets a client that
  // joins late catch up in one step.
  lastTick_ = startTick_;
}
void TimeFrameController::update(float timeScaleAdd, bool paused) {
  int64_t now = GameTime::getGameTick();
  int64_t passed = paused ? 0 : now - lastTick_;
  lastTick_ = now;  // paused time is skipped, not caught up later
  float scale = timeScale_ * timeScaleAdd;
  // A scale of 1 bypasses float, which can't hold large tick counts exactly.
  deltaTick_ = scale == 1 ? passed : toLong(scale * float(passed));
  deltaTime_ = scale == 1 ? GameTime::ticksToSec(passed) : scale * GameTime::ticksToSec(passed);
  elapsed_ += deltaTick_;
}
bool TimeFrameController::isStarted() const { return GameTime::getGameTick() >= startTick_; }

// --- lifecycle

BattleSimulation::BattleSimulation(Ref<BattleParam> param, Ptr<const FieldData> field, BattleWorld::Options options)
    : param_(std::move(param)), world_(make<BattleWorld>(field, param_->seed, options)) {}
BattleSimulation::~BattleSimulation() = default;

void BattleSimulation::start() {
  BattleSnapshot now;
  now.starttick = GameTime::getGameTick();
  SetSnapshot(now);
}

void BattleSimulation::SetSnapshot(const BattleSnapshot& snapshot) {
  frameController_ = std::make_unique<TimeFrameController>(snapshot.starttick, 1.0f);
  frameController_->start();
  pauseUntilTick_ = snapshot.pauseUntil;
  cmds_.clear();
  for (auto& stored : snapshot.cmds) {
    try {
      // Null for command types that only servers have.
      if (auto cmd = CmdSerializer::deserialize(stored->type, stored->buf)) cmds_.push_back(cmd);
    } catch (...) {
      Logger::exception("BattleSimulation.SetSnapshot");
    }
  }
}

Ref<BattleSnapshot> BattleSimulation::makeSnapshot() const {
  if (!frameController_) throw Error("the battle has no clock yet");
  auto snapshot = make<BattleSnapshot>();
  snapshot->starttick = frameController_->getStartTick();
  snapshot->timeScale = frameController_->getTimeScale();
  snapshot->pauseUntil = pauseUntilTick_;
  for (auto& cmd : cmds_) snapshot->cmds.add(make<CmdSnapshot>(int(cmd->type()), CmdSerializer::serialize(*cmd)));
  return snapshot;
}

void BattleSimulation::update(float timeScale, PerfCounter* pf) {
  if (!IsStarted()) return;
  auto& perf = pf ? *pf : PerfCounter::null();
  auto world = world_;  // keeps the world alive if a command or callback destroys the battle
  frameController_->update(timeScale, isPaused());
  // Read before the commands run, since one of them may call destroy(), which drops the clock.
  int64_t now = frameController_->getElapsedTicks();
  float deltaTime = frameController_->getDeltatime();
  {
    auto section = perf.enter("cmds");
    applyCmds(frameController_->getDeltaTick(), now, *world);
  }
  {
    auto section = perf.enter("advance");
    if (testSleep > 0 && !isPaused()) std::this_thread::sleep_for(std::chrono::milliseconds(testSleep));
    if (!isPaused()) world->update(deltaTime, now, perf);
  }
  auto section = perf.enter("handlers");
  onAdvance.raise();
}

// Also called while the battle is paused, but then the delays of the commands don't run down.
void BattleSimulation::applyCmds(int64_t passed, int64_t now, BattleWorld& world) {
  // An index survives what a command may do to the list: append to it or, through destroy(), clear
  // it. It moves on only past commands that stay, because erasing one brings the next to the same
  // place.
  for (size_t i = 0; i < cmds_.size();) {
    auto cmd = cmds_[i];
    cmd->remainTick -= passed;
    if (cmd->remainTick > 0) {
      ++i;
      continue;
    }
    // Removed before it is applied, so a command that throws isn't tried again in the next frame.
    cmds_.erase(cmds_.begin() + i);
    try {
      cmd->apply(now, world);
    } catch (...) {
      Logger::exception(cmd->toText());
    }
  }
}

void BattleSimulation::setResult(int winTeam) {
  isGameOver_ = true;
  winTeamFlag_ = winTeam;
  if (world_) world_->setWinTeamFlag(winTeam);  // end() reads it from the world
}

void BattleSimulation::end() {
  if (!world_) return;
  winTeamFlag_ = world_->getWinTeamFlag();
  world_->onBattleEnd();
}

// id(), world() and getBattleType() use what is released here, so they must not be called
// afterwards. update() and end() just return.
void BattleSimulation::destroy() {
  cmds_.clear();
  if (world_) world_->destroy();
  world_ = nullptr;
  param_ = nullptr;
  frameController_ = nullptr;
}

BattleType BattleSimulation::getBattleType() const { return world_->fieldData()->type; }

// --- commands and entities

void BattleSimulation::addCmd(Ref<Cmd> cmd) {
  // A command for a monster in the world waits in that monster's own queue. Without a uid, or if
  // the monster isn't there, it waits in the battle's queue, the only one that makeSnapshot()
  // saves.
  if (auto* monster = cmd->monsterUid ? world_->findMonster(cmd->monsterUid) : nullptr)
    monster->addCmd(std::move(cmd));
  else
    cmds_.push_back(std::move(cmd));
}

void BattleSimulation::addEntity(const EntitySnapshot& snapshot, bool spawned) {
  auto entity = Entity::Read(snapshot.buf, *world_);
  if (!entity) return;
  // The entity that is already in the world stays, so a repeated message doesn't replace its
  // state.
  if (world_->findEntity(entity->getUid()))
    return Logger::error(format("Entity dup {0} {1}", entity->getUid(), entity->entityType()));
  if (filterAddEntity && filterAddEntity(*entity)) return;
  world_->addEntity(entity, {.spawned = spawned});
}

void BattleSimulation::removeEntity(uint64_t uid) { world_->removeEntity(uid); }

// --- pausing and time

int64_t BattleSimulation::pause(int64_t duration) {
  pauseUntilTick_ = duration < 0 ? -1 : GameTime::getGameTick() + duration;
  return pauseUntilTick_;
}
// isPaused() needs a tick later than now, so storing the current one ends the pause at once, even
// one without an end.
void BattleSimulation::resume() { pauseUntilTick_ = GameTime::getGameTick(); }
void BattleSimulation::pauseUntil(int64_t tick) { pauseUntilTick_ = tick; }
bool BattleSimulation::isPaused() const {
  if (pauseUntilTick_ == 0) return false;  // never paused, as usual, so the clock isn't needed
  return pauseUntilTick_ < 0 || GameTime::getGameTick() < pauseUntilTick_;
}

bool BattleSimulation::IsStarted() const { return frameController_ && frameController_->isStarted(); }
int64_t BattleSimulation::elapsedTicks() const { return frameController_ ? frameController_->getElapsedTicks() : -1; }
// Turns a delay into battle time: 50 ticks at 200 elapsed give 250. Without a clock the delay is
// returned as it is.
int64_t BattleSimulation::calcElapsedTick(int64_t ticks) const {
  return frameController_ ? ticks + frameController_->getElapsedTicks() : ticks;
}

}  // namespace KelvoBattleLib
