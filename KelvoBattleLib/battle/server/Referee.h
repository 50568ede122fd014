#pragma once
#include <vector>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/SkillRunIdAllocator.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

// Current time for skill run IDs. Has no time zone, since threads block each other when they look it up.
DateTime hostTime();

// Carries out what the world of a server only announces: starts and ends reactions, and adds summoned units.
class Referee {
 public:
  // Called for each summoned unit before it is added to the world, to give it a brain.
  using OnSummon = std::function<void(Monster&)>;
  Referee(BattleWorld& world, OnSummon onSummon);
  Referee(const Referee&) = delete;
  Referee& operator=(const Referee&) = delete;

 private:
  struct Reaction {
    Ref<Monster> unit;
    Ref<Skill> skill;
    SkillTarget target;
    Ref<Monster> invoker;
    bool begins;
  };
  void react();
  void run(const Reaction& reaction);
  void summon(const OperationExecution& execution, const Ref<MonsterInfo>& info, const Vector3& pos);

  BattleWorld& world_;
  const OnSummon onSummon_;
  SkillRunIdAllocator runIds_{Authority::Server, hostTime};
  std::vector<Reaction> reactions_;  // triggered in this frame
  std::vector<Subscription> subscriptions_;
};

}  // namespace KelvoBattleLib
