/*
 * Compiles the field lists of the ability records declared in the header.
 */
#include "KelvoBattleLib/tables/AbilityRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(Amount, SkillBuffUnit, BaseAbilityValues, BonusAbility)

}  // namespace KelvoBattleLib
