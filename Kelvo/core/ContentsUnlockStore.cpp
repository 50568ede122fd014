/*
 * Holds no unlock progress, so its queries return default values and setShown doesn't change what
 * isAlreadyShown answers.
 */
#include "Kelvo/core/ContentsUnlockStore.h"

#include "KelvoBattleLib/model/TeamInfo.h"

namespace Kelvo {

// lockedBy is left as it was, so the caller has to initialize it before reading it.
ContentLockState ContentsUnlockStore::getState(ContentType, bool, UnlockParamType&) { return {}; }
List<ContentType> ContentsUnlockStore::getFirstUnlocks() { return {}; }
void ContentsUnlockStore::setShown(ContentType) {}
bool ContentsUnlockStore::isAlreadyShown(ContentType) const { return {}; }
// The pointer is null, so callers must check it.
Ptr<const ContentsUnlockData> ContentsUnlockStore::getUnlockData(ContentType) const { return {}; }
int ContentsUnlockStore::getUnlockValue(ContentType, UnlockParamType) const { return {}; }
Routine ContentsUnlockStore::Init() { co_return; }
void ContentsUnlockStore::OnLogIn(const Ref<TeamInfo>&) {}
void ContentsUnlockStore::OnLogOut() {}

}  // namespace Kelvo
