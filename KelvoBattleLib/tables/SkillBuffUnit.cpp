#include "KelvoBattleLib/tables/SkillBuffUnit.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(Amount, SkillBuffUnit)

}  // namespace KelvoBattleLib
