#pragma once
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace KelvoBattleLib {

class Skill;
struct SkillOperation;

// Steps of executing an operation: calculate the result, apply it, show it.
ENUM(OperationExecuteFlag, None, CalcOper, ProcOper, Effect = 4, All = 7);

// Execution of an operation, as all who take part in it are told of it.
struct OperationExecution {
  Skill& skill;
  const SkillOperation& oper;
  Monster& self;  // who executes it
  int skillRunId = 0;
  int timingIdx = 0;
  SkillTarget firstTarget;
  Monster* invoker = nullptr;  // whose deed it answers, if any
};

// Name of an execution by which a server tells its result.
struct OperationId {
  int skillType = 0;
  uint8_t operNum = 0;
  int timingIdx = 0;
  int skillRunId = 0;
};

}  // namespace KelvoBattleLib
