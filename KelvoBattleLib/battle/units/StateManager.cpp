#include "KelvoBattleLib/battle/units/StateManager.h"

namespace KelvoBattleLib {

template <class Test>
static void endThose(const List<Ref<MonsterState>>& states, Test test) {
  if (states.any(test)) throw Error("not built");
}

void StateManager::addSkillState(const AbnormalStateInfo&) { throw Error("not built"); }
uint64_t StateManager::addItemSkillState(uint64_t, const ItemSkillData&, float) { throw Error("not built"); }
void StateManager::addLegacyState(const LegacyState&) { throw Error("not built"); }
void StateManager::removeState(MonsterStateType) { throw Error("not built"); }
void StateManager::removeLegacyStates(MonsterStateType) { throw Error("not built"); }
void StateManager::removeStates(RaceType, int) { throw Error("not built"); }
void StateManager::removeStates(const List<uint64_t>&) { throw Error("not built"); }
void StateManager::removeStateByCaster(uint64_t casterUid) {
  endThose(states_, [&](auto& state) { return state->source().caster() == casterUid; });
}
void StateManager::removeAllAbnormalState() {
  endThose(states_, [](auto& state) { return !state->source().isPermanent(); });
}
void StateManager::removeGoodBufs() { throw Error("not built"); }
void StateManager::removeBadBufs() { throw Error("not built"); }
void StateManager::removeAllShields() { throw Error("not built"); }
void StateManager::removeAbnormal(float) { throw Error("not built"); }
void StateManager::reduceDebuffTime(float) { throw Error("not built"); }
void StateManager::updateTime(float deltaTime) {
  for (auto& state : states_) state->updateTime(deltaTime);
}
void StateManager::updateEvent(MonsterStateEventType, Monster*) { throw Error("not built"); }
bool StateManager::canAddState(MonsterStateType) const { throw Error("not built"); }
MonsterState* StateManager::getState(MonsterStateType type) const {
  auto* state = states_.find([&](auto& active) { return active->getType() == type; });
  return state ? state->get() : nullptr;
}
MonsterState* StateManager::getItemSkillState(int) const { throw Error("not built"); }
MonsterState* StateManager::getItemSkillStateByItemSkillId(int) const { throw Error("not built"); }
StateCounts StateManager::hasState() const {
  StateCounts counts;
  for (auto& state : states_) {
    if (state->getType() == MonsterStateType::FlagHolder) {
      counts.flagHolder = true;
      continue;
    }
    counts.buff += state->IsGood();
    counts.debuff += state->source().isAbnormal();
  }
  return counts;
}
bool StateManager::hasBadState() const { throw Error("not built"); }
void StateManager::foreachState(FunctionRef<void(MonsterState&)> visit) const {
  for (int i = 0; i < states_.size(); ++i) visit(*Ref<MonsterState>(states_[i]));
}
void StateManager::sync(ISynchronizer&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
