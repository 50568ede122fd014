#include "Kelvo/battle/proxies/WorldProxy.h"

#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/Entity.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"

namespace Kelvo {

WorldProxy::WorldProxy(Setup setup) : setup_(std::move(setup)) { instance = this; }
WorldProxy::~WorldProxy() = default;
Text WorldProxy::getFieldId() { return getFieldData() ? getFieldData()->id : Text(); }
uint64_t WorldProxy::getBattleStateId() { return instance ? instance->simul()->id() : 0; }
Ptr<const FieldData> WorldProxy::getFieldData() { return instance ? instance->fieldData() : nullptr; }
BattleType WorldProxy::getBattleType() { return getFieldData() ? getFieldData()->type : BattleType::None; }
bool WorldProxy::isInField() { return getFieldData() && getFieldData()->isField(); }
bool WorldProxy::shouldShowAutoBattleWindow() { return getFieldData() && getFieldData()->shouldShowAutoBattleWindow(); }
void WorldProxy::init() {}
void WorldProxy::Release(bool) {}
void WorldProxy::onBattleEnd(int, bool) {}
void WorldProxy::destroyAllCombatants(FunctionRef<bool(Combatant&)>) {}
BattleWorld* WorldProxy::world() const { return setup_.simul ? &setup_.simul->world() : nullptr; }
Ptr<const FieldData> WorldProxy::fieldData() const { return world() ? world()->fieldData() : nullptr; }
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
bool WorldProxy::isHero(const Entity* entity) const { return entity && isHero(entity->getUid()); }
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
