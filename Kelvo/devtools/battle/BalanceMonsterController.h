#pragma once
#include "engine/ResetAtStart.h"
#include "Kelvo/battle/control/HeroBehaviour.h"
#include "KelvoBattleLib/battle/skills/SkillRunIdAllocator.h"

namespace KelvoBattleLib {
struct SkillTarget;
}

namespace Kelvo {

class TargetCircleEffect;
class UseSkillBehaviour;
class WorldProxy;

// Controls a unit of a balance test. The unit's brain, which runs in the steps of the battle, chooses targets and
// skills; this component only enables it. For a unit without a brain, this component chooses them itself.
class BalanceMonsterController : public Component {
 public:
  static constexpr float MinMoveDirInterval = 0.25f;  // seconds

  void SetBalanceMonsterController(Ref<Monster> hero, Ref<WorldProxy> worldProxy, Ref<SkillUseHandler> useHandler,
                                   Live<Node> clickEffect);
  void SetPet(Ref<Monster> pet) { pet_ = std::move(pet); }
  void clear();
  const Ref<SkillUseHandler>& useHandler() const { return useHandler_; }
  void setUseHandler(Ref<SkillUseHandler> handler) { useHandler_ = std::move(handler); }
  bool autoAttack() const { return autoAttack_; }
  void setAutoAttack(bool on);

  void Behave(Ref<HeroBehaviour> newBehaviour);
  static const Ref<HeroBehaviour>& getBehaviour() { return behaviour_; }
  void moveTo(const Text& fieldId, const Vector3& worldPos, float dist);  // moves the player's own hero
  void moveDir(const Vector3& inputDir, float deltaTime);
  void rideVehicle(bool shouldRide);

  void findTarget(Monster& monster);
  void thinkSkill(Monster& monster, Monster* mainTarget, bool attackSkill);
  void SelectSkill(Monster& monster, int skillType, const SkillTarget& target);
  bool hasSelectedSkill(const Monster& monster) const;
  void stopMove(Monster& monster);
  void OnBGClick() {}
  void changePet(uint64_t /*petId*/) {}

  void onFrame() override;
  void onDestroy() override { clear(); }

 private:
  bool attacks() const;
  void updateBehaviours();
  void mountForLongWay();

  static inline Ref<HeroBehaviour>& behaviour_ = resetAtStart();  // shared by all instances
  Ref<UseSkillBehaviour> useSkillBehaviour_;
  float behaviourUpdateDelay_ = 1;  // seconds
  Ref<Monster> hero_, pet_;
  Ref<WorldProxy> worldProxy_;
  Ref<SkillUseHandler> useHandler_;
  Live<Node> clickEffect_;
  Live<TargetCircleEffect> mainTargetCircle_;
  SkillRunIdAllocator skillRunId_;
  int8_t moveDirIdx_ = -1;
  float moveDirElapsed_ = 0, movingElapsed_ = 0;
  bool autoAttack_ = false;

 public:
  BalanceMonsterController();
  ~BalanceMonsterController() override;
};

}  // namespace Kelvo
