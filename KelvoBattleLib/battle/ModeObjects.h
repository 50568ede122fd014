#pragma once
#include "KelvoBattleLib/battle/FieldObjects.h"

// Things in the fields of certain modes only: storm and drop boxes in the showdown, towers in the battlefield of all
// guilds.
namespace KelvoBattleLib {

struct SkyLightTowerInfo;

class IStormProxy : public IEntityProxy {
 public:
  virtual void Damage() {}
};

// A circle that shrinks. Whoever is outside takes damage at each interval.
class Storm final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  // Its start and its age are by the clock of the device, not of the battle.
  Storm(IStormProxy* proxy, BattleWorld& world, int64_t spawnedTime, float radius, float reduceSpeed);

  float radius() const { return CalcRadius(); }
  float CalcRadius() const;
  float GetElapsedTime() const;  // seconds
  void Damage();

  EntityType entityType() const override { return EntityType::Storm; }
  void update(float deltaTime, int64_t now) override;
  void sync(ISynchronizer& s) override;

 private:
  int count_ = 0;  // intervals so far
  int64_t spawnedTime_ = 0;
  float initRadius_ = 0;
  float reduceSpeed_ = 0;  // each second
};

class IDropBoxProxy : public IEntityProxy {
 public:
  virtual void Damage() {}
};

// Works at the same interval as the storm, counted by the battle's clock from its first frame on. Clients hear of it by
// a message of its own.
class DropBox final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  DropBox(IDropBoxProxy* proxy, BattleWorld& world, float radius);

  float radius() const { return radius_; }
  void Damage();

  EntityType entityType() const override { return EntityType::DropBox; }
  void update(float deltaTime, int64_t now) override;
  void sync(ISynchronizer& s) override;

 private:
  int count_ = 0;
  int64_t spawnedTime_ = 0;  // 0 before the first frame
  float radius_ = 0;
};

class ISkyLightTowerProxy : public IEntityProxy {
 public:
  virtual void OnRemainCountChanged() {}
};

// A tower that can be captured so many times.
class SkyLightTower final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  SkyLightTower(ISkyLightTowerProxy* proxy, BattleWorld& world, Text type);

  const Text& GetTowerType() const { return type_; }
  bool CheckValid() const { return remainCount_ > 0; }
  int GetRemainCount() const { return remainCount_; }
  float GetRemainRate() const;
  void OnCaptured();  // the proxy hears of it from the server
  void SetRemainCount(int remainCount);

  EntityType entityType() const override { return EntityType::SkyLightTower; }
  void sync(ISynchronizer& s) override;

 private:
  int fullCount() const;  // throws for a type that the battlefield doesn't have

  Text type_;
  int remainCount_ = 0;
};

}  // namespace KelvoBattleLib
