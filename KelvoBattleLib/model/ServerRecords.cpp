#include "KelvoBattleLib/model/ServerRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(UserPointsSchema, ContentsLockInfoScheme, StoreLockInfoScheme, NoticeInfoScheme)

}  // namespace KelvoBattleLib
