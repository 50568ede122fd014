#pragma once
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace KelvoBattleLib {

class Skill;
struct SkillOperation;

// Steps of executing an operation: calculate the result, apply it, show it.
ENUM(OperationExecuteFlag, None, CalcOper, ProcOper, Effect = 4, All = 7);

// One execution of an operation, as passed to all callbacks.
struct OperationExecution {
  Skill& skill;
  const SkillOperation& oper;
  Monster& self;  // the unit that executes it
  int skillRunId = 0;
  int timingIdx = 0;
  SkillTarget firstTarget;
  Monster* invoker = nullptr;  // the unit whose action has triggered it, or null
};

// Identifies an execution in messages of a server.
struct OperationId {
  int skillType = 0;
  uint8_t operNum = 0;
  int timingIdx = 0;
  int skillRunId = 0;
};

}  // namespace KelvoBattleLib
