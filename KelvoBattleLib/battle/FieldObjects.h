#pragma once
#include "KelvoBattleLib/battle/Entity.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

// Things in a field that players see and use, besides those who fight. A server makes them, each with a new uid;
// clients make them from the world alone and read the snapshot.
namespace KelvoBattleLib {

class FieldObject : public Entity {
 public:
  using Entity::Entity;
  uint64_t getUid() const final { return uid_; }
  EntitySyncRange syncRange() const override { return EntitySyncRange::Global; }

 protected:
  uint64_t uid_ = 0;
};

// A gate into a chaos dungeon.
class Chaos final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  Chaos(BattleWorld& world, Text dungeon, float duration);

  float remainTime = 0;  // seconds until it closes
  Text dungeonId;
  bool Enter(uint64_t teamId) { return enteredTeams_.add(teamId); }  // false for who went through before

  EntityType entityType() const override { return EntityType::Chaos; }
  void update(float deltaTime, int64_t) override { remainTime -= deltaTime; }
  bool shouldDespawn() const override { return Entity::shouldDespawn() || remainTime <= 0; }
  void sync(ISynchronizer& s) override;

 private:
  Set<uint64_t> enteredTeams_ = empty;
};

// Where a boss stands. The mark stays until the server takes it away, whatever its times say.
class BossMark final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  BossMark(BattleWorld& world, Monster& boss, bool isOfField, int areaNumber, uint32_t spawned);

  RaceType bossType;
  uint32_t spawnTime = 0;    // Unix seconds
  uint32_t despawnTime = 0;  // 0 for a boss that stays
  int area = 0;
  bool isFieldBoss = false;
  Text spawnInfoId;
  Monster* boss() const { return boss_ ? boss_->get() : nullptr; }  // only a server knows it

  EntityType entityType() const override { return EntityType::BossMark; }
  void sync(ISynchronizer& s) override;

 private:
  Ref<MonsterLink> boss_;
};

// A rectangle of cells. Its border may block the way.
class FieldArea : public FieldObject {
 public:
  using FieldObject::FieldObject;
  FieldArea(BattleWorld& world, const Vector3& center, const Vector3& size, bool collision);

  const RectBoundCollider& cells() const { return *cells_; }
  const IDynamicCollider* collider() const override { return collision_ ? cells_.get() : nullptr; }
  void sync(ISynchronizer& s) override;

 private:
  bool collision_ = false;
  Ref<RectBoundCollider> cells_ = make<RectBoundCollider>();
};

// Where a team waits for the battle to begin. (StartArea is the message that begins an area.)
class TeamStartArea final : public FieldArea {
 public:
  using FieldArea::FieldArea;
  EntityType entityType() const override { return EntityType::StartArea; }
};

// Where a team brings the flag.
class FlagGoalArea final : public FieldArea {
 public:
  using FieldArea::FieldArea;
  bool isInArea(const Vector3& pos) const;
  EntityType entityType() const override { return EntityType::FlagGoalArea; }
};

// Thing that an item has put into the field. Each character can use it once.
class TempObject final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  TempObject(BattleWorld& world, const Vector3& pos, ItemType type, float liveTime);

  ItemType getTargetType() const { return targetType_; }
  bool Enter(uint64_t teamId) { return enteredTeams_.add(teamId); }  // false for who has used it

  EntityType entityType() const override { return EntityType::TempObject; }
  EntitySyncRange syncRange() const override { return EntitySyncRange::Near; }
  void update(float deltaTime, int64_t) override { remainTime_ -= deltaTime; }
  bool shouldDespawn() const override { return Entity::shouldDespawn() || remainTime_ < 0; }
  void sync(ISynchronizer& s) override;

 private:
  float remainTime_ = 0;
  ItemType targetType_{};
  Set<uint64_t> enteredTeams_ = empty;
};

class IFlagProxy : public IEntityProxy {
 public:
  virtual void OnHolderChanged(uint64_t /*oldHolder*/, uint64_t /*newHolder*/) {}
};

// The flag that teams fight for. It goes with its holder as long as that unit has the state FlagHolder, which others
// give.
class Flag final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  static Ref<Flag> create(BattleWorld& world);

  uint64_t holder() const { return holder_; }  // 0 for nobody
  void Hold(uint64_t holder) { setHolder(holder); }
  void Drop(const Vector3& pos);

  EntityType entityType() const override { return EntityType::Flag; }
  void update(float deltaTime, int64_t now) override;
  void sync(ISynchronizer& s) override;

 private:
  void setHolder(uint64_t holder);

  uint64_t holder_ = 0;
};

}  // namespace KelvoBattleLib
