#pragma once
#include <memory>

#include "KelvoBattleLib/battle/skills/OperationExecution.h"

namespace KelvoBattleLib {

struct OperationResult;

// Trigger that observes the operations of its unit, and may change their results.
class IAttackTrigger {
 public:
  virtual void onPreExecuteOperation(const OperationExecution& execution) = 0;
  virtual void onExecuteOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets) = 0;
  // Called for each target, after its result was calculated and before it is applied. "randomIdx" grows with each
  // random chance that was drawn.
  virtual void onDoExecuteOperation(const OperationExecution& execution, OperationExecuteFlag flags, int randomIdx,
                                    Monster& target, OperationResult& result) = 0;
  virtual void onPostExecuteOperation(const OperationExecution& execution) = 0;

 protected:
  ~IAttackTrigger() = default;
};

// Range of the HP ratio of a unit, without its ends. Empty by default.
struct HpRange {
  float above = 1;
  float below = 0;
  bool isEmpty() const { return !(above < below); }
  bool contains(float ratio) const { return above < ratio && ratio < below; }
};

// Detects when a reaction skill has to start. Owned by that skill.
class ITrigger {
 public:
  virtual ~ITrigger() = default;
  // Called in each frame, except while the skill is cooling down. While the skill is idle, it is only called if
  // needsUpdate is set or the HP of the unit are inside hpRange.
  virtual void update(Monster& /*monster*/, float /*deltaTime*/) {}
  bool needsUpdate = false;
  HpRange hpRange;
  virtual void sync(ISynchronizer& s) = 0;
  virtual IAttackTrigger* asAttackTrigger() { return nullptr; }
};

struct TriggerFactory {
  static std::unique_ptr<ITrigger> createTriger(Monster& monster, Skill& skill);  // null for most skills
};

}  // namespace KelvoBattleLib
