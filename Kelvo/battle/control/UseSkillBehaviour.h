#pragma once
#include "Kelvo/battle/control/HeroBehaviour.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"

namespace Kelvo {

// Uses a skill once: moves into range, and waits until the skill can be used.
class UseSkillBehaviour : public HeroBehaviour {
 public:
  UseSkillBehaviour(int skillRunId, Ref<Skill> skill, SkillTarget target);
  ~UseSkillBehaviour() override;
  bool isTargetUnreachable = false;  // set if it has failed for lack of a path
  bool autoAttack() const override { return false; }
  bool isOutOfReach(const Monster& hero) const;  // whether the hero has to move closer first
  Status action(Monster& hero, SkillUseHandler& useHandler, bool isIdle) override;

 protected:
  float reach() const;
  bool isTargetDead(const Monster& unit) const;
  bool isTargetMoved(const Monster& unit) const;  // since the last path to it was built
  Status approach(Monster& unit, SkillUseHandler& useHandler);
  Status use(Monster& unit, SkillUseHandler& useHandler) const;
  const SkillTarget& target() const { return target_; }

 private:
  bool isAboutToDie(Monster& hero) const;

  const int skillRunId_;
  const Ref<Skill> skill_;
  const SkillTarget target_;
  std::optional<Vector3> lastTargetPosOfPath_;
};

// Uses a skill of a pet, whose range is measured from its figure.
class UseSkillBehaviourPet final : public UseSkillBehaviour {
 public:
  using UseSkillBehaviour::UseSkillBehaviour;
  Status action(Monster& pet, SkillUseHandler& useHandler, bool isIdle) override;
};

}  // namespace Kelvo
