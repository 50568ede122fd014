#include "KelvoBattleLib/model/MonsterRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(MonsterShield, MonsterSkillInfo)

}  // namespace KelvoBattleLib
