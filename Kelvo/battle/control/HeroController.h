#pragma once
#include <functional>

#include "engine/ResetAtStart.h"
#include "Kelvo/battle/control/HeroBehaviour.h"
#include "KelvoBattleLib/battle/skills/SkillRunIdAllocator.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

namespace TovakCoreLib {
class GlobalCoroutine;
}

namespace Kelvo {

class ClientProxy;
class UseSkillBehaviour;
class UseSkillBehaviourPet;
class WorldProxy;

// Controls the hero: by joystick, by behaviours, and in the automatic modes. The main screen creates one for each hero,
// updates it every frame, and clears it when the battle ends.
class HeroController : public Object {
 public:
  ENUM(AutoActionType, None, Battle, Collect);
  using Points = List<Ref<const NpcPointData>>;

  // Takes ownership of clickEffect, which marks the position that the player tapped.
  HeroController(Ref<Monster> hero, Ref<WorldProxy> worldProxy, Ref<SkillUseHandler> useHandler,
                 Live<Node> clickEffect);
  ~HeroController() override;

  static inline bool& Paused = resetAtStart(false);  // while true, no skills are chosen automatically
  static const Ref<HeroBehaviour>& getBehaviour() { return behaviour; }
  static void ClearBehaviour() { behaviour = nullptr; }  // doesn't call HeroBehaviour::stop()

  const Ref<Monster>& hero() const { return hero_; }
  const Ref<SkillUseHandler>& useHandler() const { return useHandler_; }
  void setUseHandler(Ref<SkillUseHandler> handler);
  void SetPet(Ref<Monster> pet) { pet_ = std::move(pet); }
  const Ref<Monster>& GetPet() const { return pet_; }

  // Call every frame with the direction of the joystick; zero when it is released.
  void moveDir(const Vector3& inputDir, float deltaTime);
  void update();
  void moveTo(const Text& fieldId, const Vector3& worldPos, float dist, bool searchEnemy, Callback<bool> onReachToNpc);
  void Behave(Ref<HeroBehaviour> newBehaviour);  // null only ends the current one
  void SelectSkill(Monster& monster, int skillType, const SkillTarget& target);
  bool hasSelectedSkill(const Monster& monster) const;
  void rideVehicle(bool shouldRide);
  void stopMove(Monster& monster);
  void stopOperateAction();
  void clear();

  // --- automatic modes

  AutoActionType AutoAction() const { return autoAction_; }
  bool AutoActiveSkill() const { return autoActiveSkill_; }  // whether skills are used too, not only basic attacks
  void setAutoAction(AutoActionType action) { setAutoAction(action, autoActiveSkill_); }
  void setAutoAction(AutoActionType action, bool autoSkill);
  void resetAutoAction() { setAutoAction(AutoActionType::None); }
  Event<AutoActionType> onAutoActionStateChanged;
  void fireAutoActionStateChanged() { onAutoActionStateChanged.raise(autoAction_); }
  void ApplyAutoBattleMonsterSpawns(Points selecteds);  // sets where to look for monsters, and of which races
  void ClearAutoBattleMonsterSpawns();
  // Walks to the nearest selected spawn point, or to the next one if that is already close. `minDistance` is squared.
  void findNextAutoBattleTarget(float minDistance, Callback<> onReachToNpc);
  void cancelTaskFindNextTarget();  // cancels the search for a target, so that a new one can begin
  static bool CheckSkillAutoEnabled(const Monster& monster, int skillType);
  bool TargetedAttack = false;  // whether the hero attacks the main target outside of the automatic battle
  std::function<bool(ClientProxy&)> filterAutoCollect;

 private:
  struct Revived;
  void onRevived();
  void onMoveTo(bool autoBattle);
  void updateBehaviours();
  void leaveEnemyBehind();
  void mountForLongWay();
  Monster* livePet() const;
  void thinkSkill(Monster& unit, Monster* mainTarget, bool attackSkill);
  void findAutoBattleTarget();
  Monster* findReachableEnemy();
  void skipUnreachableTarget();
  void findAutoCollectTarget();
  bool findNextAutoCollectTarget();
  Routine waitAndFindNextAutoBattleTarget(float minDistance, float delay);
  Routine waitAndFindNextAutoCollectTarget(float preDelay, float postDelay);

  // Shared by all controllers, since a behaviour continues in the next field.
  static inline Ref<HeroBehaviour>& behaviour = resetAtStart();
  static inline bool& isInDungeon_ = resetAtStart(false);  // or in an arena
  Ref<UseSkillBehaviour> useSkillBehaviour_;
  Ref<UseSkillBehaviourPet> useSkillBehaviourPet_;
  float behaviourUpdateDelay_ = 1;  // seconds
  bool wasInDungeon_ = false;       // value of isInDungeon_ for the previous controller

  Live<Node> clickEffect_;
  Ref<Monster> hero_, pet_;
  Ref<WorldProxy> worldProxy_;
  Ref<SkillUseHandler> useHandler_;
  Callback<bool> moveCallback_;
  SkillRunIdAllocator skillRunId_;

  int8_t moveDirIdx_ = -1;    // last direction sent to the server; -1 if released
  float moveDirElapsed_ = 0;  // seconds since it was sent
  float notPausedElapsed_ = 0;

  AutoActionType autoAction_{}, tempPrevAutoAction_{};
  bool autoActiveSkill_ = true;
  Ref<GlobalCoroutine> findNextTarget_;  // the running search; prevents another one
  Subscription searchEnded_;
  Points monsterSpawns_;
  List<RaceType> monsterRaceTypes_;
  List<uint64_t> unreachableEnemies_ = empty;  // uids of enemies that couldn't be reached
  Vector3 skippedAt_;                          // position of the hero at that time
};

}  // namespace Kelvo
