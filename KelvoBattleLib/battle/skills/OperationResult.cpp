/*
 * Serializes the results of skill operations and works out the factors for damage between players.
 * States travel without their skill data: the writer sends a short reference, and the reader finds
 * the row and operation in its own skill table. The damage functions sort a pair of units into
 * players and monsters, then look up a rate by their races.
 */
#include "KelvoBattleLib/battle/skills/OperationResult.h"

#include "KelvoBattleLib/battle/units/Monster.h"
#include "KelvoBattleLib/battle/units/MonsterAbilityContext.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "KelvoBattleLib/tables/units/LevelDifferenceTables.h"
#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"
#include "TovakCoreLib/log/Logger.h"

namespace KelvoBattleLib {

RECORDS(DamageInfo, Dot, WarpInfo, SpecialEffectInfo, OperationResult)

WarpInfo::WarpInfo(const SkillWarpOpData& oper, const Vector3& pos, float h, float seconds, float spd)
    : type(oper.warpType),
      warpPos(pos),
      height(h),
      duration(seconds),
      speed(spd),
      actionDelay(oper.actionPenaltyDelay) {}

// --- states

uint64_t AbnormalStateInfo::makeUid(int skillRunId, uint8_t operNum, int skillType) {
  // Puts the run ID in the low 32 bits, the operation above it and the skill type from bit 48. Run
  // 7, operation 1 and type 3 give 0x0003000100000007. With a negative run ID, operation and type
  // make no difference.
  return uint64_t(int64_t(skillRunId)) | uint64_t(operNum) << 32 | uint64_t(skillType) << 48;
}

void AbnormalStateInfo::sync(ISynchronizer& s) {
  s.all("uid, keepTime, shield, caster", uid, keepTime, shield, caster);
  syncOperation(s, skillData, skillOperation);
}

void AbnormalStateInfo::syncOperation(ISynchronizer& s, SkillRow& skill, Ptr<const SkillOperation>& oper) {
  Text skillId = "";
  uint8_t opernum = 0, skillLevel = 0;
  // A skill that is set needs an operation of its own here, as it is dereferenced. Without a
  // skill, the defaults are sent.
  if (!s.reading() && skill) {
    skillId = skill->GetId();
    opernum = skill->getOperNum(*oper);
    skillLevel = skill->getSkillLevel();
  }
  s.all("skillId, opernum, skillLevel", skillId, opernum, skillLevel);
  if (!s.reading()) return;
  auto skills = Data::table<SkillTable>();
  skill = skills ? skills->GetSkillByLevel(skillId, skillLevel) : nullptr;
  oper = skill ? skill->getOper(opernum).get() : nullptr;
  // Callers can use the operation without a null check, but the skill itself may be null.
  if (!oper) oper = &SkillOperation::NullOper();
}

// --- damage between players and monsters

DamageInfo::CorrectionType DamageInfo::GetCorrectionType(const Monster* attacker, const Monster* defender) {
  using enum CorrectionType;
  // A missing unit counts as a player, so damage without an attacker to a monster is P2M.
  auto isPlayer = [](const Monster* unit) { return !unit || unit->isPlayer(); };
  if (isPlayer(attacker)) return isPlayer(defender) ? P2P : P2M;
  return isPlayer(defender) ? M2P : M2M;
}

// Returns 1, which changes nothing, unless two players of known race meet. A rate of 1.2 and a
// bonus of 0.1 give 1.1 * 1.2 = 1.32.
float DamageInfo::GetCorrectionDamage(const Monster* attacker, const Monster* defender) {
  if (!attacker || !defender || !attacker->isPlayer() || !defender->isPlayer()) return 1;
  auto attackerRace = attacker->getInfo().raceType, defenderRace = defender->getInfo().raceType;
  if (attackerRace.isAbsent() || defenderRace.isAbsent()) return 1;
  // The table has a direction: the row belongs to the attacker's race, the entry in it to the
  // defender's.
  auto row = Data::row<DamageClassAdTable>(attackerRace.rtype());
  auto rate = row ? row->GetClassInfo(defenderRace) : nullptr;
  if (!rate) {
    Logger::error(format("defenderInfo is null, attacker:{0}, defender:{1}", attackerRace, defenderRace));
    return 1;
  }
  return (1 + attacker->abilities().getAbility(MonsterAbilityType::PvPDmgRateUp)) * rate->dmgRate;
}

}  // namespace KelvoBattleLib
