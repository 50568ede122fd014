/*
 * Keeps a dictionary of store ids and lock types up to date from server messages, and filters
 * lists of goods with it. The start of a battle stage requests the full list, whose reply can come
 * in several pages; single changes arrive as separate messages and also redraw the windows.
 */
#include "Kelvo/screens/store/StoreLockManager.h"

#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/ui/windows/WindowManager.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/server/ServerRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/content/StoreTable.h"

namespace Kelvo {

void StoreLockManager::OnBattleStageInit(Ptr<const FieldData>) { NetMsgExtension::Request(make<GetStoreLockList>()); }

List<Ptr<const StoreData>> StoreLockManager::checkLocked(const List<Ptr<const StoreData>>& entries) const {
  // Disabled goods pass this filter, since only the locked type is dropped.
  List<Ptr<const StoreData>> open = empty;
  for (auto& entry : entries)
    if (!isLock(entry->id)) open.add(entry);
  return open;
}

void StoreLockManager::OnMsg(const Ref<NetMsgResult>& message) {
  if (!Session::getTeamInfo()) return;
  if (auto news = message.as<StoreLockInfo>()) {
    auto& lock = *news->storeLockInfo;
    if (lock.lockType == 0 && locks_.has(lock.storeId))
      locks_.remove(lock.storeId);
    else
      locks_.set(lock.storeId, lock.lockType);  // also stores an unlock, since an older list may still arrive
    WindowManager::Invalidate();
  } else if (auto page = message.as<GetStoreLockList::Result_StoreLock>()) {
    // Clearing on later pages would lose the entries of the pages before.
    if (page->isStart()) locks_.clear();
    for (auto& lock : page->infolist)
      if (!locks_.has(lock->storeId)) locks_.add(lock->storeId, lock->lockType);  // keeps newer locks
  }
}

}  // namespace Kelvo
