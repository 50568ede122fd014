#include "KelvoBattleLib/battle/skills/OperationResult.h"

#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/skills/SkillTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(DamageInfo, Dot, WarpInfo, SpecialEffectInfo, OperationResult)

void AbnormalStateInfo::sync(ISynchronizer& s) {
  Text skillId = "";
  uint8_t opernum = 0, skillLevel = 0;
  if (!s.reading() && skillData) {
    skillId = skillData->GetId();
    opernum = skillData->getOperNum(*skillOperation);
    skillLevel = skillData->getSkillLevel();
  }
  s.all("uid, keepTime, shield, caster, skillId, opernum, skillLevel", uid, keepTime, shield, caster, skillId, opernum,
        skillLevel);
  if (!s.reading()) return;
  auto skills = Data::table<SkillTable>();
  skillData = skills ? skills->GetSkillByLevel(skillId, skillLevel) : nullptr;
  skillOperation = skillData ? skillData->getOper(opernum) : nullptr;
  if (!skillOperation) skillOperation = SkillOperation::NullOper();
}

DamageInfo::CorrectionType DamageInfo::GetCorrectionType(const Monster*, const Monster*) { throw Error("not built"); }
float DamageInfo::GetCorrectionDamage(const Monster*, const Monster*) { throw Error("not built"); }

}  // namespace KelvoBattleLib
