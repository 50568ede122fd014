/*
 * Sets up and tears down the figures of a battle, and answers questions about them. The static
 * getters go through the current instance to the simulation's world and its field data, and each
 * of these links may be null. Figures are kept by uid in dictionaries, which fill through world
 * events after init() and are emptied by Release(). An entry whose figure is gone reads as null,
 * so loops test for that first. Searches and relations build on these dictionaries and on hero_,
 * which is null until the hero has entered.
 */
#include "Kelvo/battle/proxies/WorldProxy.h"

#include "Kelvo/battle/modes/BattleSceneParam.h"
#include "Kelvo/battle/proxies/Combatant.h"
#include "Kelvo/battle/proxies/PetProxy.h"
#include "Kelvo/battle/proxies/ProjectileProxy.h"
#include "Kelvo/battle/scene/BattleStage.h"
#include "Kelvo/devtools/MYLOG.h"
#include "Kelvo/effects/sound/SoundPlayer.h"
#include "Kelvo/quests/QuestChatBalloonManager.h"
#include "Kelvo/world/field/FieldTriggerManager.h"
#include "Kelvo/world/npcs/LobbyNpc.h"
#include "KelvoBattleLib/battle/BattleSimulation.h"
#include "KelvoBattleLib/battle/units/MonsterTeamFlagType.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace Kelvo {

WorldProxy::WorldProxy(Setup setup) : setup_(std::move(setup)) { instance = this; }
WorldProxy::~WorldProxy() = default;

Text WorldProxy::getFieldId() { return getFieldData() ? getFieldData()->id : Text(); }
uint64_t WorldProxy::getBattleStateId() { return instance && instance->simul() ? instance->simul()->id() : 0; }
Ptr<const FieldData> WorldProxy::getFieldData() { return instance ? instance->fieldData() : nullptr; }
BattleType WorldProxy::getBattleType() { return getFieldData() ? getFieldData()->type : BattleType::None; }
bool WorldProxy::isInField() { return getFieldData() && getFieldData()->isField(); }
bool WorldProxy::shouldShowAutoBattleWindow() { return getFieldData() && getFieldData()->shouldShowAutoBattleWindow(); }

BattleWorld* WorldProxy::world() const { return setup_.simul ? &setup_.simul->world() : nullptr; }
Ptr<const FieldData> WorldProxy::fieldData() const { return world() ? world()->fieldData() : nullptr; }
Live<BattleStage> WorldProxy::battleStage() const { return setup_.sceneParam ? setup_.sceneParam->stage() : nullptr; }

// --- lifecycle

void WorldProxy::init() {
  // The field is used unchecked, so init() needs a simulation whose world has its field data.
  // IsCompany() knows the hero's companions only from the ids collected here, so it is false
  // outside quest dungeons.
  if (auto field = fieldData(); field->isQuestDungeon())
    for (auto& spawn : field->spawns)
      if (spawn->teamFlag == MonsterTeamFlagType::Red) companyIds_.add(spawn->monsterUid);
  if (auto stage = battleStage()) MYLOG::Log("WorldProxy", stage->node().name);
  // These parents have to exist before listen(), since an entering entity has its figure placed
  // under them at once.
  playerParent_ = create("players", setup_.parent.get());
  monsterParent_ = create("monsters", setup_.parent.get());
  tempObjectParent_ = create("tempObject", setup_.parent.get());
  listen();
  loadNpc();
  loadTriggers();
  subscriptions_.push_back(QuestChatBalloonManager::init(*this));
}

void WorldProxy::Release(bool rebooting) {
  // Ends the subscriptions first, so that no world event reaches figures that are being destroyed.
  subscriptions_.clear();
  for (auto& shot : std::exchange(projectileProxies_, empty))
    if (shot) shot->destroy(false);
  for (auto [uid, combatant] : combatants_)
    if (combatant) combatant->destroy();
  for (auto [uid, pet] : pets_)
    if (pet) pet->destroy();
  releaseNpcs(rebooting);
  combatants_.clear();
  playersByTeamId_.clear();
  pets_.clear();
  if (harvestLoopSound_) harvestLoopSound_->Stop(true);
}

// Unlike in Release(), the units' figures stay in the scene and only lose their effects.
void WorldProxy::onBattleEnd(int, bool) {
  destroyAllProjectile();
  for (auto [uid, combatant] : combatants_)
    if (combatant) combatant->removeAllEffects();
}

void WorldProxy::destroyAllCombatants(FunctionRef<bool(Combatant&)> checker) {
  // Collected first, because removeCombatant() takes entries out of the dictionary that the loop
  // runs over. Only the figures are removed; the monsters stay in the world.
  List<Ref<Monster>> leaving;
  for (auto [uid, combatant] : combatants_)
    if (combatant && checker(*combatant)) leaving.add(combatant->monster());
  for (auto& monster : leaving) removeCombatant(*monster);
}

// --- finding figures

Monster* WorldProxy::getHero() { return instance ? instance->heroMonster() : nullptr; }
Monster* WorldProxy::heroMonster() const { return hero_ ? hero_->monster().get() : nullptr; }
Ref<MonsterInfo> WorldProxy::heroInfo() const { return hero_ ? hero_->monsterInfo() : nullptr; }

Live<Combatant> WorldProxy::findCombatant(const Monster* monster) const {
  return monster ? findCombatant(monster->getUid()) : nullptr;
}

// Returns the first match, in order of entry.
template <class Test>
static Live<Combatant> firstOf(const Dict<uint64_t, Live<Combatant>>& combatants, Test test) {
  // Order of entry decides, not distance: of two units at distances 5 and 2, both in range, the
  // one that entered first is returned. `test` gets the monster by reference, so a living figure
  // must have one.
  for (auto [uid, combatant] : combatants)
    if (combatant && test(*combatant, *combatant->monster())) return combatant;
  return nullptr;
}

Live<Combatant> WorldProxy::findMonsterInRange(const Vector3& pivot, float range) const {
  return firstOf(combatants_, [&](auto& combatant, auto& monster) {
    return !monster.isPlayer() && !monster.isPet() && (combatant.getPos() - pivot).magnitude() <= range;
  });
}

Live<Combatant> WorldProxy::firstMemberOfTeam(int team) const {
  return firstOf(combatants_, [&](auto& combatant, auto& monster) {
    // Both are asked, since a figure can begin to die with the last hit, before its monster counts
    // as dead.
    return monster.teamFlag == team && !combatant.isDead() && !monster.IsDead();
  });
}

Live<Combatant> WorldProxy::raycast(const Ray& ray, const Monster* hero) const {
  return firstOf(combatants_, [&](auto& combatant, auto& monster) {
    auto character = combatant.character();
    // A null `hero` excludes nobody. The first hit in order of entry wins, which needn't be the
    // figure nearest to the ray's origin.
    return character && !monster.IsDead() && &monster != hero && character->raytest(ray);
  });
}

template <class Test>
static List<Live<LobbyNpc>> allOf(const Dict<Text, Live<LobbyNpc>>& npcs, Test test) {
  List<Live<LobbyNpc>> found = empty;
  for (auto [id, npc] : npcs)
    if (npc && test(*npc)) found.add(npc);
  return found;
}

List<Live<LobbyNpc>> WorldProxy::findResources(const Text& resourceId) const {
  return allOf(npcs_, [&](auto& npc) {
    auto& point = *npc.npcPoint();
    return point.npcType == NpcType::Resource && (resourceId.isEmpty() || point.resourceId == resourceId);
  });
}

List<Live<LobbyNpc>> WorldProxy::getNpcsNearBy(const Vector3& pos, float dist) const {
  return allOf(npcs_, [&](auto& npc) { return npc.isOperatable() && MathHelper::IsNear2d(npc.getPos(), pos, dist); });
}

// --- relations to the hero

int WorldProxy::myTeamFlag() const {
  auto* hero = heroMonster();
  return hero ? hero->teamFlag : int(MonsterTeamFlagType::Red);
}

// Compares the uid with the team id, which are equal for a player. A pet shares only the team id,
// so it isn't taken for the hero.
bool WorldProxy::isHero(const Entity* entity) const { return entity && isHero(entity->getUid()); }
bool WorldProxy::isMyPet(Live<PetProxy> pet) const { return pet && pet->monster()->teamId() == myTeamId(); }

Relation WorldProxy::getRelationWithHero(Entity* entity) const {
  auto* hero = heroMonster();
  auto* monster = dynamic_cast<Monster*>(entity);
  return hero && monster ? fieldData()->getRelation(*hero, *monster) : Relation::Neutral;
}

bool WorldProxy::IsCompany(const Entity& entity) const { return companyIds_.has(entity.getUid()); }
bool WorldProxy::isEnemy(const Combatant& combatant) const {
  auto* hero = heroMonster();
  return hero && hero->isEnemy(combatant.monster().get());
}
bool WorldProxy::isOnMySide(const Combatant& combatant) const {
  // The flag alone isn't enough, since players with the same flag can be enemies on an open field.
  return combatant.monster()->teamFlag == myTeamFlag() && !isEnemy(combatant);
}

// --- hiding other players

void WorldProxy::SetHidePlayer(bool show) {
  for (auto [uid, combatant] : combatants_)
    if (combatant && combatant->monster()->isPlayer() && !combatant->isUser()) combatant->showBody();
  // `show` reaches only the pets here, as showBody() takes no argument. The hero's own pet is left
  // as it is.
  for (auto [uid, pet] : pets_)
    if (auto character = pet && !isMyPet(pet) ? pet->character() : nullptr) character->showModel(show);
}

}  // namespace Kelvo
