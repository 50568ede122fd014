#pragma once
#include <functional>
#include <optional>

#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/battle/skills/OperationExecution.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

class Entity;
class Monster;
class MonsterState;
class Projectile;
class Skill;
struct DamageInfo;
struct LegacyState;
struct MonsterInfo;
struct OperationResult;
struct SpawnData;
struct WarpInfo;

// Work of a unit on something in the world, which takes some time.
ENUM(OperateType, Harvest, Search, Mine, Fishing, BuildTower, CaptureFlag, CaptureSkyLightTower);

// How an entity comes into a world.
struct EntitySpawn {
  float delay = 0;       // seconds
  bool spawned = false;  // newly made, not only newly seen
  Ptr<const SpawnData> data;
  std::optional<Vec3> pos;  // without it, it stays where it is
};

// Callbacks of the whole world, for who mirrors it. Those of one entity go to its IEntityProxy.
class IWorldEventCallback {
 public:
  virtual ~IWorldEventCallback() = default;
  virtual void onMonsterWarp(Monster& /*monster*/, const WarpInfo& /*warp*/) {}
  virtual void onMonsterDie(Monster& /*monster*/, const DamageInfo& /*damage*/, Monster* /*killer*/) {}
  virtual void onMonsterRevive(Monster& /*monster*/) {}
  virtual void onMonsterStateAdd(Monster& /*monster*/, MonsterState& /*added*/) {}
  virtual void onMonsterStateRemove(Monster& /*monster*/, const List<Ref<MonsterState>>& /*removed*/) {}
  virtual void onProjectileCreated(Projectile& /*projectile*/) {}
  virtual void onProjectileDestroyed(Projectile& /*projectile*/, bool /*hit*/) {}
  virtual void onProjectileFired(Projectile& /*projectile*/) {}
  // A part of it starts: "spawnarrow" or "spawnlightning" at a place, "spawnmissile" at a unit.
  virtual void onProjectileEvent(Projectile& /*projectile*/, std::string_view /*event*/, const SkillTarget& /*at*/) {}
  virtual void onExecuteOperationByProjectile(const OperationExecution& /*execution*/, Projectile& /*projectile*/) {}
  virtual void onExecuteOperation(const OperationExecution& /*execution*/, const List<Ref<Monster>>& /*targets*/,
                                  const Vector3& /*rangePivotPos*/) {}
  virtual void onExecuteOperationEffectToTarget(const OperationExecution& /*execution*/, Monster& /*target*/) {}
  virtual void onExecuteOperationProcToTarget(const OperationExecution& /*execution*/, Monster& /*target*/,
                                              const OperationResult& /*result*/) {}
  virtual void onGetSkillTargetMobs(Monster& /*self*/, Skill& /*skill*/, const SkillTarget& /*target*/,
                                    int /*timingNum*/, const List<Ref<Monster>>& /*targets*/) {}
  // An entity failed in its update or while it left ("shouldDespawn"). Without any callback the log tells it.
  virtual void onError(Entity& /*entity*/, const Error& /*error*/, std::string_view /*where*/) {}
};

// All that leaves a world: it has no screen and knows none. Told itself as a callback, it tells those that were added.
class BattleWorldEvents final : public IWorldEventCallback {
 public:
  // Set by a host: gives a unit that the world has made its mirror.
  std::function<void(Monster&)> onCreateMonsterProxy;
  void createMonsterProxy(Monster& monster) const;

  Event<Entity&, const EntitySpawn&> onEntityAdded;
  Event<Entity&> onEntityRemoved;
  Event<Entity&> onEntityPosChanged;

  Event<Monster&> onMonsterMoveStarted;
  Event<Monster&, const Vector3& /*pos*/> onMonsterStop;
  Event<Monster&, const Text& /*npcId*/> onArrivedToNpc;
  Event<Monster&, const Text& /*vehicleType*/> onMonsterRide;  // absent when it dismounts
  Event<Monster&, Monster& /*target*/, float /*dist*/> onFollowTarget;
  Event<Monster&, uint64_t /*targetId*/> onSetMainTarget;

  Event<Monster&> onDotChanged;
  Event<Monster&, uint64_t /*attackerId*/, int /*attackerLevel*/, const DamageInfo&> onDotDamage;
  Event<Monster&, const LegacyState&> onAddLegacyState;

  Event<Monster&, Skill&, const SkillTarget&, Monster* /*invoker*/, bool /*state*/> onPassiveTriggered;
  Event<Monster&, int /*skillType*/, const SkillTarget&, int /*skillRunId*/> onSkillActivated;
  Event<Monster&, Skill&, int /*skillRunId*/, bool /*terminated*/> onSkillDeactivated;
  Event<const OperationExecution& /*by the summoner*/, const Ref<MonsterInfo>& /*summoned*/, const Vector3& /*pos*/>
      onSummonMonster;
  Event<Skill&, int /*timingNum*/, const List<Ref<Projectile>>&> onProjectilesCreated;

  Event<OperateType, Monster&, Entity* /*target*/, float /*duration*/, int /*questId*/, int /*taskIdx*/>
      onOperateStarted;
  Event<OperateType, Monster&, Entity* /*target*/, bool /*finished*/> onOperateEnded;
  Event<int /*winTeamFlag*/> onBattleEnd;
  Event<> onFrameEnd;  // everybody has been updated

  // One that comes during a notification hears of it too. The token takes it off; it may outlive the world.
  [[nodiscard]] Subscription addEventCallback(IWorldEventCallback& callback);

  void onMonsterWarp(Monster& monster, const WarpInfo& warp) override;
  void onMonsterDie(Monster& monster, const DamageInfo& damage, Monster* killer) override;
  void onMonsterRevive(Monster& monster) override;
  void onMonsterStateAdd(Monster& monster, MonsterState& added) override;
  void onMonsterStateRemove(Monster& monster, const List<Ref<MonsterState>>& removed) override;
  void onProjectileCreated(Projectile& projectile) override;
  void onProjectileDestroyed(Projectile& projectile, bool hit) override;
  void onProjectileFired(Projectile& projectile) override;
  void onProjectileEvent(Projectile& projectile, std::string_view event, const SkillTarget& at) override;
  void onExecuteOperationByProjectile(const OperationExecution& execution, Projectile& projectile) override;
  void onExecuteOperation(const OperationExecution& execution, const List<Ref<Monster>>& targets,
                          const Vector3& rangePivotPos) override;
  void onExecuteOperationEffectToTarget(const OperationExecution& execution, Monster& target) override;
  void onExecuteOperationProcToTarget(const OperationExecution& execution, Monster& target,
                                      const OperationResult& result) override;
  void onGetSkillTargetMobs(Monster& self, Skill& skill, const SkillTarget& target, int timingNum,
                            const List<Ref<Monster>>& targets) override;
  void onError(Entity& entity, const Error& error, std::string_view where) override;

 private:
  struct Callbacks;
  Ref<Callbacks> callbacks_;
};

}  // namespace KelvoBattleLib
