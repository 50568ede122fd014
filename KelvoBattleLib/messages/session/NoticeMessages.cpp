#include "KelvoBattleLib/messages/session/NoticeMessages.h"

#include "KelvoBattleLib/model/progress/EventRecords.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/protocol/TypeCodes.h"

namespace KelvoBattleLib {

RECORDS(BattleStatusTime::Info)
MESSAGES(noticeMessages, GetNoticeList, GetNoticeList::Result, Notice_DirectMsg, Notice_DeleteMsg, GetContentsLockList,
         GetContentsLockList::Result, ContentsLock, ContentsUnLock, GetStoreLockList, GetStoreLockList::Result,
         GetStoreLockList::Result_StoreLock, StoreLockInfo, GetSpecialInfoList, GetSpecialInfoList::Result,
         SpecialInfoList, GlobalDropEventList, BattleStatusTime, BattleStatusTime::Result, BattleStatusTimeNotify,
         PeriodExpireInfoNotify, ApplyOneStoreEvent, ApplyOneStoreEvent::Result)

}  // namespace KelvoBattleLib
