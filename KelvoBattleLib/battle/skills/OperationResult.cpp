#include "KelvoBattleLib/battle/skills/OperationResult.h"

#include "KelvoBattleLib/model/MonsterRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(DamageInfo, Dot, WarpInfo, SpecialEffectInfo, AbnormalStateInfo, OperationResult)

}  // namespace KelvoBattleLib
