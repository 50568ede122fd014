#pragma once
#include "Kelvo/quests/GameGuideMgr.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Shows a hint page by page. The texts are in the category "gameguide": pet_0, pet_1 and so on.
class GameGuidePopUp : public PopUpBase {
 public:
  Live<Node> gotoAction, closeBtn, prevPage, nextPage;  // a tap on the pop-up also opens the next page
  Live<Label> textDesc;
  FIELDS(gotoAction, closeBtn, prevPage, nextPage, textDesc)
  void plain(Node& node);

  GameGuideType curType() const { return curType_; }  // None while the pop-up is closed
  void Show(GameGuideType type, bool haveAction, bool repeatable);
  void Hide() { Close(); }
  void DoClose() override;  // the hint isn't marked as shown, unless processClose() was called
  void onWake() override;

 private:
  Text getPageDesc(int page) const;  // absent after the last page
  void refreshGuideInfo();
  void processPageChange(int delta);
  void processPrevPage() { processPageChange(-1); }
  void processNextPage() { processPageChange(1); }
  void processAction();
  void processClose();

  GameGuideType curType_{};
  int curPageNumber_ = 0;
  bool repeatable_ = false;
};

}  // namespace Kelvo
