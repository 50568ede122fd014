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

// Interaction of a unit with an object in the world, which takes some time.
ENUM(OperateType, Harvest, Search, Mine, Fishing, BuildTower, CaptureFlag, CaptureSkyLightTower);

// How an entity enters a world.
struct EntitySpawn {
  float delay = 0;       // seconds
  bool spawned = false;  // true if it has just been created, false if it only came into view
  Ptr<const SpawnData> data;
  std::optional<Vec3> pos;  // new position; without a value the entity keeps its own
};

// Callbacks for the events of a whole world. Those of a single entity go to its IEntityProxy. They can run in the
// middle of a hit, so change the battle later, in BattleSimulation::onAdvance.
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
  // A part of the projectile appears: "spawnarrow" or "spawnlightning" at a position, "spawnmissile" at a unit.
  virtual void onProjectileEvent(Projectile& /*projectile*/, std::string_view /*event*/, const SkillTarget& /*at*/) {}
  virtual void onExecuteOperationByProjectile(const OperationExecution& /*execution*/, Projectile& /*projectile*/) {}
  virtual void onExecuteOperation(const OperationExecution& /*execution*/, const List<Ref<Monster>>& /*targets*/,
                                  const Vector3& /*rangePivotPos*/) {}
  virtual void onExecuteOperationEffectToTarget(const OperationExecution& /*execution*/, Monster& /*target*/) {}
  virtual void onExecuteOperationProcToTarget(const OperationExecution& /*execution*/, Monster& /*target*/,
                                              const OperationResult& /*result*/) {}
  virtual void onGetSkillTargetMobs(Monster& /*self*/, Skill& /*skill*/, const SkillTarget& /*target*/,
                                    int /*timingNum*/, const List<Ref<Monster>>& /*targets*/) {}
  // An entity threw an error; "where" is the step that failed, such as "entity.update" or "shouldDespawn". If there are
  // no callbacks, the error is logged.
  virtual void onError(Entity& /*entity*/, const Error& /*error*/, std::string_view /*where*/) {}
};

// Events of one world, which is independent of any screen. Calling an IWorldEventCallback function here forwards the
// event to all callbacks that were added.
class BattleWorldEvents final : public IWorldEventCallback {
 public:
  // Optional; creates the proxy of each new unit.
  std::function<void(Monster&)> onCreateMonsterProxy;
  void createMonsterProxy(Monster& monster) const;

  Event<Entity&, const EntitySpawn&> onEntityAdded;
  Event<Entity&> onEntityRemoved;
  Event<Entity&> onEntityPosChanged;

  Event<Monster&> onMonsterMoveStarted;
  Event<Monster&, const Vector3& /*pos*/> onMonsterStop;
  Event<Monster&, const Text& /*npcId*/> onArrivedToNpc;
  Event<Monster&, const Text& /*vehicleType*/> onMonsterRide;  // empty when the unit dismounts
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
  Event<> onFrameEnd;  // raised after all entities have been updated

  // A callback added during a notification is notified as well. Destroying the Subscription removes the callback; it
  // may outlive the world.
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
