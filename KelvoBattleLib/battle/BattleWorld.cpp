/*
 * Keeps the entities of a battle in one vector sorted by uid and runs them frame by frame.
 * addEntity and removeEntity change the vector together with listeners, entity hooks and collider
 * cells; update and the battle hooks walk it with forEach, which copes with changes made by the
 * entities it visits. An erased entity moves to removedEntities_ and is released when the last
 * Iteration ends. Errors thrown by entity code go to events.onError through guarded, so one
 * failing entity doesn't stop the others.
 */
#include "KelvoBattleLib/battle/BattleWorld.h"

#include <algorithm>

#include "KelvoBattleLib/battle/ClientMonsterList.h"
#include "KelvoBattleLib/battle/Npc.h"
#include "KelvoBattleLib/battle/path/CollisionData.h"
#include "KelvoBattleLib/battle/path/PathFinder.h"
#include "KelvoBattleLib/battle/skills/OperationResult.h"
#include "KelvoBattleLib/battle/skills/Projectile.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/log/PerfCounter.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {

// The class declares monsterList before entities_, so it is initialized first: the
// ClientMonsterList constructor may keep the reference but not query the world. NPCs come last,
// once the grids are set.
BattleWorld::BattleWorld(Ptr<const FieldData> field, int seed, Options options)
    : WorldGrid(field->id, field->getCenterPos(), field->sizex, field->sizez),
      monsterList(std::make_unique<ClientMonsterList>(*this)),
      options_(options),
      fieldData_(field),
      seed_(seed),
      random_(std::make_unique<MersenneTwister>(seed)),
      randomByPosition_(std::make_unique<MersenneTwister>(0)),
      pf_(&PerfCounter::null()) {
  initGrids();
  for (auto& point : field->npcs) addEntity(make<Npc>(*this, point), {.pos = Vec3(point->pos)});
}
BattleWorld::~BattleWorld() { link_->clear(); }

void BattleWorld::initGrids() {
  if (options_.isOpen) return;
  auto& field = *fieldData_;
  auto grid = options_.useSharedCollision ? field.GetSharedCollisionData() : FieldData::loadCollisionData(field.id);
  // Without a grid there is nothing to build a path finder on, so neither is set.
  if (!grid) return;
  setStaticCollisionData(grid);
  setPathFinder(options_.useSharedPathFinder
                    ? field.GetSharedPathFinder(grid)
                    : FieldData::loadPathFinder(field.id, FieldData::loadPrecomputeMap(field.id, grid)));
}

bool BattleWorld::isField() const { return fieldData_->isField(); }

// randomByPosition_ keeps its seed of 0, since its numbers must not depend on the battle.
void BattleWorld::resetSeed(int seed) {
  seed_ = seed;
  random_->Initialize(seed);
}

// --- iteration, during which entities may be added and removed

size_t BattleWorld::indexOf(uint64_t uid) const {
  // With uids 3, 7 and 9, uid 7 gives 1, uid 8 gives 2 and uid 10 gives 3, the end, so callers
  // must check the place before they read it.
  return size_t(std::ranges::lower_bound(entities_, uid, {}, &Entry::uid) - entities_.begin());
}

// A removed entity may still be running its own code, so it stays in memory until all iterations have ended.
struct BattleWorld::Iteration {
  explicit Iteration(BattleWorld& world) : world(world) { ++world.activeIterations_; }
  ~Iteration() {
    // The list is moved out first, so an entity destructor that removes further entities works on
    // an empty removedEntities_ and not on the one being destroyed.
    if (--world.activeIterations_ == 0) auto gone = std::exchange(world.removedEntities_, {});
  }
  BattleWorld& world;
};

void BattleWorld::erase(uint64_t uid, const Entity& entity) {
  // Compares the object, not just the uid: a listener may have removed this entity already or put
  // another one in its place, which must stay.
  if (findEntity(uid) != &entity) return;
  auto entry = entities_.begin() + indexOf(uid);
  removedEntities_.push_back(std::move(entry->entity));
  entities_.erase(entry);
}

template <class Visit>
void BattleWorld::forEach(Visit visit) {
  Iteration iteration(*this);
  for (size_t i = 0; i < entities_.size();) {
    const uint64_t uid = entities_[i].uid;
    visit(uid, *entities_[i].entity);
    auto isAt = [&](size_t place) { return place < entities_.size() && entities_[place].uid == uid; };
    // The visit may have shifted the vector, so the place is looked up again by uid. With 3, 7, 9
    // and 7 being visited at 1: if 3 is removed, 7 is found at 0 and 9 comes next; if 7 removes
    // itself, 9 has moved to 1 and i stays. An entity added with a higher uid is still visited in
    // this pass, one with a lower uid is not.
    if (!isAt(i)) i = indexOf(uid);
    if (isAt(i)) ++i;
  }
}

template <class Step>
void BattleWorld::guarded(Entity& entity, std::string_view where, Step step) {
  try {
    step();
  } catch (const Error& error) {
    events.onError(entity, error, where);
  } catch (...) {
    events.onError(entity, Error(messageOf(std::current_exception())), where);
  }
}

void BattleWorld::update(float deltaTime, int64_t now, PerfCounter& pf) {
  pf_ = &pf;
  forEach([&](uint64_t uid, Entity& entity) {
    guarded(entity, "entity.update", [&] {
      auto section = pf.enter("entity.update");
      entity.update(deltaTime, now);
      section.next("entity.onEntityRemoved");
      if (!entity.shouldDespawn() || findEntity(uid) != &entity) return;
      // Has its own guard so that a failing listener can't skip erase; otherwise the entity would
      // stay and leave again in the next frame.
      guarded(entity, "shouldDespawn", [&] { leave(uid, entity); });
      erase(uid, entity);
    });
  });
  events.onFrameEnd.raise();
}

void BattleWorld::notifyAll(std::string_view what, void (Entity::*hook)()) {
  forEach([&](uint64_t, Entity& entity) { guarded(entity, what, [&] { (entity.*hook)(); }); });
}
void BattleWorld::startArea() { notifyAll("onAreaStart", &Entity::onAreaStart); }
void BattleWorld::onBattleStart() { notifyAll("onBattleStart", &Entity::onBattleStart); }
void BattleWorld::onBattleEnd() { notifyAll("onBattleEnd", &Entity::onBattleEnd); }

// --- adding and removing entities

void BattleWorld::addEntity(Ref<Entity> entity, const EntitySpawn& spawn) {
  // Without this check, adding a unit that is already here would make removeEntity below take out
  // the very unit being added.
  if (entity->isMonster() && (entity->IsRemovedFromWorld() || findEntity(entity->getUid()) == entity.get()))
    throw Error("a unit can be added to a world only once: create a new one from its snapshot");
  if (spawn.pos) entity->setPos(spawn.pos->ToVector3());
  uint64_t uid = entity->getUid();
  removeEntity(uid);
  // Raised before the insertion: listeners see the new position, but findEntity doesn't return
  // this entity yet.
  events.onEntityAdded.raise(*entity, spawn);
  removeEntity(uid);  // a listener may have added another entity with this uid
  auto* monster = entity->isMonster() ? static_cast<Monster*>(entity.get()) : nullptr;
  entities_.insert(entities_.begin() + indexOf(uid), {uid, entity, monster});
  if (entity->collider()) addDynamicCollider(uid, *entity);
  entity->onAddedToWorld();
  // Runs at every addition, so entities present at BattleWorld::onBattleStart get the hook again
  // there.
  entity->onBattleStart();
}

static void notifyRemoved(Entity& entity) {
  if (auto* proxy = entity.getProxy<IEntityProxy>()) proxy->onEntityRemoved();
  entity.onRemovedFromWorld();
}

// Runs while the entity is still in entities_, so listeners can look it up; the caller erases it
// afterwards.
void BattleWorld::leave(uint64_t uid, Entity& entity) {
  removeDynamicCollider(uid);
  events.onEntityRemoved.raise(entity);
  notifyRemoved(entity);
}

Ref<Entity> BattleWorld::removeEntity(uint64_t uid) {
  Iteration iteration(*this);
  Ref<Entity> entity(findEntity(uid));
  if (!entity) return nullptr;
  try {
    leave(uid, *entity);
  } catch (...) {
    Logger::exception("BattleWorld.removeEntity");
  }
  // Reached even after an error above, so the uid is free again for addEntity.
  erase(uid, *entity);
  return entity;
}

void BattleWorld::destroy() {
  Iteration iteration(*this);
  forEach([&](uint64_t uid, Entity& entity) {
    removeDynamicCollider(uid);
    guarded(entity, "destroy", [&] { notifyRemoved(entity); });
  });
  // The references are moved out so that clear() destroys no entity while entities_ is changing;
  // they are released when the iteration ends.
  for (auto& entry : entities_) removedEntities_.push_back(std::move(entry.entity));
  entities_.clear();
}

Ref<Monster> BattleWorld::createMonster(Ref<MonsterInfo> info, int teamFlag, const Vector3& pos, float rot,
                                        Monster* owner) {
  auto monster = make<Monster>(*this);
  // The owner is set before init, and the proxy is created after it, from a complete unit.
  monster->setOwner(owner);
  monster->init(std::move(info), teamFlag, pos, rot);
  events.createMonsterProxy(*monster);
  return monster;
}

Ref<Monster> BattleWorld::createMonster(const Monster& copied, const Vector3& pos, float rot) {
  auto monster = make<Monster>(*this);
  monster->init(copied, pos, rot);
  events.createMonsterProxy(*monster);
  return monster;
}

// --- queries

const BattleWorld::Entry* BattleWorld::find(uint64_t uid) const {
  size_t i = indexOf(uid);
  return i < entities_.size() && entities_[i].uid == uid ? &entities_[i] : nullptr;
}

Entity* BattleWorld::findEntity(uint64_t uid) const {
  auto* entry = find(uid);
  return entry ? entry->entity.get() : nullptr;
}

Monster* BattleWorld::findMonster(uint64_t uid) const {
  auto* entry = find(uid);
  return entry ? entry->monster : nullptr;
}

Ref<MonsterLink> BattleWorld::findMonsterLink(uint64_t uid) const {
  auto* monster = findMonster(uid);
  return monster ? monster->getLink() : nullptr;
}

// A template because Entry is private to BattleWorld and can't be named here. If several units
// match, the one with the lowest uid is returned.
template <class Entries, class Test>
static Monster* firstMonster(const Entries& entries, Test test) {
  for (auto& entry : entries)
    if (auto* monster = entry.monster; monster && test(*monster)) return monster;
  return nullptr;
}

Monster* BattleWorld::findMyPet(uint64_t ownerUid) const {
  return firstMonster(entities_, [&](auto& monster) { return monster.isPet() && monster.ownerId() == ownerUid; });
}

Monster* BattleWorld::findBoss() const {
  return firstMonster(entities_, [](auto& monster) { return monster.boss(); });
}

Ptr<const NpcPointData> BattleWorld::findNpcData(uint64_t uid) const {
  auto* npc = dynamic_cast<Npc*>(findEntity(uid));
  return npc ? npc->npcPointData() : nullptr;
}

// --- alive and dead

bool BattleWorld::isAlive(const Monster& monster) const {
  // Judges the unit now stored under this uid, so a unit that was removed and not replaced isn't
  // alive.
  auto* known = findMonster(monster.getUid());
  return known && !known->IsDead();
}

bool BattleWorld::isAlive(const Projectile& projectile) const {
  auto* shooter = projectile.getShooter();
  return shooter && isAlive(*shooter) && shooter->skillMgr.isProjectileAlive(projectile);
}

// Also true if the team has no units that count: with one dead unit and a living pet, the result
// is true.
bool BattleWorld::isAllDead(int teamFlag) const {
  return !firstMonster(entities_, [&](auto& monster) {
    return !monster.isPet() && !monster.isDynamicSpawn() && !monster.IsDead() && monster.teamFlag == teamFlag;
  });
}

void BattleWorld::deadFromServer(Monster& monster, bool immidiately) {
  if (immidiately) {
    // Exceeds the current HP by 10, so a unit with 50 HP takes 60.
    DamageInfo damage(AttributeType::System, monster.getCurHp() + 10, false, false);
    damage.targetIsDead = true;
    monster.takeDamage(nullptr, damage, {.byServer = true});
  }
  monster.setServerDead();
  if (!monster.isPlayer()) monster.setSpawnKeepDuration(monster.isPet() ? 1 : 5);
}

void BattleWorld::onDead(Monster& monster) { monster.clearCollider(); }

void BattleWorld::onColliderChanged(Entity& entity) {
  uint64_t uid = entity.getUid();
  // An entity outside the world is ignored, since addEntity registers its collider later.
  if (findEntity(uid) != &entity) return;
  removeDynamicCollider(uid);
  if (entity.collider()) addDynamicCollider(uid, entity);
}

}  // namespace KelvoBattleLib
