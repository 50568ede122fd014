#pragma once
#include "Kelvo/core/contents/ContentsUnlockStore.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/quests/QuestCategory.h"

namespace Kelvo {

// A button of a feature that may still be closed.
class ContentsButton : public WidgetBase {
 public:
  static constexpr bool needsArt = true;
  QuestCategory questCategory = QuestCategory::NotUse;  // whose switch the button of a chapter asks
  ContentType contentType{};
  Live<Image> mainImg;
  Live<Node> block, blocklockicon;  // seen while it is closed
  Live<Node> openEffect;            // plays when the player first sees it open
  bool checkTicket = false;         // it is closed without tickets, too
  FIELDS(questCategory, contentType, mainImg, block, blocklockicon, openEffect, checkTicket)

  // The common gate: the conditions of the design table first, then the server's switch.
  static bool Check(ContentType type, bool checkTicket, bool showToast);
  static void ShowLockedMsg(ContentType type, UnlockParamType lockedBy);

  void Init();  // once, by its owner
  void SetClickAction(Callback<> action);
  void check();  // the look; windows do it on every show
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
