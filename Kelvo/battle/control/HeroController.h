#pragma once
#include <functional>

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

// Drives the hero: by stick, by what he does for a while, and by the automatic modes. The main screen makes one for
// each hero, asks it to go on in each frame, and clears it when the battle ends.
class HeroController : public Object {
 public:
  ENUM(AutoActionType, None, Battle, Collect);
  using Points = List<Ref<const NpcPointData>>;

  // The mark of the player's taps is its own from now on.
  HeroController(Ref<Monster> hero, Ref<WorldProxy> worldProxy, Ref<SkillUseHandler> useHandler,
                 Live<Node> clickEffect);
  ~HeroController() override;

  static inline bool Paused = false;  // chooses no skills by itself
  static void StaticInit();
  static const Ref<HeroBehaviour>& getBehaviour() { return behaviour; }
  static void ClearBehaviour() { behaviour = nullptr; }  // without stopping it

  const Ref<Monster>& hero() const { return hero_; }
  const Ref<SkillUseHandler>& useHandler() const { return useHandler_; }
  void setUseHandler(Ref<SkillUseHandler> handler);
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

  // --- the automatic modes

  AutoActionType AutoAction() const { return autoAction_; }
  bool AutoActiveSkill() const { return autoActiveSkill_; }  // not only basic attacks
  void setAutoAction(AutoActionType action) { setAutoAction(action, autoActiveSkill_); }
  void setAutoAction(AutoActionType action, bool autoSkill);
  void resetAutoAction() { setAutoAction(AutoActionType::None); }
  Event<AutoActionType> onAutoActionStateChanged;
  void fireAutoActionStateChanged() { onAutoActionStateChanged.raise(autoAction_); }
  void ApplyAutoBattleMonsterSpawns(Points selecteds);  // where he goes for monsters, and for which
  void ClearAutoBattleMonsterSpawns();
  // Walks to the nearest chosen point that isn't `minDistance` (squared) near already.
  void findNextAutoBattleTarget(float minDistance, Callback<> onReachToNpc);
  void cancelTaskFindNextTarget();  // the next search begins at once
  static bool CheckSkillAutoEnabled(const Monster& monster, int skillType);
  bool TargetedAttack = false;  // the player wants the main target dead
  std::function<bool(ClientProxy&)> filterAutoCollect;

 private:
  struct Revived;
  void onRevived();
  void onMoveTo(bool autoBattle);
  void stepBehaviours();
  void mountForLongWay();
  void leaveWall();
  Monster* livePet() const;
  void thinkSkill(Monster& unit, Monster* mainTarget, bool attackSkill);
  void findAutoBattleTarget();
  Monster* findReachableEnemy();
  void leaveOutOfReach();
  void findAutoCollectTarget();
  bool findNextAutoCollectTarget();
  Routine waitAndFindNextAutoBattleTarget(float minDistance, float delay);
  Routine waitAndFindNextAutoCollectTarget(float preDelay, float postDelay);

  static inline Ref<HeroBehaviour> behaviour;  // of all controllers: a walk goes on in the next field
  Ref<UseSkillBehaviour> useSkillBehaviour_;
  Ref<UseSkillBehaviourPet> useSkillBehaviourPet_;
  float behaviourUpdateDelay_ = 1;  // seconds

  Live<Node> clickEffect_;
  Ref<Monster> hero_, pet_;
  Ref<WorldProxy> worldProxy_;
  Ref<SkillUseHandler> useHandler_;
  Callback<bool> moveHeard_;
  SkillRunIdAllocator skillRunId_;

  int8_t moveDirIdx_ = -1;    // as the server knows it
  float moveDirElapsed_ = 0;  // seconds since it was told
  float notPausedElapsed_ = 0;
  Vector3 heldAt_;  // where he walks and hardly gets on
  float held_ = 0;  // seconds

  AutoActionType autoAction_{}, tempPrevAutoAction_{};
  bool autoActiveSkill_ = true;
  Ref<GlobalCoroutine> findNextTarget_;  // no other search begins while there is one
  Subscription searchEnded_;
  Points monsterSpawns_;
  List<RaceType> monsterRaceTypes_;
  List<uint64_t> outOfReach_ = empty;  // enemies to which no way led
  Vector3 soughtFrom_;                 // from here
};

}  // namespace Kelvo
