#pragma once
#include <optional>

#include "KelvoBattleLib/battle/Brain.h"
#include "KelvoBattleLib/battle/Entity.h"
#include "KelvoBattleLib/battle/skills/SkillManager.h"
#include "KelvoBattleLib/battle/units/Actions.h"
#include "KelvoBattleLib/battle/units/MonsterInfo.h"
#include "KelvoBattleLib/battle/units/StateManager.h"
#include "KelvoBattleLib/tables/fields/FieldTypes.h"

namespace KelvoBattleLib {

class MonsterAbilityContext;
struct Amount;
struct Cmd;
struct Dot;
struct RectBoundCollider;
struct SpecialEffectInfo;
struct VehicleData;
struct WarpInfo;

// Cooldown of one skill type, in seconds.
struct Cooltime {
  int type = 0;
  float remaintime = 0;
  float totaltime = 0;
  FIELDS(type, remaintime, totaltime)
  static constexpr bool markedPresent = true;
  float getRate() const { return remaintime / totaltime; }
};

// Fighting unit: player, monster, boss, pet, gate or tower. What it is depends on its MonsterInfo, its owner and its
// team.
class Monster final : public Entity {
  // Searches read these members of all units, so they are next to the position in memory.
  float radius_ = 0;
  float curHp_ = 100;
  Ref<MonsterInfo> info_;

 public:
  explicit Monster(BattleWorld& world);
  ~Monster() override;

  // --- identity

  void init(Ref<MonsterInfo> info, int teamFlag, const Vector3& pos, float rot);
  void init(const Monster& copied, const Vector3& pos, float rot);
  void resetInfo(Ref<MonsterInfo> info);  // applies a changed MonsterInfo; HP and MP stay the same
  void reset(const Vector3& pos);

  const MonsterInfo& getInfo() const { return *info_; }
  const Ref<MonsterInfo>& info() const { return info_; }
  uint64_t Id() const { return info_->Id; }
  uint64_t teamId() const { return info_->teamId; }
  const Text& teamName() const { return info_->teamName; }
  int Level() const { return info_->level; }
  bool isPet() const { return info_->monsterType == MonsterType::Pet; }
  bool isTargetable() const { return !isPet(); }
  bool isPlayer() const;
  bool boss() const;
  bool attackable() const;
  bool isInvalidTarget() const;

  Monster* owner() const;  // of a pet or summoned unit; null if there is none
  uint64_t ownerId() const { return owner_; }
  void setOwner(Monster* owner);
  const Ref<MonsterLink>& getLink();

  int teamFlag = 0;
  int getEnemyTeamFlag() const;
  Relation getRelation(Entity* entity) const;
  bool isEnemy(Entity* target) const { return getRelation(target) == Relation::Enemy; }
  // Returns true if this side decides. The other side waits for messages.
  bool controlOwner_Skill() const;
  bool controlOwner_Move() const;

  bool isDynamicSpawn() const { return !summonSkillId_.isEmpty(); }
  const Text& GetSummonSkill() const { return summonSkillId_; }
  void setSummonSkill(Text skillId) { summonSkillId_ = std::move(skillId); }
  float getSpawnKeepDuration() const { return spawnKeepDuration_; }
  void setSpawnKeepDuration(float seconds) { spawnKeepDuration_ = seconds; }  // below 0 for no limit
  uint32_t getDespawnTime() const;

  // --- abilities

  // Created again by each snapshot, so never keep the reference.
  const MonsterAbilityContext& abilities() const { return *abilities_; }
  MonsterAbilityContext& abilities() { return *abilities_; }
  float getSight() const;
  float getHelpRange() const;
  float getRadius() const { return radius_; }
  bool isPushable() const;
  float getGlobalSkillDelay() const;
  float getMoveSpeed() const { return moveSpd_; }
  float getAttackSpeed() const { return attackSpd_; }
  float getActionSpeed() const;
  float getTimeScale() const { return timeScale_; }
  float getDamageChangeRateByRaceGroup(MonsterRaceGroupType group) const;
  void refreshParameter();

  // --- HP, MP and shields

  float getCurHp() const { return curHp_; }
  float getCurMp() const { return curMp_; }
  void setCurHp(float hp) { curHp_ = hp; }
  void setCurMp(float mp) { curMp_ = mp > 0 ? mp : 0; }
  float getMaxHp() const;
  float getMaxMp() const;
  float getCurHpRatio() const;
  float getCurMpRatio() const;
  struct HpAndShields {
    float hp = 0;
    float none = 0, magical = 0, physical = 0;  // of the shields, by type
  };
  HpAndShields getCurHpRatios() const;  // relative to the maximum HP
  HpAndShields getCurHpValue() const;
  float increaseHp(float amount);  // returns how much was actually added
  float increaseMp(float amount);
  bool decreaseMp(float mp);
  void Heal(float amount);
  void convertHpToMp(float hpRate, float mpRate);
  MonsterState* hasShield() const;
  MonsterState* hasShield(ShieldType type) const;
  // Subtracts from the damage what shields absorb. Real damage also reduces the shields. Returns true if any shield
  // applies.
  bool decreaseShieldHp(DamageInfo& damage, bool realDamage);
  bool getHPChanged() const { return hpChanged_; }
  bool immortal = false;

  // --- damage, death and revival

  void calcTakingDamage(Monster* attacker, int attackerLv, DamageInfo& damage) const;
  struct TakeDamageOptions {
    bool doReaction = false;  // may trigger a reaction skill
    bool byServer = false;    // if false, the damage is ignored
  };
  void takeDamage(Monster* attacker, DamageInfo& damage, TakeDamageOptions options);
  void missDamage(Monster* attacker, const DamageInfo& damage);
  void addDot(Monster* attacker, Ref<Dot> dot);
  void removeAllDotDmg();
  const List<Ref<Dot>>& getDots() const { return dots_; }

  void dead(const DamageInfo& damage, Monster* attacker);
  void setServerDead();
  bool isServerDead() const { return isServerDead_; }
  bool didDead() const { return didDead_; }
  void reviveStart(float hpRate, float mpRate, const Vector3& pos, float angle);
  void reviveEndOnClient();
  void doRevive(float hpRate, float mpRate);
  std::function<void()> onRevive;

  // --- skills

  SkillManager skillMgr{*this};
  Skill* findSkill(int skillType) const { return skillMgr.findSkill(skillType); }
  bool canUseSkill() const;
  bool canSelectSkill(const Skill& skill) const;
  struct SelectSkillOptions {
    bool force = false;  // skips the check whether the skill can be used
    bool dontUseCombo = false;
  };
  bool selectSkill(int skillType, const SkillTarget& target, int skillRunId, SelectSkillOptions options);
  void executeSkill(Skill* skill, const SkillTarget& target, int skillRunId);
  void unselectSkill() { skillAction_.stop(); }
  bool hasSelectedSkill() const { return skillAction_.isActive(); }
  bool isInBattle() const { return hasSelectedSkill(); }
  struct SkillChoice {
    int skillType = -1;
    SkillTarget target;
  };
  ENUM(SkillUse, Any, Heal);
  // Returns the first active skill that would be useful now, or no value.
  std::optional<SkillChoice> getAvailableActiveSkill(Monster* mainTarget, SkillUse use,
                                                     FunctionRef<bool(Monster&, int skillType)> test = {});
  int ComboNum() const { return comboNum_; }

  void executeSkillOperationByServer(const OperationId& id, Monster& target, const Ref<OperationResult>& result);
  void executeOperationResult(Monster* executer, const OperationResult& result, bool byServer);
  uint64_t attackerId = 0;  // the last attacker whose operation was applied by a server

  void addCooltime(int type, float time);  // shortened by an ability of the unit
  void setCooltime(int skillType, float remain, float total);
  struct Cooldown {
    bool mustWait = false;
    float remainTime = 0;
    float totalTime = 1;
  };
  Cooldown getCooldown(int skillType) const;  // includes the delay that each use of a skill adds to all others
  // Sets the cost that a server has sent.
  void setReqMana(int skillType, Ref<const Amount> mana);
  float getActionDelay() const { return actionDelay_; }
  float getMoveDelay() const { return moveDelay_; }
  void setActionDelay(float seconds) { actionDelay_ = seconds > 0 ? seconds : 0; }
  void setMoveDelay(float seconds) { moveDelay_ = seconds > 0 ? seconds : 0; }

  // --- states

  StateManager states{*this};
  bool checkState(MonsterStateType type) const { return states.checkState(type); }
  void addLegacyState(const LegacyState& state);
  StateCounts hasState() const;  // includes item sets
  void EquipInfoBuffCheck();
  // Called by the StateManager.
  void onStateAdded(MonsterState& state);
  void onStateRemoved(const List<Ref<MonsterState>>& removed);

  // --- targets

  Monster* mainTarget();
  void SetMainTarget(Monster* target);
  void SetMainTarget(uint64_t targetId);
  Monster* findNearestEnemy(const List<RaceType>& races);
  bool canBeSetTarget() const;  // false while too many units attack it
  void onSetTarget();
  IAggro& aggro() const { return aggro_ ? *aggro_ : IAggro::plain(); }
  void setAggro(Ref<IAggro> aggro);
  IBrain* getBrain() const { return brain_.get(); }
  void setBrain(std::unique_ptr<IBrain> brain);

  // --- movement and other actions

  bool canMove() const;
  struct Idle {
    bool includeMoving = false;  // a moving unit doesn't count as idle
  };
  bool isIdle(Idle idle) const;
  void setMoveDir(int8_t diridx);  // one of sixteen directions; below 0 for none
  int8_t getMoveDir() const;
  bool isMovingDesired() const { return dirIdxDesired_ >= 0; }
  bool isMovingByPad() const { return moveByPadAction_.isActive(); }
  bool isMovingToTarget() const { return moveToTargetAction_.isMoving(); }
  void selectMoveToTarget(const SkillTarget& target, float moveToDist, const NavPath* path);
  const MoveToTargetAction& moveToTarget() const { return moveToTargetAction_; }
  void stopMove(const Vector3& pos);
  void stopAll();
  // Returns true if waypoints remain.
  bool advanceMove(float maxDist, float deltaTime, const NavPath& path, int& pathIdx);
  void retreat(const Vector3& pos);
  void warpTo(const WarpInfo& warp);
  void setPartyFollow(Monster* target);  // null to stop; only works for a unit with a brain

  void operate(OperateType type, uint64_t target, float duration, int questId, int taskIdx);
  void stopOperateAction() { operateAction_.stop(); }
  bool isHarvesting() const { return operateAction_.isActive(); }
  bool IsOperating(OperateType type) const;
  float getOperateActionRate() const;
  bool isReviving() const { return reviveAction_.isActive(); }

  void rideOn(const Text& vehicleType);  // empty to dismount
  bool isRiding() const { return bool(vehicle_); }
  Ptr<const VehicleData> vehicle() const { return vehicle_; }

  struct InDist {
    bool isIn = false;
    float remainDist = 0;  // to the edge of the range
    explicit operator bool() const { return isIn; }
  };
  // There is no maximum if maxDist is below 0. A missing or dead target counts as reached.
  static InDist isTargetPosInDist(const Vector3& from, const Vector3& target, float maxDist);
  static InDist isTargetInDist(const Vector3& from, const Monster* target, float maxDist);
  InDist isTargetInDist(const Vector3& from, const SkillTarget& target, float maxDist) const;
  bool canLaunchSkillToTargetInCurPos(const Skill& skill, const Monster* target) const;
  // Returns a position at that distance. Turns "dir" until the position is inside the world.
  Vector3 getTargetPosTo(Vector3 dir, int len) const;

  void addCmd(Ref<Cmd> cmd);
  bool HasCmd() const { return !cmds_.isEmpty(); }

  // --- entity

  BattleWorldEvents& events() const;
  IMonsterProxy& proxy() const;  // a no-op if the unit has no proxy
  Ref<RelativePos> hitEffectPos();
  void SetCollision(GridPos center, GridPos size);
  void clearCollider();

  EntityType entityType() const override { return EntityType::Monster; }
  uint64_t getUid() const override { return Id(); }
  uint64_t getGuildId() const override;  // both return that of the owner, if there is one
  uint64_t getPartyId() const override;
  bool IsDead() const override { return curHp_ <= 0; }
  bool isMonster() const override { return true; }
  EntitySyncRange syncRange() const override;
  const IDynamicCollider* collider() const override;
  void onRemovedFromWorld() override;
  void onBattleStart() override;
  void onBattleEnd() override;
  void onAreaPrepared() override;
  void update(float deltaTime, int64_t now) override;
  bool shouldDespawn() const override;
  void sync(ISynchronizer& s) override;

 private:
  void onRestore() override;
  void updateServerDeath(float deltaTime);
  void updateCmds(float deltaTime, int64_t now);
  void updateDots(float deltaTime);
  bool updateActions(float deltaTime);  // returns true if the unit is busy
  void regenerate(float deltaTime);
  void updateTimeScale();
  void invalidateSkillChecker();
  struct HpLossOptions {
    bool doReaction = false;
    bool noDead = false;  // leaves one HP
  };
  void decreaseHp(Monster* attacker, DamageInfo& damage, HpLossOptions options);
  void onDead(Monster* killer);
  void doSelectSkill(Skill* skill, const SkillTarget& target, int skillRunId, SelectSkillOptions options);
  void ExecuteSpecial(Monster* executer, const SpecialEffectInfo& effect);
  void startCooltime(int type, float remain, float total);
  friend class Skill;
  bool hasCooltime(int type) const;  // of the skill alone; other classes use getCooldown()

  std::unique_ptr<MonsterAbilityContext> abilities_;
  Ref<MonsterLink> link_;
  uint64_t owner_ = 0;
  uint64_t mainTarget_ = 0;
  Ref<MonsterLink> mainTargetLink_;  // null until mainTarget() has looked it up
  Text summonSkillId_;
  float spawnKeepDuration_ = -1;
  bool shouldDespawn_ = false;
  uint8_t buffCount_ = 0;  // from item sets

  float curMp_ = 100;
  bool hpChanged_ = false;
  bool didDead_ = false;
  bool isServerDead_ = false;
  float serverDeadElapsed_ = 0;
  List<Ref<Dot>> dots_ = empty;

  float moveSpd_ = 0;
  float attackSpd_ = 0;
  float globalSkillCooltime_ = 0;
  float timeScale_ = 1;
  bool stopAttack_ = false;
  bool stopSkill_ = false;

  float actionDelay_ = 0;
  float moveDelay_ = 0;
  List<Cooltime> cooltimes_ = empty;
  int comboNum_ = 0;
  int64_t comboRemainTicks_ = -1;

  ReviveAction reviveAction_{*this};
  OperateAction operateAction_{*this};
  RetreatAction retreatAction_{*this};
  WarpAction warpAction_{*this};
  SkillAction skillAction_{*this};
  MoveByPadAction moveByPadAction_{*this};
  MoveToTargetAction moveToTargetAction_{*this};
  int8_t dirIdxDesired_ = -1;
  Ptr<const VehicleData> vehicle_;
  List<Ref<Cmd>> cmds_;

  Ref<RectBoundCollider> collision_;
  std::unique_ptr<IBrain> brain_;
  Ref<IAggro> aggro_;  // null for IAggro::plain()
  float aggroScore_ = 0;
};

}  // namespace KelvoBattleLib
