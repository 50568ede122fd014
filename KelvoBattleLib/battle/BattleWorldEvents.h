#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/battle/skills/SkillTarget.h"
#include "KelvoBattleLib/tables/skills/SkillTypes.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"
#include "TovakCoreLib/base/Event.h"
#include "TovakCoreLib/math/Values.h"

namespace KelvoBattleLib {

class Entity;
class Monster;
class MonsterState;
class Projectile;
class Skill;
struct DamageInfo;
struct MonsterInfo;
struct MonsterShield;
struct OperationResult;
struct SkillBuffUnit;
struct SkillOperation;
struct SkillProjectileFireData;
struct SkillSummonOpData;
struct SpawnData;

// What a unit does to something in the world, over some time.
ENUM(OperateType, Harvest, Search, Mine, Fishing, BuildTower, CaptureFlag, CaptureSkyLightTower);

// What a mirror of the whole world hears.
class IWorldEventCallback {
 public:
  virtual ~IWorldEventCallback() = default;
  virtual void onMonsterWarp(MonsterWarpType /*type*/, Monster& /*monster*/, const Vector3& /*target*/,
                             float /*height*/, float /*duration*/, float /*speed*/) {}
  virtual void onMonsterDie(Monster& /*monster*/, const DamageInfo& /*damage*/, Monster* /*killer*/) {}
  virtual void onMonsterRevive(Monster& /*monster*/) {}
  virtual void onMonsterStateAdd(Monster& /*monster*/, MonsterState& /*added*/) {}
  virtual void onMonsterStateRemove(Monster& /*monster*/, const List<Ref<MonsterState>>& /*removed*/) {}
  virtual void onProjectileCreated(Projectile& /*projectile*/) {}
  virtual void onProjectileDestroyed(Projectile& /*projectile*/, bool /*hit*/) {}
  virtual void onProjectileFired(Projectile& /*projectile*/) {}
  virtual void onProjectileEvent(Projectile& /*projectile*/, std::string_view /*event*/, Object* /*arg*/) {}
  virtual void onExecuteOperationByProjectile(const SkillOperation& /*oper*/, Monster& /*self*/,
                                              const SkillTarget& /*target*/, Projectile& /*projectile*/) {}
  virtual void onExecuteOperation(Skill& /*skill*/, const SkillOperation& /*oper*/, Monster& /*self*/,
                                  const List<Ref<Monster>>& /*targets*/, const Vector3& /*rangePivotPos*/) {}
  virtual void onExecuteOperationEffectToTarget(Monster& /*self*/, Skill& /*skill*/, const SkillOperation& /*oper*/,
                                                int /*skillRunId*/, int /*timingIdx*/, Monster& /*target*/) {}
  virtual void onExecuteOperationProcToTarget(Monster& /*self*/, Skill& /*skill*/, const SkillOperation& /*oper*/,
                                              int /*skillRunId*/, int /*timingIdx*/, Monster& /*target*/,
                                              const OperationResult& /*result*/) {}
  virtual void onGetSkillTargetMobs(Monster& /*self*/, Skill& /*skill*/, const SkillTarget& /*target*/,
                                    int /*timingNum*/, const List<Ref<Monster>>& /*targets*/) {}
  virtual void onError(Entity& /*entity*/, const Error& /*error*/, std::string_view /*where*/) {}
};

// All that leaves a world: it has no screen and knows none. Told itself as a callback, it tells those that were added.
class BattleWorldEvents final : public IWorldEventCallback {
 public:
  // Set by a host: gives a unit that the world has made its mirror.
  std::function<void(Monster&)> onCreateMonsterProxy;

  Event<Entity&, float /*delay*/, bool /*spawned*/, const SpawnData*, const Vec3* /*spawnPos*/> onEntityAdded;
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
  Event<Monster&, uint64_t /*stateUid*/, MonsterStateType, bool /*isGood*/, const List<Ref<SkillBuffUnit>>&,
        float /*keepTime*/, const Ref<MonsterShield>&>
      onAddLegacyState;

  Event<Monster&, Skill&, const SkillTarget&, Monster* /*invoker*/, bool /*state*/> onPassiveTriggered;
  Event<Monster&, int /*skillType*/, const SkillTarget&, int /*skillRunId*/> onSkillActivated;
  Event<Monster&, Skill&, int /*skillRunId*/, bool /*terminated*/> onSkillDeactivated;
  Event<Monster& /*summoner*/, const Ref<MonsterInfo>&, Skill&, const SkillOperation&, const SkillSummonOpData&,
        const Vector3& /*pos*/, int /*teamFlag*/>
      onSummonMonster;
  Event<Monster& /*shooter*/, Skill&, const SkillProjectileFireData&, int /*timingNum*/, const List<Ref<Projectile>>&>
      onProjectilesCreated;

  Event<OperateType, Monster&, Entity* /*target*/, float /*duration*/, int /*questId*/, int /*taskIdx*/>
      onOperateStarted;
  Event<OperateType, Monster&, Entity* /*target*/, bool /*finished*/> onOperateEnded;
  Event<int /*winTeamFlag*/> onBattleEnd;

  // One that comes during a notification hears of it too. The token takes it off; it may outlive the world.
  [[nodiscard]] Subscription addEventCallback(IWorldEventCallback& callback);

  void onMonsterWarp(MonsterWarpType type, Monster& monster, const Vector3& target, float height, float duration,
                     float speed) override;
  void onMonsterDie(Monster& monster, const DamageInfo& damage, Monster* killer) override;
  void onMonsterRevive(Monster& monster) override;
  void onMonsterStateAdd(Monster& monster, MonsterState& added) override;
  void onMonsterStateRemove(Monster& monster, const List<Ref<MonsterState>>& removed) override;
  void onProjectileCreated(Projectile& projectile) override;
  void onProjectileDestroyed(Projectile& projectile, bool hit) override;
  void onProjectileFired(Projectile& projectile) override;
  void onProjectileEvent(Projectile& projectile, std::string_view event, Object* arg) override;
  void onExecuteOperationByProjectile(const SkillOperation& oper, Monster& self, const SkillTarget& target,
                                      Projectile& projectile) override;
  void onExecuteOperation(Skill& skill, const SkillOperation& oper, Monster& self, const List<Ref<Monster>>& targets,
                          const Vector3& rangePivotPos) override;
  void onExecuteOperationEffectToTarget(Monster& self, Skill& skill, const SkillOperation& oper, int skillRunId,
                                        int timingIdx, Monster& target) override;
  void onExecuteOperationProcToTarget(Monster& self, Skill& skill, const SkillOperation& oper, int skillRunId,
                                      int timingIdx, Monster& target, const OperationResult& result) override;
  void onGetSkillTargetMobs(Monster& self, Skill& skill, const SkillTarget& target, int timingNum,
                            const List<Ref<Monster>>& targets) override;
  void onError(Entity& entity, const Error& error, std::string_view where) override;

 private:
  struct Callbacks;
  Ref<Callbacks> callbacks_;
};

}  // namespace KelvoBattleLib
