#pragma once
#include <functional>

#include "Kelvo/battle/control/HeroBehaviour.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace Kelvo {

class ClickEffect;
class ClientProxy;
class WorldProxy;

// Drives the hero: by stick, by what he does for a while, and by the automatic modes.
class HeroController : public Object {
 public:
  ENUM(AutoActionType, None, Battle, Collect);
  using Points = List<Ref<NpcPointData>>;

  HeroController(Ref<Monster> hero, Ref<WorldProxy> worldProxy, Ref<SkillUseHandler> useHandler,
                 Live<ClickEffect> clickEffect);
  ~HeroController() override;

  static inline bool Paused = false;  // chooses no skills by itself
  static void StaticInit();
  static const Ref<HeroBehaviour>& getBehaviour() { return behaviour; }
  static void ClearBehaviour() { behaviour = nullptr; }  // without stopping it

  const Ref<Monster>& hero() const { return hero_; }
  const Ref<SkillUseHandler>& useHandler() const { return useHandler_; }
  void SetPet(Ref<Monster> pet) { pet_ = std::move(pet); }
  const Ref<Monster>& GetPet() const { return pet_; }

  void moveDir(const Vector3& inputDir, float deltaTime);  // of the stick, in each frame; zero when it is let go
  void update();
  void moveTo(const Text& fieldId, const Vector3& worldPos, float dist, bool searchEnemy, Callback<bool> onReachToNpc);
  void Behave(Ref<HeroBehaviour> newBehaviour);  // none to end the present one
  void SelectSkill(Monster& monster, int skillType, const SkillTarget& target);
  bool hasSelectedSkill(const Monster& monster) const;
  void rideVehicle(bool shouldRide);
  void stopMove(Monster& monster);
  void stopOperateAction();
  void clear();

  AutoActionType AutoAction() const { return autoAction_; }
  bool AutoActiveSkill() const { return autoActiveSkill_; }
  void setAutoAction(AutoActionType action) { setAutoAction(action, autoActiveSkill_); }
  void setAutoAction(AutoActionType action, bool autoSkill);
  void resetAutoAction() { setAutoAction(AutoActionType::None); }
  Event<AutoActionType> onAutoActionStateChanged;
  void ApplyAutoBattleMonsterSpawns(Points selecteds);
  void ClearAutoBattleMonsterSpawns();
  void cancelTaskFindNextTarget();
  bool TargetedAttack = false;  // the player wants the main target dead
  std::function<bool(ClientProxy&)> filterAutoCollect;

 private:
  static inline Ref<HeroBehaviour> behaviour;
  Ref<Monster> hero_, pet_;
  Ref<SkillUseHandler> useHandler_;
  AutoActionType autoAction_{};
  bool autoActiveSkill_ = true;
};

}  // namespace Kelvo
