/*
 * Expands RECORDS for the three snapshot types that the header declares.
 */
#include "KelvoBattleLib/battle/BattleSnapshot.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(EntitySnapshot, CmdSnapshot, BattleSnapshot)

}  // namespace KelvoBattleLib
