#include "KelvoBattleLib/tables/MonsterStateTable.h"

namespace KelvoBattleLib {

RECORDS(MonsterStateData)

}  // namespace KelvoBattleLib
