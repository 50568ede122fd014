#include "KelvoBattleLib/battle/BattleSimulation.h"

#include "TovakCoreLib/time/GameTime.h"

namespace KelvoBattleLib {

BattleSimulation::BattleSimulation(Ref<BattleParam>, Ptr<const FieldData>, BattleWorld::Options) {
  throw Error("not built");
}
BattleSimulation::~BattleSimulation() = default;

void TimeFrameController::start() {
  elapsed_ = 0;
  lastTick_ = startTick_;
}
void TimeFrameController::update(float timeScaleAdd, bool paused) {
  int64_t now = GameTime::getGameTick();
  int64_t passed = paused ? 0 : now - lastTick_;
  lastTick_ = now;  // a pause is never made up for
  float scale = timeScale_ * timeScaleAdd;
  deltaTick_ = scale == 1 ? passed : toLong(scale * float(passed));
  deltaTime_ = scale == 1 ? GameTime::ticksToSec(passed) : scale * GameTime::ticksToSec(passed);
  elapsed_ += deltaTick_;
}
bool TimeFrameController::isStarted() const { return GameTime::getGameTick() >= startTick_; }
void BattleSimulation::SetSnapshot(const BattleSnapshot&) { throw Error("not built"); }
Ref<BattleSnapshot> BattleSimulation::makeSnapshot() const { throw Error("not built"); }
void BattleSimulation::update(float, PerfCounter*) { throw Error("not built"); }
void BattleSimulation::destroy() { throw Error("not built"); }
void BattleSimulation::addCmd(Ref<Cmd>) { throw Error("not built"); }
void BattleSimulation::addEntity(const EntitySnapshot&, bool) { throw Error("not built"); }
void BattleSimulation::removeEntity(uint64_t) { throw Error("not built"); }
int64_t BattleSimulation::pause(int64_t) { throw Error("not built"); }
void BattleSimulation::resume() { throw Error("not built"); }
void BattleSimulation::pauseUntil(int64_t) { throw Error("not built"); }
bool BattleSimulation::isPaused() const { throw Error("not built"); }
bool BattleSimulation::IsStarted() const { throw Error("not built"); }
int64_t BattleSimulation::elapsedTicks() const { throw Error("not built"); }
int64_t BattleSimulation::calcElapsedTick(int64_t) const { throw Error("not built"); }
void BattleSimulation::setResult(int) { throw Error("not built"); }
void BattleSimulation::end() { throw Error("not built"); }
BattleType BattleSimulation::getBattleType() const { throw Error("not built"); }

}  // namespace KelvoBattleLib
