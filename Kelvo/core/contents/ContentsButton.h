#pragma once
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/quests/QuestCategory.h"

namespace Kelvo {

// A button that opens a feature, and shows whether that feature is still locked.
class ContentsButton : public WidgetBase {
 public:
  static constexpr bool needsArt = true;
  // For buttons of a quest chapter: the category whose lock applies.
  QuestCategory questCategory = QuestCategory::NotUse;
  ContentType contentType{};
  Live<Image> mainImg;
  Live<Node> block, blocklockicon;  // shown while the feature is locked
  Live<Node> openEffect;            // plays once, when the player first sees the unlocked feature
  bool checkTicket = false;         // also shows the feature as locked when the player has no tickets left
  FIELDS(questCategory, contentType, mainImg, block, blocklockicon, openEffect, checkTicket)

  // Returns whether the feature can be used. Checks the conditions of the design table first, then the server's lock.
  static bool Check(ContentType type, bool checkTicket, bool showToast);
  static void ShowLockedMsg(ContentType type, UnlockParamType lockedBy);

  void Init();  // call this once, from the owner
  void SetClickAction(Callback<> action);
  void check();  // updates the look; windows call this each time they are shown
  ContentLockState lockState() const { return lockState_; }

  void onEnable() override;

 private:
  void OnButtonClick();
  void doBlock(bool locked);
  void showUnlock();
  Routine doUnlockShow();

  ContentLockState lockState_ = ContentLockState::Lock;
  UnlockParamType lockedBy_{};
  Handle unlocking_;
  Callback<> actionButtonSuccess_;
};

}  // namespace Kelvo
