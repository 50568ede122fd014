#pragma once
#include <memory>

#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace KelvoBattleLib {

class Skill;
struct OperationResult;
struct SkillOperation;

// What an execution of an operation does: calculate the result, apply it, show it.
ENUM(OperationExecuteFlag, None, CalcOper, ProcOper, Effect = 4, All = 7);

// Watches for the moment of one reaction skill.
class ITrigger {
 public:
  virtual ~ITrigger() = default;
  virtual void update(Monster& monster, float deltaTime) = 0;
  virtual void sync(ISynchronizer& s) = 0;
};

// A trigger that follows the operations which its unit executes, and may change their results.
class IAttackTrigger {
 public:
  virtual void onPreExecuteOperation(Monster& self, Skill& skill, const SkillOperation& oper) = 0;
  virtual void onExecuteOperation(Monster& self, Skill& skill, const SkillOperation& oper,
                                  const List<Ref<Monster>>& targets) = 0;
  virtual void onDoExecuteOperation(OperationExecuteFlag flag, int skillRunId, int randomIdx,
                                    const SkillTarget& firstTarget, Monster* invoker, Monster& self, Skill& skill,
                                    const SkillOperation& oper, int timingIdx, Monster& target,
                                    OperationResult& result) = 0;
  virtual void onPostExecuteOperation(Monster& self, Skill& skill, const SkillOperation& oper) = 0;

 protected:
  ~IAttackTrigger() = default;
};

struct TriggerFactory {
  static std::unique_ptr<ITrigger> createTriger(Monster& monster, Skill& skill);  // none for most skills
};

}  // namespace KelvoBattleLib
