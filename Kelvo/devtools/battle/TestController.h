#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/skills/SkillRunIdAllocator.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace Kelvo {

class Combatant;
class WorldProxy;

// Drives a test battle by keyboard:
//   2 kills the second team
//   [ ] slow down and speed up, Space stops the time and lets it go on
//   U Y put the battle's clock back and forward by 0.1 s
//   I lets nobody lose HP, E shows no effects
//   Z X C V use the skills 0 to 3 of whom the player has picked, or else of the hero
class TestController : public Component {
 public:
  static inline Live<TestController> instance;
  static void init(Combatant& hero);  // whenever he enters a battle; it sleeps in the real game
  static void destroy();
  void setHero(Live<Combatant> hero) { hero_ = hero; }
  void select(Live<Node> unit) { selected_ = unit; }  // which uses the skills in the hero's place

  static void useSkill(Monster& monster, int skillType);  // walks into its reach first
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

  static inline List<SkillReserved> skillReserveds_ = empty;  // the oldest first
  static SkillRunIdAllocator skillRunId_;
  Live<Combatant> hero_, combatant_;
  Live<Node> selected_;
};

}  // namespace Kelvo
