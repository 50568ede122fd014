#pragma once
#include <vector>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/SkillRunIdAllocator.h"
#include "KelvoBattleLib/battle/units/Monster.h"

namespace KelvoBattleLib {

// By the clock of the battle, for run ids. In no time zone: threads that ask for theirs wait for each other.
DateTime hostTime();

// Referee of a world that decides: it carries out what the world only announces. Reactions run or end, summoned units
// come.
class Referee {
 public:
  // Gives a summoned unit its brain, before it comes into the world.
  using Welcome = std::function<void(Monster&)>;
  Referee(BattleWorld& world, Welcome welcome);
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
  const Welcome welcome_;
  SkillRunIdAllocator runIds_{Authority::Server, hostTime};
  std::vector<Reaction> reactions_;  // of this frame
  std::vector<Subscription> heard_;
};

}  // namespace KelvoBattleLib
