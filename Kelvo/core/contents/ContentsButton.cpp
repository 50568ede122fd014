/*
 * Guards a feature behind a button: it shows the lock, answers a refused click with the reason,
 * and plays an effect when the feature first opens. check() asks the lock manager and then the
 * unlock store, keeps the answer in lockState_ and sets the look. A click doesn't rely on that
 * state but runs the static Check() anew before it calls the action.
 */
#include "Kelvo/core/contents/ContentsButton.h"

#include "engine/ui/Image.h"
#include "Kelvo/core/contents/ContentsLockManager.h"
#include "Kelvo/effects/EffectAutoDestroy.h"
#include "Kelvo/quests/QuestDescTool.h"
#include "Kelvo/ui/GUIHelper.h"
#include "Kelvo/ui/SceneHelper.h"
#include "Kelvo/ui/windows/CustomRaycaster.h"
#include "Kelvo/ui/windows/Toast.h"
#include "KelvoBattleLib/tables/Data.h"
#include "KelvoBattleLib/tables/quests/QuestTable.h"
#include "TovakCoreLib/base/ISynchronizer.h"

namespace Kelvo {

RECORDS(ContentsButton)

using LockType = ContentsLockManager::LockType;

bool ContentsButton::Check(ContentType type, bool checkTicket, bool showToast) {
  auto store = ContentsUnlockStore::Instance;
  UnlockParamType lockedBy{};
  // Every state but Lock passes, so a feature in FirstTimeUnlock can be used already. Returning
  // here also avoids a second message from the lock manager.
  if (store && store->getState(type, checkTicket, lockedBy) == ContentLockState::Lock) {
    if (showToast) ShowLockedMsg(type, lockedBy);
    return false;
  }
  auto locks = ContentsLockManager::Instance;
  return !locks || locks->GetLock(type, showToast) == LockType::None;
}

void ContentsButton::ShowLockedMsg(ContentType type, UnlockParamType lockedBy) {
  // Looked up on demand, since several reasons need no value. Without a store it is 0.
  auto value = [&] {
    auto store = ContentsUnlockStore::Instance;
    return store ? store->getUnlockValue(type, lockedBy) : 0;
  };
  auto showReason = [](Text key, FormatArgs args = {}) {
    Toast::ShowMsg(Toast::KeyWithParam(std::move(key), std::move(args)));
  };
  switch (lockedBy) {
    case UnlockParamType::None:
      return;
    case UnlockParamType::Level:
      return showReason("contents.locked.bylevel", {value()});
    case UnlockParamType::Maintenance:
      return showReason("contents.locked.byserver");
    case UnlockParamType::UnderDevelop:
      return showReason("contents.locked.develop");
    case UnlockParamType::HasGuild:
      return showReason("contents.locked.noguild");
    case UnlockParamType::HasRaid:
      return showReason("contents.locked.noraid");
    case UnlockParamType::QuestChapter:
      return showReason("contents.locked.chapter", {value()});
    case UnlockParamType::AdultOnly:
      return showReason("contents.locked.adultonly");
    case UnlockParamType::Quest:
      // If the quest isn't found, control leaves the switch and the general message below is
      // shown.
      if (auto quest = Data::row<QuestTable>(value()))
        return showReason("contents.locked.quest", {quest->chapter, QuestDescTool::BuildTitle(quest->id)});
  }
  showReason("contents.locked");
}

void ContentsButton::Init() {
  GUIHelper::AddButtonHandler(Live<Node>(node()), *this, &ContentsButton::OnButtonClick);
  // The images over the button must not block touches.
  auto letThrough = [](Live<Image> image) {
    if (image) image->hitTarget = false;
  };
  letThrough(mainImg);
  if (block) letThrough(block->get<Image>());
  if (blocklockicon)
    for (auto& image : blocklockicon->getBelow<Image>(true)) letThrough(image);
}

void ContentsButton::SetClickAction(Callback<> action) {
  // An empty action leaves the one set before in place.
  if (action) actionButtonSuccess_ = std::move(action);
}

void ContentsButton::OnButtonClick() {
  if (Check(contentType, checkTicket, true) && actionButtonSuccess_) actionButtonSuccess_();
}

void ContentsButton::onEnable() {
  // check() may have found the unlock while the button was inactive, when showUnlock() starts
  // nothing. The check() below can ask for the effect a second time, which showUnlock() ignores
  // while the routine runs.
  if (lockState_ == ContentLockState::FirstTimeUnlock) showUnlock();
  check();
}

void ContentsButton::check() {
  auto locks = ContentsLockManager::Instance;
  auto store = ContentsUnlockStore::Instance;
  if (contentType == ContentType::None || !locks) return doBlock(true);
  auto lock = ContentsLockManager::isQuestType(contentType) ? locks->GetLockWithQuest(questCategory, contentType)
                                                            : locks->GetLock(contentType, false);
  // Disable hides the button altogether, while other locks leave it visible but blocked.
  node().setActive(lock != LockType::Disable);
  if (lock == LockType::Disable) return;
  // The store is asked only if the lock manager reports None. Without a store the button stays
  // locked.
  lockState_ =
      lock == LockType::None && store ? store->getState(contentType, checkTicket, lockedBy_) : ContentLockState::Lock;
  // Leaves the look as it is for now; doUnlockShow() clears the block after the effect.
  if (lockState_ == ContentLockState::FirstTimeUnlock) return showUnlock();
  doBlock(lockState_ == ContentLockState::Lock);
}

void ContentsButton::doBlock(bool locked) {
  SceneHelper::setActive(block, locked);
  SceneHelper::setActive(blocklockicon, locked);
  GUIHelper::setGrayScale(mainImg, locked);
}

void ContentsButton::showUnlock() {
  if (isActiveAndEnabled() && (!unlocking_ || unlocking_->done())) unlocking_ = start(doUnlockShow());
}

Routine ContentsButton::doUnlockShow() {
  // The destructor releases the UI lock even if the routine is destroyed while it still waits for
  // the effect.
  struct Locked {
    Ref<LockUI::LockState> lock = LockUI::Lock(5);
    ~Locked() { lock->Dispose(); }
  } locked;
  if (openEffect) {
    openEffect->setActive(true);
    auto effect = EffectAutoDestroy::Init(*openEffect, {.battleResrcPool = false});
    co_await until([effect] { return !effect->isAlive(); });
    // Emptied so that a later run skips the effect.
    openEffect = nullptr;
  }
  // Comes after the wait, so an effect that is cut short isn't recorded as shown.
  if (auto store = ContentsUnlockStore::Instance) store->setShown(contentType);
  lockState_ = ContentLockState::Unlock;
  doBlock(false);
}

}  // namespace Kelvo
