#pragma once
#include "KelvoBattleLib/Base.h"
#include "KelvoBattleLib/battle/skills/SkillRow.h"
#include "KelvoBattleLib/tables/skills/SkillTypes.h"
#include "KelvoBattleLib/tables/skills/StateTypes.h"
#include "KelvoBattleLib/tables/units/AbilityTypes.h"
#include "TovakCoreLib/math/Vector3.h"

namespace KelvoBattleLib {

class Monster;
struct MonsterShield;
struct SkillData;
struct SkillOperation;
struct SkillWarpOpData;

struct DamageInfo : Record {
  // Whether attacker and defender are players or monsters, which changes the damage.
  ENUM(CorrectionType, None, P2M, P2P, M2M, M2P);
  static CorrectionType GetCorrectionType(const Monster* attacker, const Monster* defender);
  static float GetCorrectionDamage(const Monster* attacker, const Monster* defender);
  struct CorrectionInfo {
    CorrectionType type{};
    float val = 1;  // damage factor, used between players
  };

  AttributeType attrType{};
  float dmg = 0;  // before the target's defence
  ShieldType shieldType{};
  float shieldDmg = 0;  // absorbed by a shield
  float realDmg = 0;    // HP lost
  bool targetIsDead = false;
  bool isStrongDmg = false;
  bool isCritical = false;
  bool miss = false;
  bool isDot = false;
  bool isBlowaway = false;  // not serialized

  DamageInfo() = default;
  DamageInfo(AttributeType attr, float damage, bool dot, bool blowaway)
      : attrType(attr), dmg(damage), realDmg(damage), isDot(dot), isBlowaway(blowaway) {}
  FIELDS(attrType, dmg, shieldType, shieldDmg, realDmg, targetIsDead, isStrongDmg, isCritical, miss, isDot)
};

// Damage over time on one unit.
struct Dot : Record {
  uint64_t attackerId = 0;
  int attackerLv = 0;
  AttributeType attr{};
  float dmg = 0;       // per tick
  float interval = 0;  // seconds
  int count = 0;       // ticks left
  float elapsed = 0;   // seconds since the last tick

  Dot() = default;
  Dot(uint64_t attacker, int level, AttributeType attribute, float damage, float seconds, int ticks)
      : attackerId(attacker), attackerLv(level), attr(attribute), dmg(damage), interval(seconds), count(ticks) {}
  FIELDS(attackerId, attackerLv, attr, dmg, interval, count, elapsed)
};

// Forced movement of a unit.
struct WarpInfo : Record {
  MonsterWarpType type{};
  Vector3 warpPos;
  float height = 0;
  float duration = 0;
  float speed = 0;
  float actionDelay = 0;  // seconds during which the unit can't act

  WarpInfo() = default;
  WarpInfo(const SkillWarpOpData& oper, const Vector3& pos, float height, float duration, float speed);
  FIELDS(type, warpPos, height, duration, speed, actionDelay)
};

struct SpecialEffectInfo : Record {
  SpecialEffectType type{};
  float arg0 = 0;
  float arg1 = 0;

  SpecialEffectInfo() = default;
  SpecialEffectInfo(SpecialEffectType effect, float first, float second) : type(effect), arg0(first), arg1(second) {}
  FIELDS(type, arg0, arg1)
};

// State to add to the target. The skill is serialized as its ID and level, the operation as its number. If the receiver
// doesn't have them, it gets an operation that does nothing.
struct AbnormalStateInfo : Record {
  uint64_t uid = 0;
  SkillRow skillData;
  Ptr<const SkillOperation> skillOperation;  // belongs to skillData
  float keepTime = 0;                        // seconds; -1 for no limit
  Ref<MonsterShield> shield;
  uint64_t caster = 0;
  void sync(ISynchronizer& s) override;

  // Returns the ID of the state that one run of a skill adds. Client and server both compute it: a negative run ID sets
  // all upper bits.
  static uint64_t makeUid(int skillRunId, uint8_t operNum, int skillType);
  // Serializes the skill as its ID and level, and the operation as its number.
  static void syncOperation(ISynchronizer& s, SkillRow& skill, Ptr<const SkillOperation>& oper);
};

// Result of one operation of a skill for one target.
struct OperationResult : Record {
  Ref<SpecialEffectInfo> specialEffect;
  Ref<DamageInfo> dmgInfo;
  Ref<Dot> dot;
  Ref<DamageInfo> selfDmg;  // damage to the caster
  Ref<AbnormalStateInfo> abnormalState;
  Ref<AbnormalStateInfo> abnormalState2;
  Ref<WarpInfo> warpInfo;
  OmitIfZero<float> healAmount;
  float bloodSuckingHealAmount = 0;  // not serialized, like reflectDmg
  float reflectDmg = 0;
  FIELDS(specialEffect, dmgInfo, dot, selfDmg, abnormalState, abnormalState2, warpInfo, healAmount)
};

}  // namespace KelvoBattleLib
