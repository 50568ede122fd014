#pragma once
#include "KelvoBattleLib/Base.h"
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
  // Players against monsters and the like, which change the damage.
  ENUM(CorrectionType, None, P2M, P2P, M2M, M2P);
  static CorrectionType GetCorrectionType(const Monster* attacker, const Monster* defender);
  static float GetCorrectionDamage(const Monster* attacker, const Monster* defender);
  struct CorrectionInfo {
    CorrectionType type{};
    float val = 1;  // a factor, between players
  };

  AttributeType attrType{};
  float dmg = 0;  // before the target's defence
  ShieldType shieldType{};
  float shieldDmg = 0;  // what a shield took
  float realDmg = 0;    // what HP lose
  bool targetIsDead = false;
  bool isStrongDmg = false;
  bool isCritical = false;
  bool miss = false;
  bool isDot = false;
  bool isBlowaway = false;  // stays where it was computed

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
  float dmg = 0;       // each tick
  float interval = 0;  // seconds
  int count = 0;       // ticks left
  float elapsed = 0;   // seconds since the last tick

  Dot() = default;
  Dot(uint64_t attacker, int level, AttributeType attribute, float damage, float seconds, int ticks)
      : attackerId(attacker), attackerLv(level), attr(attribute), dmg(damage), interval(seconds), count(ticks) {}
  FIELDS(attackerId, attackerLv, attr, dmg, interval, count, elapsed)
};

// A forced move.
struct WarpInfo : Record {
  MonsterWarpType type{};
  Vector3 warpPos;
  float height = 0;
  float duration = 0;
  float speed = 0;
  float actionDelay = 0;  // seconds in which the unit can't act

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

// A state to put on the target. The skill and its operation travel as the skill's id and level and the operation's
// number; what isn't known on the other side arrives as an operation that does nothing.
struct AbnormalStateInfo : Record {
  uint64_t uid = 0;
  Ref<const SkillData> skillData;
  Ref<const SkillOperation> skillOperation;  // one of that row's
  float keepTime = 0;                        // seconds, -1 without end
  Ref<MonsterShield> shield;
  uint64_t caster = 0;
  void sync(ISynchronizer& s) override;

  // The id of the state that one run of a skill brings. Peers compute it, too: a negative run sets all upper bits.
  static uint64_t makeUid(int skillRunId, uint8_t operNum, int skillType);
  // The skill by id and level, the operation by number; states travel the same way.
  static void syncOperation(ISynchronizer& s, Ref<const SkillData>& skill, Ref<const SkillOperation>& oper);
};

// Result of one operation of a skill for one target.
struct OperationResult : Record {
  Ref<SpecialEffectInfo> specialEffect;
  Ref<DamageInfo> dmgInfo;
  Ref<Dot> dot;
  Ref<DamageInfo> selfDmg;  // to the caster
  Ref<AbnormalStateInfo> abnormalState;
  Ref<AbnormalStateInfo> abnormalState2;
  Ref<WarpInfo> warpInfo;
  IfSet<float> healAmount;
  float bloodSuckingHealAmount = 0;  // these two stay where they were computed
  float reflectDmg = 0;
  FIELDS(specialEffect, dmgInfo, dot, selfDmg, abnormalState, abnormalState2, warpInfo, healAmount)
};

}  // namespace KelvoBattleLib
