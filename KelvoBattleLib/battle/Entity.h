#pragma once
#include "KelvoBattleLib/battle/EntityProxy.h"
#include "KelvoBattleLib/battle/path/Collider.h"
#include "TovakCoreLib/util/Global.h"

namespace KelvoBattleLib {

class BattleWorld;

ENUM(EntityType, None, Monster, Chaos, BossMark, StartArea, TempObject, Flag, Npc, FlagGoalArea, EventShop, Storm,
     DropBox, SkyLightTower, PartyMark);

// Distance from an entity within which players hear of it.
ENUM(EntitySyncRange, None, Near, Global);

// Base of all that stands in a world: units, NPCs, gates, flags, towers. The world owns it; a screen may hold it
// longer.
class Entity : public Object, public IDynamicCollider {
 public:
  explicit Entity(BattleWorld& world);

  virtual EntityType entityType() const = 0;
  virtual uint64_t getUid() const = 0;
  virtual uint64_t getGuildId() const { return 0; }
  virtual uint64_t getPartyId() const { return 0; }
  virtual uint64_t creatorID() const { return 0; }
  virtual bool IsDead() const { return false; }
  virtual bool isMonster() const { return false; }
  virtual bool ShowToMinimap() const { return true; }
  virtual EntitySyncRange syncRange() const { return EntitySyncRange::Near; }
  virtual const IDynamicCollider* collider() const { return nullptr; }
  // The grid keeps the entity and asks for its collider each time, since a newer snapshot brings another one.
  bool isMovable(int gx, int gy) const final {
    auto* cells = collider();
    return !cells || cells->isMovable(gx, gy);
  }

  // Callbacks from the world.
  virtual void onAddedToWorld() {}
  virtual void onRemovedFromWorld();
  virtual void onBattleStart() {}
  virtual void onBattleEnd() {}
  virtual void onAreaPrepared() {}
  virtual void onAreaStart() {}
  virtual void update(float /*deltaTime*/, int64_t /*now*/) {}
  virtual bool shouldDespawn() const {  // the base: after too many errors
    return Global::MaxEntityErrorCount >= 1 && errorCount > Global::MaxEntityErrorCount;
  }

  BattleWorld& world() const { return **world_; }  // throws once the world is gone
  bool IsRemovedFromWorld() const { return removedFromWorld_; }

  const Vector3& getPos() const { return pos_; }
  float getRot() const { return rot_; }  // degrees; 0 looks forward, 90 to the right
  Vector3 getDirection() const;
  void setPos(const Vector3& pos);
  void setRot(float rot);
  void setDir(const Vector3& dir);
  void initPosRot(const Vector3& pos, float rot);  // in spite of locks
  struct Locks {
    bool pos = false;
    bool rot = false;
  };
  void lockTransform(Locks locks);  // for good

  void setProxy(IEntityProxy* proxy);
  template <class T>
  T* getProxy() const {
    return proxy_ ? dynamic_cast<T*>(proxy_->get()) : nullptr;
  }

  int errorCount = 0;
  int sectionIdx = -1;  // where a server keeps it

  // The snapshot: the kind, then what sync writes. Every kind's sync begins with the base's.
  virtual void sync(ISynchronizer& s);
  static Bytes Write(Entity& entity);
  static Ref<Entity> Read(const Bytes& snapshot, BattleWorld& world);  // none for one that can't be read
  // Into the same kind. An entity that can't read it stays as it was.
  static bool Sync(Entity& entity, const Bytes& snapshot);

 protected:
  // Its own former snapshot will be read: whatever sync only adds to, or keeps, has to be empty.
  virtual void onRestore() {}

 private:
  void restore(const Bytes& before);

  Ref<Link<BattleWorld>> world_;
  Ref<Link<IEntityProxy>> proxy_;
  Vector3 pos_;
  float rot_ = 0;
  Locks locks_;
  bool removedFromWorld_ = false;
};

struct EntityFactory {
  static Ref<Entity> Create(EntityType type, BattleWorld& world);
};

}  // namespace KelvoBattleLib
