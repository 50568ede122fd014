/*
 * Expands RECORDS for NavPath with ISynchronizer included.
 */
#include "KelvoBattleLib/battle/NavPath.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(NavPath)

}  // namespace KelvoBattleLib
