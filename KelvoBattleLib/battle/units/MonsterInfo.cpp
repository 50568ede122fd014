#include "KelvoBattleLib/battle/units/MonsterInfo.h"

#include "KelvoBattleLib/model/items/ItemRecords.h"
#include "KelvoBattleLib/model/items/PetRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/tables/units/AbilityRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(MonsterInfo)

}  // namespace KelvoBattleLib
