#pragma once
#include <vector>

#include "engine/ResetAtStart.h"
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"
#include "TovakCoreLib/math/Ray.h"

namespace KelvoBattleLib {
class BattleWorld;
class BossMark;
struct BattleParam;
}  // namespace KelvoBattleLib

namespace Kelvo {

class BattleSceneParam;
class BattleStage;
class Combatant;
class EventShopProxy;
class FieldTriggerManager;
class LobbyNpc;
class PetProxy;
class ProjectileProxy;
class SfxHandle;

// Displays the running battle. Holds a figure for each entity of the world, and updates it on the world's events.
class WorldProxy : public Object, public IWorldEventCallback {
 public:
  struct Setup {
    uint64_t myTeamId = 0;
    Live<BattleSceneParam> sceneParam;
    Ref<BattleSimulation> simul;
    Live<Node> parent;  // parent of all figures
  };
  explicit WorldProxy(Setup setup);
  ~WorldProxy() override;

  static inline Ref<WorldProxy>& instance = resetAtStart();  // stays set until the next one is created
  // Without a battle, these return an empty text, 0, null, None or false.
  static Text getFieldId();
  static uint64_t getBattleStateId();
  static Ptr<const FieldData> getFieldData();
  static BattleType getBattleType();
  static bool isInField();
  static bool shouldShowAutoBattleWindow();
  static Monster* getHero();

  void init();                          // creates the NPCs of the field, and subscribes to the world's events
  void setInited() { inited_ = true; }  // called once the scene has been loaded
  bool inited() const { return inited_; }
  void Release(bool rebooting);  // if rebooting, the NPCs are kept for the next battle on the same field
  void onBattleEnd(int winTeamFlag, bool lastWave);
  void destroyAllCombatants(FunctionRef<bool(Combatant&)> checker);

  BattleWorld* world() const;
  const Ref<BattleSimulation>& simul() const { return setup_.simul; }
  Ptr<const FieldData> fieldData() const;
  Live<BattleSceneParam> sceneParam() const { return setup_.sceneParam; }
  Live<BattleStage> battleStage() const;
  uint64_t myTeamId() const { return setup_.myTeamId; }
  int myTeamFlag() const;  // the hero's side; Red before entering the battle, and for observers

  // --- the hero; null before entering the battle
  Live<Combatant> hero() const { return hero_; }
  Live<PetProxy> heroPet() const { return heroPet_; }
  Monster* heroMonster() const;
  Ref<MonsterInfo> heroInfo() const;

  // --- finding figures; the collections are in order of entry, and destroyed figures are null
  const Dict<uint64_t, Live<Combatant>>& combatants() const { return combatants_; }
  const Dict<uint64_t, Live<PetProxy>>& pets() const { return pets_; }
  const Dict<Text, Live<LobbyNpc>>& npcs() const { return npcs_; }
  // Returns the NPCs placed on a field. For the current field, they include event shops.
  static List<Ref<const NpcPointData>> npcPointsOf(const FieldData& field);
  Live<Combatant> findCombatant(uint64_t uid) const { return combatants_.get(uid); }
  Live<Combatant> findCombatant(const Monster* monster) const;
  Live<Combatant> findPlayerByTeamId(uint64_t teamId) const { return playersByTeamId_.get(teamId); }
  Live<PetProxy> findPetProxyByUid(uint64_t uid) const { return pets_.get(uid); }
  Live<LobbyNpc> findNpc(const Text& npcId) const { return npcs_.get(npcId); }
  List<Live<LobbyNpc>> findResources(const Text& resourceId) const;          // returns all of them if the id is empty
  List<Live<LobbyNpc>> getNpcsNearBy(const Vector3& pos, float dist) const;  // returns only those that the hero can use
  Live<Combatant> findMonsterInRange(const Vector3& pivot, float range) const;
  Live<Combatant> firstMemberOfTeam(int team) const;
  Live<Combatant> raycast(const Ray& ray, const Monster* hero) const;
  Live<FieldTriggerManager> triggerMgr() const { return triggerMgr_; }

  // --- relations to the hero; a player's uid is also the team id, which the player's pets share
  bool isHero(const Entity* entity) const;
  bool isHero(uint64_t teamId) const { return teamId == myTeamId(); }
  bool isMyPet(Live<PetProxy> pet) const;
  Relation getRelationWithHero(Entity* entity) const;
  bool IsCompany(const Entity& entity) const;  // whether it fights beside the hero in a quest dungeon
  bool isEnemy(const Combatant& combatant) const;
  bool isOnMySide(const Combatant& combatant) const;  // on an open field, so are all players who aren't enemies

  // --- called by other classes
  void enterMonster(Monster& monster, bool inBattle, float delay, bool spawned);
  void SetHidePlayer(bool show);  // true shows the characters, pets and vehicles of other players
  void onRewardDrop(const Ref<RewardInfo>& reward, uint64_t deadId, bool isFieldBoss);
  void onMonsterLevelUp(Monster& monster);
  void updateQuestNpcs(const List<Ref<QuestInfo>>& quests, bool cheat);
  void fireTaskComplete(int questId, int taskId);
  void AddEventShopProxy(EventShopProxy& proxy);
  void RemoveEventShopProxy(EventShopProxy& proxy);
  static void ClearCachedNpcs();

  // --- IWorldEventCallback
  void onMonsterWarp(Monster& monster, const WarpInfo& warp) override;
  void onMonsterDie(Monster& monster, const DamageInfo& damage, Monster* killer) override;
  void onMonsterRevive(Monster& monster) override;
  void onMonsterStateAdd(Monster& monster, MonsterState& added) override;
  void onMonsterStateRemove(Monster& monster, const List<Ref<MonsterState>>& removed) override;
  void onProjectileCreated(Projectile& projectile) override;
  void onProjectileDestroyed(Projectile& projectile, bool hit) override;
  void onProjectileFired(Projectile& projectile) override;
  void onProjectileEvent(Projectile& projectile, std::string_view event, const SkillTarget& at) override;
  void onExecuteOperationByProjectile(const OperationExecution& execution, Projectile& projectile) override;
  void onExecuteOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets,
                          const Vector3& rangePivotPos) override;
  void onExecuteOperationEffectToTarget(const OperationExecution& execution, Monster& target) override;
  void onError(Entity& entity, const Error& error, std::string_view where) override;

 private:
  // WorldProxyEntities.cpp
  void onEntityAdded(Entity& entity, const EntitySpawn& spawn);
  void onEntityRemoved(Entity& entity);
  void enterPet(Monster& monster, Node& group);
  void enterHero(Combatant& combatant);
  void enterOther(Monster& monster, bool spawned);
  void enterEventShop(Entity& entity, bool spawned);
  void registerCombatant(Combatant& combatant);
  void registerPet(PetProxy& pet);
  void removeCombatant(Monster& monster);
  static Routine showBossSpawnNotify(Ref<WorldProxy> self, Ref<BossMark> bossMark);

  // WorldProxyEvents.cpp
  void listen();
  Live<Combatant> findAlive(const Monster& monster) const;
  void onMonsterStop(Monster& monster, const Vector3& pos);
  void onMonsterRide(Monster& monster, const Text& vehicleId);
  void onMonsterMoveStarted(Monster& monster);
  void onDotChanged(Monster& monster);
  void onOperateStarted(OperateType type, Monster& monster, Entity* target, float duration, int questId, int taskIdx);
  void onOperateEnded(OperateType type, Monster& monster, Entity* target, bool finished);
  void onSummonMonster(const OperationExecution& execution, const Ref<MonsterInfo>& summoned, const Vector3& pos);
  void onArrivedToNpc(Monster& monster, const Text& npcId);
  void onSetMainTarget(Monster& monster, uint64_t targetId);
  void onSkillDeactivated(Monster& monster, Skill& skill, int skillRunId, bool terminated);
  template <class Visit>
  void eachProxyOf(const Projectile& projectile, Visit visit) const;
  void destroyAllProjectile();

  // WorldProxyNpcs.cpp
  void loadNpc();
  void loadTriggers();
  bool LoadFromCachedNpcs();
  void SetCachedNpcs();
  void releaseNpcs(bool rebooting);

  const Setup setup_;
  bool inited_ = false;
  std::vector<Subscription> subscriptions_;  // to world events, and to the check before windows open
  Live<Node> playerParent_, monsterParent_, npcParent_, tempObjectParent_;

  Live<Combatant> hero_;
  Live<PetProxy> heroPet_;
  Dict<uint64_t, Live<Combatant>> combatants_ = empty, playersByTeamId_ = empty;
  Dict<uint64_t, Live<PetProxy>> pets_ = empty;
  Dict<Text, Live<LobbyNpc>> npcs_ = empty;
  List<Ref<const NpcPointData>> shopPoints_ = empty;  // positions of event shops
  List<Live<ProjectileProxy>> projectileProxies_ = empty;
  Live<FieldTriggerManager> triggerMgr_;
  Set<uint64_t> companyIds_ = empty;
  Live<SfxHandle> harvestLoopSound_;
};

}  // namespace Kelvo
