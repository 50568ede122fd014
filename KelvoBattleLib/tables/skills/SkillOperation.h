#pragma once
#include "KelvoBattleLib/tables/skills/EffectRecords.h"
#include "KelvoBattleLib/tables/skills/SkillTypes.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"

// The operations that a skill executes at certain times, and how it fires projectiles.
namespace KelvoBattleLib {

struct ProjectileData;

// Holds a record that is part of another one, and is constant if the outer record is.
template <class T>
class Part {
 public:
  Part() = default;
  Part(std::nullptr_t) {}
  template <class U>
    requires std::is_convertible_v<Ref<U>, Ref<T>>
  Part(Ref<U> record) : record_(std::move(record)) {}

  T* get() { return record_.get(); }
  const T* get() const { return record_.get(); }
  T* operator->() { return &*record_; }
  const T* operator->() const { return &*record_; }
  T& operator*() { return *record_; }
  const T& operator*() const { return *record_; }
  explicit operator bool() const { return bool(record_); }
  operator Ref<const T>() const { return record_; }
  operator Ptr<const T>() const { return record_.get(); }
  void reset() { record_.reset(); }

  template <class S>
  friend void syncMember(S& s, Part& part) {
    s.sync(part.record_);
  }

 private:
  Ref<T> record_;
};

struct SkillDamageOpData : Record {
  AttributeType attrType = AttributeType::NoDamage;
  float dmgRate = 0;
  float bloodsuckingRate = 0;  // fraction of the damage that heals the attacker
  bool blowaway = false;
  bool isNull() const { return attrType == AttributeType::NoDamage; }
  FIELDS(attrType, dmgRate, bloodsuckingRate, blowaway)
};

struct SkillDotOpData : Record {
  AttributeType attrType = AttributeType::NoDamage;
  float dmgRate = 0;
  float duration = 0;
  int count = 0;
  bool isNull() const { return attrType == AttributeType::NoDamage; }
  FIELDS(attrType, dmgRate, duration, count)
};

// A state with a shield and changes of abilities. The state None only has the shield and the changes.
struct SkillAbnormalStateOpData : Record {
  MonsterStateType abnormalStateType2{};
  float successChance = 0;
  MonsterStateEventType eventType{};
  int eventCount = 0;
  float keepTime = 0;
  ShieldType shieldType{};
  Ref<const Amount> shieldAmount;
  bool isGood = false;
  MonsterStateType onBeAttackedStateType{};  // state that attackers of the unit get
  float onBeAttackedStateDuration = 0;
  BuffUnits units;
  FIELDS(abnormalStateType2, successChance, named("keepType", eventType), eventCount, keepTime, shieldType,
         shieldAmount, isGood, onBeAttackedStateType, onBeAttackedStateDuration, units)
  COLUMNS(orElse(abnormalStateType2, MonsterStateType::NoState), isGood, successChance, eventType, keepTime, shieldType,
          shieldAmount, onBeAttackedStateType, onBeAttackedStateDuration, upTo<2>(units))

  bool isNull() const { return abnormalStateType2 == MonsterStateType::NoState; }
  bool isEmptyEffect() const;  // whether it has no effect on the target
};

struct SkillHealOpData : Record {
  Ref<const Amount> amount = make<Amount>();
  bool isNull() const { return !(amount->val > 0); }
  FIELDS(amount)
};

struct SkillWarpOpData : Record {
  MonsterWarpType warpType{};
  MonsterWarpTargetType targetType = MonsterWarpTargetType::Target;
  float dist = 0;
  float height = 0;
  float duration = 0;
  float speed = 0;
  float actionPenaltyDelay = 0;
  bool isNull() const { return warpType == MonsterWarpType::None; }
  FIELDS(warpType, targetType, dist, height, duration, speed, actionPenaltyDelay)
};

struct SkillSummonOpData : Record {
  Text raceType;  // one or more races, separated by ',' or ';'
  Ref<const Amount> level = Amount::Rate(0);
  float keepTime = 0;
  float spawnDelay = 0;
  int amount = 0;  // number of units of each race
  bool pause = false;
  bool summonToMulti = false;
  Ref<const Amount> attackBuf = Amount::Rate(0);
  bool isNull() const { return raceType.isEmpty(); }
  FIELDS(raceType, level, keepTime, spawnDelay, amount, pause, summonToMulti, attackBuf)

  int getSummonLevel(int summonerLv) const;
};

struct SkillSpecialOpData : Record {
  SpecialEffectType type{};
  List<float> args;
  bool isNull() const { return type == SpecialEffectType::None; }
  FIELDS(type, args)
};

struct SkillOperation : Record {
  Part<EffectPath> effPath;
  MonsterSkillApplyType applyTypeOverride = MonsterSkillApplyType::All;  // which of the skill's targets are affected
  List<float> timings = empty;                                           // in seconds from the start of the skill
  Part<CameraShake> cameraShake, cameraShakeOnHit;
  Part<SkillDamageOpData> damageOp;
  Part<SkillDotOpData> dotOp;
  Part<SkillAbnormalStateOpData> abnormalStateOp;
  Part<SkillHealOpData> healOp;
  Part<SkillDamageOpData> selfDamageOp;
  Part<SkillWarpOpData> warpOp;
  Part<SkillSummonOpData> summonOp;
  Part<SkillSpecialOpData> specialOp;
  BuffUnits operBuffUnits;  // buffs for the user while the operation is executed
  FIELDS(effPath, applyTypeOverride, timings, cameraShake, cameraShakeOnHit, damageOp, dotOp, abnormalStateOp, healOp,
         selfDamageOp, warpOp, summonOp, specialOp, operBuffUnits)
  COLUMNS(applyTypeOverride, timings, cameraShake, cameraShakeOnHit, damageOp, dotOp, abnormalStateOp, healOp,
          selfDamageOp, warpOp, summonOp, specialOp, upTo<2>(operBuffUnits))

  bool isNull() const;
  // An operation without any effect, for states whose skill is unknown.
  static const SkillOperation& NullOper();
};

struct SkillProjectileFireData : Record {
  Text projectileName;
  List<float> timings = empty;
  List<float> angles;          // one projectile for each angle, relative to the direction to the target
  bool createAtStart = false;  // creates all projectiles at the start of the skill, and fires them at their timings
  bool fireToMulti = false;    // fires one projectile at each target in the skill's area
  bool hitToMulti = false;
  List<Text> firePos;  // where projectiles start: bones of the shooter, or "top", "center" or "bottom"
  std::optional<Vec3> fireOffset, attachRot;
  Part<ProjectileData> projectileData;  // copy of the row in ProjectileTable
  FIELDS(projectileName, timings, angles, createAtStart, fireToMulti, hitToMulti, firePos, fireOffset, attachRot)
  COLUMNS(projectileName, timings, angles, createAtStart, fireToMulti, hitToMulti, firePos, fireOffset, attachRot)

  bool isNull() const { return projectileName.isEmpty(); }
  bool needSync() const;  // whether the server alone decides which targets are hit
};

}  // namespace KelvoBattleLib
