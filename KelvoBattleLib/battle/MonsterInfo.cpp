/*
 * Expands RECORDS for MonsterInfo where the item, monster, pet and ability records are included.
 */
#include "KelvoBattleLib/battle/MonsterInfo.h"

#include "KelvoBattleLib/model/ItemRecords.h"
#include "KelvoBattleLib/model/MonsterRecords.h"
#include "KelvoBattleLib/model/PetRecords.h"
#include "KelvoBattleLib/tables/AbilityRecords.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(MonsterInfo)

}  // namespace KelvoBattleLib
