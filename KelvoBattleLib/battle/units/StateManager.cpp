#include "KelvoBattleLib/battle/units/StateManager.h"

namespace KelvoBattleLib {

void StateManager::addSkillState(const AbnormalStateInfo&) { throw Error("not built"); }
uint64_t StateManager::addItemSkillState(uint64_t, const ItemSkillData&, float) { throw Error("not built"); }
void StateManager::addLegacyState(const LegacyState&) { throw Error("not built"); }
void StateManager::removeState(MonsterStateType) { throw Error("not built"); }
void StateManager::removeLegacyStates(MonsterStateType) { throw Error("not built"); }
void StateManager::removeStates(RaceType, int) { throw Error("not built"); }
void StateManager::removeStates(const List<uint64_t>&) { throw Error("not built"); }
void StateManager::removeStateByCaster(uint64_t) { throw Error("not built"); }
void StateManager::removeAllAbnormalState() { throw Error("not built"); }
void StateManager::removeGoodBufs() { throw Error("not built"); }
void StateManager::removeBadBufs() { throw Error("not built"); }
void StateManager::removeAllShields() { throw Error("not built"); }
void StateManager::removeAbnormal(float) { throw Error("not built"); }
void StateManager::reduceDebuffTime(float) { throw Error("not built"); }
void StateManager::updateTime(float) { throw Error("not built"); }
void StateManager::updateEvent(MonsterStateEventType, Monster*) { throw Error("not built"); }
bool StateManager::canAddState(MonsterStateType) const { throw Error("not built"); }
MonsterState* StateManager::getState(MonsterStateType) const { throw Error("not built"); }
MonsterState* StateManager::getItemSkillState(int) const { throw Error("not built"); }
MonsterState* StateManager::getItemSkillStateByItemSkillId(int) const { throw Error("not built"); }
StateCounts StateManager::hasState() const { throw Error("not built"); }
bool StateManager::hasBadState() const { throw Error("not built"); }
void StateManager::foreachState(FunctionRef<void(MonsterState&)>) const { throw Error("not built"); }
void StateManager::sync(ISynchronizer&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
