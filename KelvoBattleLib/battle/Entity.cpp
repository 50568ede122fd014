/*
 * Keeps the position and rotation of an entity and turns its state into snapshots and back. One
 * virtual sync() both writes and reads, so the two directions can't differ in field order. Read()
 * builds a new entity from a snapshot, while Sync() updates an existing one and falls back to a
 * copy of its earlier state if reading throws.
 */
#include "KelvoBattleLib/battle/Entity.h"

#include "KelvoBattleLib/battle/BattleWorld.h"
#include "KelvoBattleLib/protocol/SynchronizerMem.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/log/Logger.h"
#include "TovakCoreLib/math/MathHelper.h"

namespace KelvoBattleLib {

Entity::Entity(BattleWorld& world) : world_(world.link()) {}

// Drops the proxy, so getProxy() returns null from here on. An override that still needs the proxy
// must use it before calling this.
void Entity::onRemovedFromWorld() {
  proxy_ = nullptr;
  removedFromWorld_ = true;
}

void Entity::setProxy(IEntityProxy* proxy) { proxy_ = proxy ? proxy->link() : nullptr; }

// --- position and direction

Vector3 Entity::getDirection() const { return MathHelper::RotateVector(Vector3::forward, rot_); }

// Raises the event even if the position stays the same, but not while the entity is outside the
// sections.
void Entity::setPos(const Vector3& pos) {
  if (locks_.pos) return;
  pos_ = pos;
  if (sectionIdx >= 0) world().events.onEntityPosChanged.raise(*this);
}

void Entity::setRot(float rot) {
  if (!locks_.rot) rot_ = rot;
}

void Entity::setDir(const Vector3& dir) {
  // Height is ignored. A direction shorter than about 0.0001 on the ground has no usable angle, so
  // the old rotation stays; {0, 5, 0} is such a case.
  if (dir.x * dir.x + dir.z * dir.z > 1e-8f) setRot(MathHelper::DirToAngle({dir.x, 0, dir.z}));
}

void Entity::initPosRot(const Vector3& pos, float rot) {
  pos_ = pos;
  rot_ = rot;
}

void Entity::lockTransform(Locks locks) {
  locks_.pos |= locks.pos;
  locks_.rot |= locks.rot;
}

// --- snapshots

void Entity::sync(ISynchronizer& s) { s.all("_pos, _rot", pos_, rot_); }

Bytes Entity::Write(Entity& entity) {
  std::vector<uint8_t> bytes;
  SynchronizerMem s(&bytes);
  auto type = entity.entityType();
  // The type goes first because Read() must know which class to create before sync() can run.
  s("entityType", type);
  entity.sync(s);
  s.finish();
  return Bytes(bytes.begin(), bytes.end());
}

static EntityType readType(ISynchronizer& s) {
  EntityType type{};
  s("entityType", type);
  return type;
}

Ref<Entity> Entity::Read(const Bytes& snapshot, BattleWorld& world) {
  try {
    SynchronizerMem s(std::span(snapshot.data(), snapshot.size()));
    auto entity = EntityFactory::Create(readType(s), world);
    if (entity) entity->sync(s);
    return entity;
  } catch (...) {
    Logger::exception("Entity.Read");
    return nullptr;
  }
}

bool Entity::Sync(Entity& entity, const Bytes& snapshot) {
  Bytes before;
  try {
    SynchronizerMem s(std::span(snapshot.data(), snapshot.size()));
    auto type = readType(s);
    if (type != entity.entityType()) {
      Logger::error(format("EntityType is diffenent {0} {1} {2}", entity.getUid(), entity.entityType(), type));
      return false;
    }
    // Taken after the type check, so a rejected type costs no copy, and before sync(), which may
    // stop halfway.
    before = Write(entity);
    entity.sync(s);
    // Reading may have replaced the collider, so the world has to be told.
    entity.world().onColliderChanged(entity);
    return true;
  } catch (...) {
    Logger::exception("Entity.Sync");
  }
  // Still absent if the failure came before the copy was complete; the entity is unchanged then.
  if (!before.isAbsent()) entity.restore(before);
  return false;
}

// Restores an entity that a broken snapshot has partly changed.
void Entity::restore(const Bytes& before) {
  try {
    SynchronizerMem s(std::span(before.data(), before.size()));
    // Skips the type, which precedes the data that sync() expects.
    readType(s);
    onRestore();
    sync(s);
    world().onColliderChanged(*this);
  } catch (...) {
    Logger::exception("Entity.Sync");
  }
}

}  // namespace KelvoBattleLib
