/*
 * Decides by a shield's type whether it absorbs damage of an attribute.
 */
#include "KelvoBattleLib/model/MonsterRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(MonsterShield, MonsterSkillInfo)

bool MonsterShield::isDamagedBy(AttributeType attrType) const {
  switch (shieldType) {
    case ShieldType::All:
      return true;
    case ShieldType::Physical:
      return attrType == AttributeType::Physical;
    case ShieldType::Magic:
      return isMagic(attrType);
    default:
      // A value outside the known types, such as ShieldType(9), absorbs nothing.
      return false;
  }
}

}  // namespace KelvoBattleLib
