#include "KelvoBattleLib/battle/BattleWorld.h"

#include "KelvoBattleLib/battle/Entity.h"
#include "KelvoBattleLib/battle/units/Monster.h"
#include "TovakCoreLib/random/MersenneTwister.h"

namespace KelvoBattleLib {

BattleWorld::BattleWorld(Ptr<const FieldData> field, int, Options options)
    : WorldGrid({}, {}, 0, 0), options_(options), fieldData_(field) {
  throw Error("not built");
}
BattleWorld::~BattleWorld() { link_->clear(); }

void BattleWorld::addEntity(Ref<Entity>, const EntitySpawn&) { throw Error("not built"); }
Ref<Entity> BattleWorld::removeEntity(uint64_t) { throw Error("not built"); }
void BattleWorld::update(float, int64_t, PerfCounter&) { throw Error("not built"); }
void BattleWorld::destroy() { throw Error("not built"); }
Entity* BattleWorld::findEntity(uint64_t) const { throw Error("not built"); }
Monster* BattleWorld::findMonster(uint64_t) const { throw Error("not built"); }
Ref<MonsterLink> BattleWorld::findMonsterLink(uint64_t) const { throw Error("not built"); }
Monster* BattleWorld::findMyPet(uint64_t) const { throw Error("not built"); }
Monster* BattleWorld::findBoss() const { throw Error("not built"); }
Ptr<const NpcPointData> BattleWorld::findNpcData(uint64_t) const { throw Error("not built"); }
Ref<Monster> BattleWorld::createMonster(Ref<MonsterInfo>, int, const Vector3&, float, Monster*) {
  throw Error("not built");
}
Ref<Monster> BattleWorld::createMonster(const Monster&, const Vector3&, float) { throw Error("not built"); }
bool BattleWorld::isAlive(const Monster&) const { throw Error("not built"); }
bool BattleWorld::isAlive(const Projectile&) const { throw Error("not built"); }
bool BattleWorld::isAllDead(int) const { throw Error("not built"); }
void BattleWorld::deadFromServer(Monster&, bool) { throw Error("not built"); }
void BattleWorld::onDead(Monster&) { throw Error("not built"); }
void BattleWorld::onColliderChanged(Entity&) { throw Error("not built"); }
void BattleWorld::startArea() { throw Error("not built"); }
void BattleWorld::onBattleStart() { throw Error("not built"); }
void BattleWorld::onBattleEnd() { throw Error("not built"); }
bool BattleWorld::isField() const { throw Error("not built"); }
void BattleWorld::resetSeed(int) { throw Error("not built"); }

}  // namespace KelvoBattleLib
