/*
 * Lists the server's record types for RECORDS and builds the keys that identify content locks.
 */
#include "KelvoBattleLib/model/server/ServerRecords.h"

#include "TovakCoreLib/base/Format.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace KelvoBattleLib {

RECORDS(UserSchema, ServerConfigSchema, UserPointsSchema, ContentsLockInfoScheme, StoreLockInfoScheme, NoticeInfoScheme)

std::string ContentsLockInfoScheme::getSearchKey(ContentLockType lockType, std::string_view subInfo) {
  // Both parts enter the key, so locks on different parts of one feature can coexist.
  return format("{0}_{1}", lockType, subInfo);
}

}  // namespace KelvoBattleLib
