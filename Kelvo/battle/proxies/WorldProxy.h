#pragma once
#include "engine/scene/Node.h"
#include "Kelvo/Base.h"
#include "KelvoBattleLib/battle/BattleWorldEvents.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"
#include "TovakCoreLib/base/FunctionRef.h"
#include "TovakCoreLib/math/Ray.h"

namespace KelvoBattleLib {
class BattleSimulation;
class BattleWorld;
struct BattleParam;
struct FieldData;
struct QuestInfo;
struct RewardInfo;
}  // namespace KelvoBattleLib

namespace Kelvo {

class BattleSceneParam;
class BattleStage;
class Combatant;
class EventShopProxy;
class FieldTriggerManager;
class LobbyNpc;
class PetProxy;

// The screen's mirror of the battle that runs: it knows a figure for everything in the world.
class WorldProxy : public Object, public IWorldEventCallback {
 public:
  struct Setup {
    uint64_t myTeamId = 0;
    Live<BattleSceneParam> sceneParam;
    Ref<BattleSimulation> simul;
    Live<Node> parent;  // the figures hang below it
  };
  explicit WorldProxy(Setup setup);
  ~WorldProxy() override;

  static inline Ref<WorldProxy> instance;  // the last one stays until the next is built
  static void StaticInit() { instance = nullptr; }
  // Without a battle: absent, 0, none, false.
  static Text getFieldId();
  static uint64_t getBattleStateId();
  static Ptr<const FieldData> getFieldData();
  static BattleType getBattleType();
  static bool isInField();
  static bool shouldShowAutoBattleWindow();

  void init();
  void setInited() { inited_ = true; }  // the scene has been loaded
  bool inited() const { return inited_; }
  void Release(bool rebooting);
  void onBattleEnd(int winTeamFlag, bool lastWave);
  void destroyAllCombatants(FunctionRef<bool(Combatant&)> checker);

  BattleWorld* world() const;
  const Ref<BattleSimulation>& simul() const { return setup_.simul; }
  Ptr<const FieldData> fieldData() const;
  Live<BattleSceneParam> sceneParam() const { return setup_.sceneParam; }
  uint64_t myTeamId() const { return setup_.myTeamId; }
  int myTeamFlag() const { return 0; }

  // --- the hero; none before he enters
  Live<Combatant> hero() const;
  Live<PetProxy> heroPet() const;
  Monster* heroMonster() const;
  Ref<MonsterInfo> heroInfo() const;

  // --- who is that?
  const Dict<uint64_t, Live<Combatant>>& combatants() const { return combatants_; }  // as they entered
  const Dict<uint64_t, Live<PetProxy>>& pets() const { return pets_; }
  const Dict<Text, Live<LobbyNpc>>& npcs() const { return npcs_; }
  Live<Combatant> findCombatant(uint64_t uid) const;
  Live<Combatant> findCombatant(const Monster* monster) const;
  Live<Combatant> findPlayerByTeamId(uint64_t teamId) const;
  Live<PetProxy> findPetProxyByUid(uint64_t uid) const;
  Live<LobbyNpc> findNpc(const Text& npcId) const;
  List<Live<LobbyNpc>> findResources(const Text& resourceId) const;  // all of them for an empty id
  List<Live<LobbyNpc>> getNpcsNearBy(const Vector3& pos, float dist) const;
  Live<Combatant> findMonsterInRange(const Vector3& pivot, float range) const;
  Live<Combatant> firstMemberOfTeam(int team) const;
  Live<Combatant> raycast(const Ray& ray, const Monster* hero) const;
  Live<FieldTriggerManager> triggerMgr() const;

  // --- and what is he to me?
  bool isHero(const Entity* entity) const;
  bool isHero(uint64_t teamId) const { return teamId == myTeamId(); }
  bool isMyPet(Live<PetProxy> pet) const;
  Relation getRelationWithHero(Entity* entity) const;
  bool IsCompany(const Entity& entity) const;
  bool isEnemy(const Combatant& combatant) const;

  void SetHidePlayer(bool show);  // true shows the others' characters, pets and vehicles
  void onRewardDrop(const Ref<RewardInfo>& reward, uint64_t deadId, bool isFieldBoss);
  void onMonsterLevelUp(Monster& monster);
  void updateQuestNpcs(const List<Ref<QuestInfo>>& quests, bool cheat);
  void fireTaskComplete(int questId, int taskId);
  void AddEventShopProxy(EventShopProxy& proxy);
  void RemoveEventShopProxy(EventShopProxy& proxy);
  static void ClearCachedNpcs();

 private:
  const Setup setup_;
  bool inited_ = false;
  Dict<uint64_t, Live<Combatant>> combatants_ = empty;
  Dict<uint64_t, Live<PetProxy>> pets_ = empty;
  Dict<Text, Live<LobbyNpc>> npcs_ = empty;
};

}  // namespace Kelvo
