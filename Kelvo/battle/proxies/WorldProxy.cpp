#include "Kelvo/battle/proxies/WorldProxy.h"

namespace Kelvo {

WorldProxy::WorldProxy(Setup setup) : setup_(std::move(setup)) {}
WorldProxy::~WorldProxy() = default;
Text WorldProxy::getFieldId() { return {}; }
uint64_t WorldProxy::getBattleStateId() { return {}; }
Ptr<const FieldData> WorldProxy::getFieldData() { return {}; }
BattleType WorldProxy::getBattleType() { return {}; }
bool WorldProxy::isInField() { return false; }
bool WorldProxy::shouldShowAutoBattleWindow() { return false; }
void WorldProxy::init() {}
void WorldProxy::Release(bool) {}
void WorldProxy::onBattleEnd(int, bool) {}
void WorldProxy::destroyAllCombatants(FunctionRef<bool(Combatant&)>) {}
BattleWorld* WorldProxy::world() const { return {}; }
Ptr<const FieldData> WorldProxy::fieldData() const { return {}; }
Live<Combatant> WorldProxy::hero() const { return {}; }
Live<PetProxy> WorldProxy::heroPet() const { return {}; }
Monster* WorldProxy::heroMonster() const { return {}; }
Ref<MonsterInfo> WorldProxy::heroInfo() const { return {}; }
Live<Combatant> WorldProxy::findCombatant(uint64_t) const { return {}; }
Live<Combatant> WorldProxy::findCombatant(const Monster*) const { return {}; }
Live<Combatant> WorldProxy::findPlayerByTeamId(uint64_t) const { return {}; }
Live<PetProxy> WorldProxy::findPetProxyByUid(uint64_t) const { return {}; }
Live<LobbyNpc> WorldProxy::findNpc(const Text&) const { return {}; }
List<Live<LobbyNpc>> WorldProxy::findResources(const Text&) const { return {}; }
List<Live<LobbyNpc>> WorldProxy::getNpcsNearBy(const Vector3&, float) const { return {}; }
Live<Combatant> WorldProxy::findMonsterInRange(const Vector3&, float) const { return {}; }
Live<Combatant> WorldProxy::firstMemberOfTeam(int) const { return {}; }
Live<Combatant> WorldProxy::raycast(const Ray&, const Monster*) const { return {}; }
Live<FieldTriggerManager> WorldProxy::triggerMgr() const { return {}; }
bool WorldProxy::isHero(const Entity*) const { return false; }
bool WorldProxy::isMyPet(Live<PetProxy>) const { return false; }
Relation WorldProxy::getRelationWithHero(Entity*) const { return {}; }
bool WorldProxy::IsCompany(const Entity&) const { return false; }
bool WorldProxy::isEnemy(const Combatant&) const { return false; }
void WorldProxy::SetHidePlayer(bool) {}
void WorldProxy::onRewardDrop(const Ref<RewardInfo>&, uint64_t, bool) {}
void WorldProxy::onMonsterLevelUp(Monster&) {}
void WorldProxy::updateQuestNpcs(const List<Ref<QuestInfo>>&, bool) {}
void WorldProxy::fireTaskComplete(int, int) {}
void WorldProxy::AddEventShopProxy(EventShopProxy&) {}
void WorldProxy::RemoveEventShopProxy(EventShopProxy&) {}
void WorldProxy::ClearCachedNpcs() {}

}  // namespace Kelvo
