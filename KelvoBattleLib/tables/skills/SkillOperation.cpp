/*
 * Implements the parts of the operation records that take more than a simple comparison: whether
 * an operation or state does anything, how summoned races are written to a table, and at which
 * level they appear.
 */
#include "KelvoBattleLib/tables/skills/SkillOperation.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/skills/ProjectileTable.h"

namespace KelvoBattleLib {

RECORDS(SkillDamageOpData, SkillDotOpData, SkillAbnormalStateOpData, SkillHealOpData, SkillWarpOpData,
        SkillSpecialOpData, SkillOperation, SkillProjectileFireData)

bool SkillAbnormalStateOpData::isEmptyEffect() const {
  // A negative shield counts as none, but a negative buff is an effect.
  return abnormalStateType2 == MonsterStateType::None && !(shieldAmount && shieldAmount->val > 0) &&
         onBeAttackedStateType == MonsterStateType::None &&
         !units.any([](auto& unit) { return unit->amount->val != 0; });
}

void SkillSummonOpData::sync(ISynchronizer& s) {
  if (s.reading() || s.lists() != ISynchronizer::Lists::Columns) return fieldList(s);
  auto races = raceType.str();
  std::ranges::replace(races, ',', ';');  // avoids quotes around the cell
  // A changed copy is written, so that this record keeps its commas.
  auto line = *this;
  line.raceType = races;
  line.fieldList(s);
}

int SkillSummonOpData::getSummonLevel(int summonerLv) const {
  // 50% of level 7 is 3.5 and gives 3; a result below 1 is raised to 1.
  return std::max(toInt(level->calc(float(summonerLv))), 1);
}

bool SkillOperation::isNull() const {
  return timings.isEmpty() && !cameraShake && !cameraShakeOnHit && !damageOp && !dotOp && !abnormalStateOp && !healOp &&
         !selfDamageOp && !warpOp && !summonOp && !specialOp;
}

const SkillOperation& SkillOperation::NullOper() {
  static const auto none = [] {
    auto oper = make<SkillOperation>();
    // Gives callers a state that they can read without checking for null.
    oper->abnormalStateOp = make<SkillAbnormalStateOpData>();
    return oper;
  }();
  return *none;
}

bool SkillProjectileFireData::needSync() const { return fireToMulti || (projectileData && projectileData->needSync()); }

}  // namespace KelvoBattleLib
