/*
 * Lists six server record types for RECORDS and has no logic itself.
 */
#include "KelvoBattleLib/model/ServerRecords.h"

#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(UserSchema, ServerConfigSchema, UserPointsSchema, ContentsLockInfoScheme, StoreLockInfoScheme, NoticeInfoScheme)

}  // namespace KelvoBattleLib
