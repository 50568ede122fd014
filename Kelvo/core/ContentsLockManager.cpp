/*
 * Reports no locks and keeps no state: the queries return a default value without reading their
 * arguments, and server messages and lock lists are ignored. The toast flag has no effect either.
 */
#include "Kelvo/core/ContentsLockManager.h"

#include "KelvoBattleLib/messages/Message.h"

namespace Kelvo {

ContentsLockManager::LockType ContentsLockManager::lockCheck(ContentLockType, const Text&) { return {}; }
ContentsLockManager::LockType ContentsLockManager::GetLock(ContentLockType, bool) { return {}; }
ContentsLockManager::LockType ContentsLockManager::GetLock(ContentType, bool) { return {}; }
bool ContentsLockManager::isLock(ContentLockType, bool) { return {}; }
ContentsLockManager::LockType ContentsLockManager::GetLock_Battle(ContentType, bool) { return {}; }
bool ContentsLockManager::isLock_Battle(ContentType, bool) { return {}; }
ContentsLockManager::LockType ContentsLockManager::GetLock_Field(const Text&, bool) { return {}; }
bool ContentsLockManager::isLock_Field(const Text&, bool) { return {}; }
// The sense is opposite to that of the isLock methods: true means that the quest is allowed.
bool ContentsLockManager::isAble_Quest(int) { return true; }
bool ContentsLockManager::isBattleType(ContentType) { return {}; }
bool ContentsLockManager::isQuestType(ContentType) { return {}; }
// The result is empty and not the field that was passed in, so a caller can't use it as a field id
// unchecked.
Text ContentsLockManager::getSafeField(const Text&) { return {}; }
void ContentsLockManager::updateLockInfo(Ref<ContentsLockInfoScheme>) {}
void ContentsLockManager::reqContentsLockList() {}
// co_return makes this a coroutine, which ends without waiting for anything.
Routine ContentsLockManager::Init() { co_return; }
void ContentsLockManager::OnBattleStageInit(Ptr<const FieldData>) {}
void ContentsLockManager::OnMsg(const Ref<NetMsgResult>&) {}

}  // namespace Kelvo
