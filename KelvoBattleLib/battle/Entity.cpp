#include "KelvoBattleLib/battle/Entity.h"

#include "KelvoBattleLib/battle/BattleWorld.h"

namespace KelvoBattleLib {

Entity::Entity(BattleWorld& world) : world_(world.link()) {}

void Entity::onRemovedFromWorld() { throw Error("not built"); }
bool Entity::shouldDespawn() const { throw Error("not built"); }
BattleWorld& Entity::world() const { throw Error("not built"); }
Vector3 Entity::getDirection() const { throw Error("not built"); }
void Entity::setPos(const Vector3&) { throw Error("not built"); }
void Entity::setRot(float) { throw Error("not built"); }
void Entity::setDir(const Vector3&) { throw Error("not built"); }
void Entity::initPosRot(const Vector3&, float) { throw Error("not built"); }
void Entity::lockTransform(Locks) { throw Error("not built"); }
void Entity::setProxy(IEntityProxy*) { throw Error("not built"); }
void Entity::sync(ISynchronizer&) { throw Error("not built"); }
Bytes Entity::Write(Entity&) { throw Error("not built"); }
Ref<Entity> Entity::Read(const Bytes&, BattleWorld&) { throw Error("not built"); }
bool Entity::Sync(Entity&, const Bytes&) { throw Error("not built"); }
Ref<Entity> EntityFactory::Create(EntityType, BattleWorld&) { throw Error("not built"); }

}  // namespace KelvoBattleLib
