#pragma once
#include <memory>

#include "KelvoBattleLib/battle/skills/OperationExecution.h"

namespace KelvoBattleLib {

struct OperationResult;

// A trigger that follows the operations which its unit executes, and may change their results.
class IAttackTrigger {
 public:
  virtual void onPreExecuteOperation(const OperationExecution& execution) = 0;
  virtual void onExecuteOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets) = 0;
  // For each target, when its result is there but not yet applied. The index grows with each chance that was drawn.
  virtual void onDoExecuteOperation(const OperationExecution& execution, OperationExecuteFlag flags, int randomIdx,
                                    Monster& target, OperationResult& result) = 0;
  virtual void onPostExecuteOperation(const OperationExecution& execution) = 0;

 protected:
  ~IAttackTrigger() = default;
};

// Watches for the moment of one reaction skill, which owns it.
class ITrigger {
 public:
  virtual ~ITrigger() = default;
  virtual void update(Monster& monster, float deltaTime) = 0;
  virtual void sync(ISynchronizer& s) = 0;
  virtual IAttackTrigger* asAttackTrigger() { return nullptr; }
};

struct TriggerFactory {
  static std::unique_ptr<ITrigger> createTriger(Monster& monster, Skill& skill);  // none for most skills
};

}  // namespace KelvoBattleLib
