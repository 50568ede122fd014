#pragma once
#include "KelvoBattleLib/battle/Entity.h"
#include "KelvoBattleLib/tables/items/ItemTypes.h"
#include "KelvoBattleLib/tables/units/RaceType.h"

// Objects in a field that players see and use, other than units. Servers create them with a new uid; clients create
// them empty and read the snapshot.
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
  // Returns false if the character has entered before.
  bool Enter(uint64_t teamId) { return enteredTeams_.add(teamId); }

  EntityType entityType() const override { return EntityType::Chaos; }
  void update(float deltaTime, int64_t) override { remainTime -= deltaTime; }
  bool shouldDespawn() const override { return Entity::shouldDespawn() || remainTime <= 0; }
  void sync(ISynchronizer& s) override;

 private:
  Set<uint64_t> enteredTeams_ = empty;
};

// Marks the position of a boss. Stays until the server removes it, even after despawnTime.
class BossMark final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  BossMark(BattleWorld& world, Monster& boss, bool isOfField, int areaNumber, uint32_t spawned);

  RaceType bossType;
  uint32_t spawnTime = 0;    // Unix seconds
  uint32_t despawnTime = 0;  // 0 for a boss that doesn't despawn
  int area = 0;
  bool isFieldBoss = false;
  Text spawnInfoId;
  Monster* boss() const { return boss_ ? boss_->get() : nullptr; }  // null on clients

  EntityType entityType() const override { return EntityType::BossMark; }
  void sync(ISynchronizer& s) override;

 private:
  Ref<MonsterLink> boss_;
};

// Rectangle of cells whose border may block movement.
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

// Area where a team waits for the battle to begin. Unrelated to the message StartArea, which starts an area of a
// dungeon.
class TeamStartArea final : public FieldArea {
 public:
  using FieldArea::FieldArea;
  EntityType entityType() const override { return EntityType::StartArea; }
};

// Area to which a team carries the flag.
class FlagGoalArea final : public FieldArea {
 public:
  using FieldArea::FieldArea;
  bool isInArea(const Vector3& pos) const;
  EntityType entityType() const override { return EntityType::FlagGoalArea; }
};

// Object placed in the field by an item. Each character can use it once.
class TempObject final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  TempObject(BattleWorld& world, const Vector3& pos, ItemType type, float liveTime);

  ItemType getTargetType() const { return targetType_; }
  // Returns false if the character has used it before.
  bool Enter(uint64_t teamId) { return enteredTeams_.add(teamId); }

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

// The flag that teams fight for. Follows its holder while that unit has the state FlagHolder, which is set elsewhere.
class Flag final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  static Ref<Flag> create(BattleWorld& world);

  uint64_t holder() const { return holder_; }  // 0 if nobody holds the flag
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
