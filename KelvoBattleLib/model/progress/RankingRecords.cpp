#include "KelvoBattleLib/model/progress/RankingRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(ArenaTeamSchema, ArenaHistorySchema, ArenaOpponentInfo, ShowDownSingleTeamSchema, RankSchema, InfTowerSchema,
        WorldBossPersonalSchema)

}  // namespace KelvoBattleLib
