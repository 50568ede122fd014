#pragma once
#include "KelvoBattleLib/battle/EntityProxy.h"
#include "KelvoBattleLib/battle/path/Collider.h"
#include "TovakCoreLib/util/Global.h"

namespace KelvoBattleLib {

class BattleWorld;

ENUM(EntityType, None, Monster, Chaos, BossMark, StartArea, TempObject, Flag, Npc, FlagGoalArea, EventShop, Storm,
     DropBox, SkyLightTower, PartyMark);

// Distance from an entity within which players receive its updates.
ENUM(EntitySyncRange, None, Near, Global);

// Base of all objects in a world: units, NPCs, gates, flags, towers. Owned by the world, though a client's screen may
// keep an entity in memory after its removal.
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
  // The grid stores the entity and asks for its collider each time, since a newer snapshot replaces the collider.
  bool isMovable(int gx, int gy) const final {
    auto* cells = collider();
    return !cells || cells->isMovable(gx, gy);
  }

  // Called by the world.
  virtual void onAddedToWorld() {}
  virtual void onRemovedFromWorld();
  virtual void onBattleStart() {}
  virtual void onBattleEnd() {}
  virtual void onAreaPrepared() {}
  virtual void onAreaStart() {}
  virtual void update(float /*deltaTime*/, int64_t /*now*/) {}
  virtual bool shouldDespawn() const {  // by default after too many errors
    return Global::MaxEntityErrorCount >= 1 && errorCount > Global::MaxEntityErrorCount;
  }

  BattleWorld& world() const { return **world_; }  // throws if the world has been destroyed
  bool IsRemovedFromWorld() const { return removedFromWorld_; }

  const Vector3& getPos() const { return pos_; }
  float getRot() const { return rot_; }  // degrees; 0 looks forward, 90 to the right
  Vector3 getDirection() const;
  void setPos(const Vector3& pos);
  void setRot(float rot);
  void setDir(const Vector3& dir);
  void initPosRot(const Vector3& pos, float rot);  // ignores locks
  struct Locks {
    bool pos = false;
    bool rot = false;
  };
  void lockTransform(Locks locks);  // can't be undone

  void setProxy(IEntityProxy* proxy);
  template <class T>
  T* getProxy() const {
    return proxy_ ? dynamic_cast<T*>(proxy_->get()) : nullptr;
  }

  int errorCount = 0;
  int sectionIdx = -1;  // section of the field in which a server keeps the entity, or -1

  // A snapshot consists of the entity type and the data written by sync(). Each override of sync() calls the base
  // first.
  virtual void sync(ISynchronizer& s);
  static Bytes Write(Entity& entity);
  static Ref<Entity> Read(const Bytes& snapshot, BattleWorld& world);  // returns null if the snapshot can't be read
  // Reads a snapshot of the same entity type. If that fails, returns false and leaves the entity unchanged.
  static bool Sync(Entity& entity, const Bytes& snapshot);

 protected:
  // Called before the entity reads back its own earlier snapshot. Must clear everything that sync() only appends to or
  // keeps.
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
