/*
 * Keeps the server's list of locks and answers whether a feature, quest chapter or field is open.
 * Queries lead to lockCheck(), which finds an entry by lock type and a sub info text. The list is
 * fetched whole when a battle stage starts, and single messages change it through OnMsg(). Storing
 * a lock can also hide the chat or move the player out of a locked field, for which getSafeField()
 * picks one of two camps.
 */
#include "Kelvo/core/contents/ContentsLockManager.h"

#include "Kelvo/battle/modes/FieldBattleSceneParam.h"
#include "Kelvo/battle/proxies/WorldProxy.h"
#include "Kelvo/core/contents/ContentsButton.h"
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/core/Session.h"
#include "Kelvo/net/NetMsgExtension.h"
#include "Kelvo/screens/social/chat/ChatWindow.h"
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/messages/dungeons/DungeonRoomMessages.h"
#include "KelvoBattleLib/messages/session/NoticeMessages.h"
#include "KelvoBattleLib/model/CashRecords.h"
#include "KelvoBattleLib/model/TeamInfo.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/fields/FieldData.h"
#include "KelvoBattleLib/tables/fields/FieldTable.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"

namespace Kelvo {

using LockType = ContentsLockManager::LockType;

static constexpr auto town = "camp", otherTown = "camp2";

static Text numberOf(ContentType type) { return std::to_string(int(type)); }

// Passes the lock through, so that a query can end in this call. The message key takes the lock's
// name in lower case, such as contents.locked.disable.
static LockType toast(LockType lock, bool show) {
  if (show && lock != LockType::None) Toast::ShowMsg(Toast::Key("contents.locked." + lower(toText(lock))));
  return lock;
}

// --- queries

LockType ContentsLockManager::lockCheck(ContentLockType type, const Text& subInfo) const {
  // The current field can block a type by itself. This is tested first and hides whatever the
  // server's list says.
  if (auto field = WorldProxy::getFieldData(); field && field->CheckContentLock(type)) return LockType::BattleType;
  auto lock = locks_.get(ContentsLockInfoScheme::getSearchKey(type, subInfo));
  // No entry means no lock, which is why an unlock message can simply remove the entry.
  return lock ? lock->lockType : LockType::None;
}

LockType ContentsLockManager::GetLock(ContentLockType type, bool showToast) const {
  // Sub info "0" addresses the type as a whole rather than one field or chapter.
  return toast(lockCheck(type, "0"), showToast);
}

LockType ContentsLockManager::GetLock(ContentType type, bool showToast) const {
  if (isBattleType(type)) return GetLock_Battle(type, showToast);
  // Shows no message, whatever showToast says, and treats the chapter as a main quest. Other
  // categories need GetLockWithQuest().
  if (isQuestType(type)) return GetQuestLock(ContentLockType::MainQuest, type);
  return GetLock(ContentTypeUtil::ConvertToContentLockType(type), showToast);
}

LockType ContentsLockManager::GetLock_Battle(ContentType type, bool showToast) const {
  if (!isBattleType(type)) return LockType::None;
  auto lock = lockCheck(ContentLockType::Battle, numberOf(type));
  // Without showToast the answer covers the lock list alone. With it, the conditions in the unlock
  // store are tested too, and one that isn't met gives Lock and its own message.
  if (!showToast || lock != LockType::None) return toast(lock, showToast);
  UnlockParamType lockedBy{};
  auto store = ContentsUnlockStore::Instance;
  if (!store || store->getState(type, false, lockedBy) != ContentLockState::Lock) return lock;
  ContentsButton::ShowLockedMsg(type, lockedBy);
  return LockType::Lock;
}

LockType ContentsLockManager::GetLock_Field(const Text& fieldId, bool showToast) const {
  return fieldId.isEmpty() ? LockType::None : toast(lockCheck(ContentLockType::Map, fieldId), showToast);
}

bool ContentsLockManager::isBattleType(ContentType type) {
  // Relies on the order of the enum: a new battle type must be declared between these two to be
  // covered.
  return type >= ContentType::Battle_ExpDungeon && type <= ContentType::Battle_BossDungeon_3;
}
bool ContentsLockManager::isQuestType(ContentType type) {
  return type >= ContentType::QuestChapter01 && type <= ContentType::QuestChapter30;
}

LockType ContentsLockManager::GetLockWithQuest(QuestCategory category, ContentType chapter) const {
  switch (category) {
    case QuestCategory::NpcQuest:
      return GetQuestLock(ContentLockType::NpcQuest, chapter);
    case QuestCategory::Daily:
      return GetQuestLock(ContentLockType::DailyQuest, chapter);
    default:
      return GetQuestLock(ContentLockType::MainQuest, chapter);
  }
}
LockType ContentsLockManager::GetQuestLock(ContentLockType type, ContentType chapter) const {
  // The enum value becomes the sub info. A type outside the chapter range counts as not locked.
  return isQuestType(chapter) ? lockCheck(type, numberOf(chapter)) : LockType::None;
}
LockType ContentsLockManager::GetQuestLock(ContentLockType type, int chapter) const {
  // Uses the number as it is, without a range check, so it must be the number that the lock
  // entries carry.
  return lockCheck(type, std::to_string(chapter));
}
bool ContentsLockManager::checkQuest(ContentLockType type, ContentType chapter, LockType expected) const {
  return GetQuestLock(type, chapter) == expected;
}
bool ContentsLockManager::checkQuest(ContentLockType type, int chapter, LockType expected) const {
  return GetQuestLock(type, chapter) == expected;
}
bool ContentsLockManager::isLock_MainQuest(ContentType chapter) const {
  // Must match Lock exactly. While the current field blocks main quests, lockCheck() gives
  // BattleType, so this and isDisable_MainQuest() are both false.
  return checkQuest(ContentLockType::MainQuest, chapter, LockType::Lock);
}
bool ContentsLockManager::isDisable_MainQuest(ContentType chapter) const {
  return checkQuest(ContentLockType::MainQuest, chapter, LockType::Disable);
}
bool ContentsLockManager::isLock_DailyQuest(ContentType chapter) const {
  return checkQuest(ContentLockType::DailyQuest, chapter, LockType::Lock);
}
bool ContentsLockManager::isDisable_DailyQuest(ContentType chapter) const {
  return checkQuest(ContentLockType::DailyQuest, chapter, LockType::Disable);
}
bool ContentsLockManager::isLock_NpcQuestAll() const {
  // Asks for the entry of the whole category; locks on single chapters don't count here.
  return lockCheck(ContentLockType::NpcQuest, "0") == LockType::Lock;
}
bool ContentsLockManager::isLock_NpcQuest(int chapter) const {
  return checkQuest(ContentLockType::NpcQuest, chapter, LockType::Lock);
}
bool ContentsLockManager::isDisable_NpcQuest(int chapter) const {
  return checkQuest(ContentLockType::NpcQuest, chapter, LockType::Disable);
}

bool ContentsLockManager::isAble_Quest(int questId) const {
  auto quest = Data::row<QuestTable>(questId);
  if (!quest) return false;
  bool isMain = quest->category == QuestCategory::Main;
  // Locks are checked for main and daily quests; other categories are reported as able.
  if (!isMain && quest->category != QuestCategory::Daily) return true;
  auto chapter = ContentTypeUtil::GetContentTypeByQuestChapter(quest->chapter);
  // A chapter that maps to no quest content type makes the quest unavailable.
  return isQuestType(chapter) &&
         checkQuest(isMain ? ContentLockType::MainQuest : ContentLockType::DailyQuest, chapter, LockType::None);
}

Text ContentsLockManager::getSafeField(const Text& curFieldId) const {
  // If both camps are locked, this first test wins and the answer is camp2.
  if (isLock_Field(town)) return otherTown;
  if (isLock_Field(otherTown)) return town;
  auto here = Data::row<FieldTable>(curFieldId), one = Data::row<FieldTable>(town),
       other = Data::row<FieldTable>(otherTown);
  if (!here || !one || !other) return town;
  auto ways = Data::table<FieldTable>();
  // The cheaper warp wins and a tie goes to camp: costs of 10 and 10 give camp, while 10 for camp
  // and 9 for camp2 give camp2.
  return ways->getWarpCost(*here, *other) < ways->getWarpCost(*here, *one) ? otherTown : town;
}

// --- updates from the server

void ContentsLockManager::store(const Ref<ContentsLockInfoScheme>& info) {
  // Stored before it is acted on, because getSafeField() asks about locks while it picks the field
  // to move to.
  locks_.set(info->getSearchKey(), info);
  processContentsLock(*info);
}

void ContentsLockManager::updateLockInfo(const Ref<ContentsLockInfoScheme>& info) {
  // A known entry is changed in place. A new one goes through store() and so also acts on the chat
  // and the current field.
  if (auto known = locks_.get(info->getSearchKey()))
    known->lockType = info->lockType;
  else
    store(info);
  // Computed after the entry has changed, so that it reflects the new lock. It shows a message if
  // that lock is set.
  CashSchema::CrystalUnified = GetLock(ContentLockType::DisableCrystalUnified, true) == LockType::None;
}

void ContentsLockManager::processContentsLock(const ContentsLockInfoScheme& info) {
  if (info.contentLockType == ContentLockType::Chat && info.lockType != LockType::None && ChatWindow::instance)
    ChatWindow::instance->Hide();
  if (info.contentLockType != ContentLockType::Map || info.lockType == LockType::None) return;
  auto field = MainUI::fieldData();
  // Moves the player only if the locked field is the one they are in.
  if (field && field->id == info.lockSubInfo) FieldBattleSceneParam::GoToBattle(getSafeField(field->id), false, {}, {});
}

void ContentsLockManager::reqContentsLockList() {
  NetMsgExtension::Request(make<GetContentsLockList>(), [](auto& reply) {
    // The reply comes later, when the manager may be gone, so the callback goes through Instance
    // instead of capturing this.
    if (!Instance) return;
    // The reply replaces the list, so locks that it no longer names disappear.
    Instance->locks_.clear();
    for (auto& info : reply.infolist) Instance->store(info);
  });
}

void ContentsLockManager::OnBattleStageInit(Ptr<const FieldData>) { reqContentsLockList(); }

void ContentsLockManager::OnMsg(const Ref<NetMsgResult>& message) {
  auto team = Session::getTeamInfo();
  // Without a team the message is dropped, lock changes included. The list fetched at the next
  // battle stage makes up for those.
  if (!team) return;
  if (auto lock = message.as<ContentsLock>())
    updateLockInfo(lock->lockInfo);
  else if (auto unlock = message.as<ContentsUnLock>())
    locks_.remove(unlock->lockInfo->getSearchKey());
  else if (auto used = message.as<TicketUsedNotify>())
    team->SetTicket(used->ticket);
}

}  // namespace Kelvo
