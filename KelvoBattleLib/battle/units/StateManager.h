#pragma once
#include "KelvoBattleLib/battle/units/MonsterState.h"
#include "KelvoBattleLib/tables/units/RaceType.h"
#include "TovakCoreLib/base/FunctionRef.h"

namespace KelvoBattleLib {

// Numbers of a unit's good and bad states. One may count on both sides, a carried flag on none.
struct StateCounts {
  uint8_t buff = 0;
  uint8_t debuff = 0;
  bool flagHolder = false;
};

// The states on one unit, in the order in which they came. Each change reaches the unit's abilities at once.
class StateManager {
 public:
  explicit StateManager(Monster& body) : body_(body) {}
  StateManager(const StateManager&) = delete;
  StateManager& operator=(const StateManager&) = delete;

  void addSkillState(const AbnormalStateInfo& info);  // replaces all that the same skill put here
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
  void removeAbnormal(float reduceRate);  // these two shorten, by a rate of the full time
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
