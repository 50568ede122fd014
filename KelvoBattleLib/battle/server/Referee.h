#pragma once
#include <vector>

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/battle/skills/SkillRunIdAllocator.h"

namespace KelvoBattleLib {

// By the clock of the battle, for run ids. In no time zone: threads that ask for theirs wait for each other.
DateTime hostTime();

// Where the world decides, somebody has to carry out what it only announces: reactions run or end, summoned units come.
class Referee {
 public:
  explicit Referee(BattleWorld& world);
  Referee(const Referee&) = delete;
  Referee& operator=(const Referee&) = delete;

  std::function<void(Monster&)> onSummoned;  // before it comes into the world

 private:
  void summon(const OperationExecution& execution, const Ref<MonsterInfo>& info, const Vector3& pos);

  BattleWorld& world_;
  SkillRunIdAllocator runIds_{Authority::Server, hostTime};
  std::vector<Subscription> heard_;
};

}  // namespace KelvoBattleLib
