#pragma once
#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/skills/SkillRunIdAllocator.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace Kelvo {

class Combatant;
class WorldProxy;

// Keyboard shortcuts of a test battle:
//   2 kills the second team
//   [ ] slow the battle down and speed it up, Space pauses and resumes it
//   U Y move the battle's clock back and forward by 0.1 s
//   I toggles whether units lose HP, E toggles effects
//   Z X C V use the skills 0 to 3 of the selected unit, or of the hero
class TestController : public Component {
 public:
  static inline Live<TestController> instance;
  static void init(Combatant& hero);  // called whenever the hero enters a battle; inactive outside of test battles
  static void destroy();
  void setHero(Live<Combatant> hero) { hero_ = hero; }
  void select(Live<Node> unit) { selected_ = unit; }  // this unit uses the skills instead of the hero

  static void useSkill(Monster& monster, int skillType);  // moves into range first if necessary
  static void setSkillReserved(Monster& monster, int skillType, const SkillTarget& target, int skillRunId);
  static void foreachCombatants(const std::function<void(Combatant&)>& f);

  void onWake() override;
  void onFrame() override;

 private:
  struct SkillReserved {
    Ref<MonsterLink> monster;
    int skillType = 0;
    SkillTarget target;
    int skillRunId = 0;
  };
  static void useReserved();
  static Ref<WorldProxy> worldProxy();

  static inline List<SkillReserved>& skillReserveds_ = resetAtStart(empty);  // oldest first
  static SkillRunIdAllocator skillRunId_;
  Live<Combatant> hero_, combatant_;
  Live<Node> selected_;
};

}  // namespace Kelvo
