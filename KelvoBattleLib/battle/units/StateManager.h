#pragma once
#include "KelvoBattleLib/battle/units/MonsterState.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

// Numbers of good and bad states on a unit. A state may count as both; carrying a flag counts as neither.
struct StateCounts {
  uint8_t buff = 0;
  uint8_t debuff = 0;
  bool flagHolder = false;
};

// States of one unit, in the order in which they were added. Each change updates the abilities of the unit at once.
class StateManager {
 public:
  explicit StateManager(Monster& body) : body_(body) {}
  StateManager(const StateManager&) = delete;
  StateManager& operator=(const StateManager&) = delete;

  void addSkillState(const AbnormalStateInfo& info);  // replaces all states from the same skill
  uint64_t addItemSkillState(uint64_t uid, const ItemSkillData& data, float keepTime);
  void addLegacyState(const LegacyState& state);

  void removeState(MonsterStateType type);
  void removeLegacyStates(MonsterStateType type);
  void removeStates(RaceType raceType, int skillType);
  void removeStates(const List<uint64_t>& uids);
  void removeStateByCaster(uint64_t casterUid);
  void removeAllAbnormalState();
  void removeGoodBufs();
  void removeBadBufs();
  void removeAllShields();
  void removeAbnormal(float reduceRate);  // both shorten states by a share of their total time
  void reduceDebuffTime(float reduceRate);

  void updateTime(float deltaTime);
  void updateEvent(MonsterStateEventType type, Monster* invoker);

  bool checkState(MonsterStateType type) const { return getState(type) != nullptr; }
  bool canAddState(MonsterStateType type) const;
  MonsterState* getState(MonsterStateType type) const;
  MonsterState* getItemSkillState(int buffType) const;
  MonsterState* getItemSkillStateByItemSkillId(int itemSkillId) const;
  StateCounts hasState() const;
  bool hasBadState() const;
  void foreachState(FunctionRef<void(MonsterState&)> visit) const;
  const List<Ref<MonsterState>>& getAllState() const { return states_; }

  void sync(ISynchronizer& s);

 private:
  void add(const Ref<MonsterState>& state);
  void removeIf(FunctionRef<bool(MonsterState&)> test);
  void remove(const List<Ref<MonsterState>>& chosen);
  void onStart(MonsterState& state);
  void onEnd(MonsterState& state);
  void fillPotion(MonsterState& state);
  void settlePotion(MonsterState& state);

  Monster& body_;
  List<Ref<MonsterState>> states_ = empty;
};

}  // namespace KelvoBattleLib
