#pragma once
#include "KelvoBattleLib/battle/FieldObjects.h"

// Objects of single game modes: storm and drop boxes of the showdown, towers of the battlefield of all guilds.
namespace KelvoBattleLib {

struct SkyLightTowerInfo;

class IStormProxy : public IEntityProxy {
 public:
  virtual void Damage() {}
};

// Shrinking circle. Units outside take damage at each interval.
class Storm final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  // "spawnedTime" is in ticks of the device's clock, not in battle time.
  Storm(IStormProxy* proxy, BattleWorld& world, int64_t spawnedTime, float radius, float reduceSpeed);

  float radius() const { return CalcRadius(); }
  float CalcRadius() const;
  float GetElapsedTime() const;  // seconds
  void Damage();

  EntityType entityType() const override { return EntityType::Storm; }
  void update(float deltaTime, int64_t now) override;
  void sync(ISynchronizer& s) override;

 private:
  int count_ = 0;  // damage intervals that have passed
  int64_t spawnedTime_ = 0;
  float initRadius_ = 0;
  float reduceSpeed_ = 0;  // per second
};

class IDropBoxProxy : public IEntityProxy {
 public:
  virtual void Damage() {}
};

// Calls Damage() at the same interval as the storm, but counted in battle time from its first frame on. Clients receive
// drop boxes in a message of their own.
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

// Tower that can be captured a limited number of times.
class SkyLightTower final : public FieldObject {
 public:
  using FieldObject::FieldObject;
  SkyLightTower(ISkyLightTowerProxy* proxy, BattleWorld& world, Text type);

  const Text& GetTowerType() const { return type_; }
  bool CheckValid() const { return remainCount_ > 0; }
  int GetRemainCount() const { return remainCount_; }
  float GetRemainRate() const;
  void OnCaptured();  // doesn't notify the proxy; SetRemainCount() does, with the server's count
  void SetRemainCount(int remainCount);

  EntityType entityType() const override { return EntityType::SkyLightTower; }
  void sync(ISynchronizer& s) override;

 private:
  int fullCount() const;  // throws if the battlefield has no tower of this type

  Text type_;
  int remainCount_ = 0;
};

}  // namespace KelvoBattleLib
