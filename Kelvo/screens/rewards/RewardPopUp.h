#pragma once
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Shows a received reward for a few seconds.
class RewardPopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<GridLayout> grid;
  Live<Button> Btn_Close;
  FIELDS(closeDelay, grid, Btn_Close)
  void plain(Node& node);

  void Show(const Ref<RewardInfo>& reward);
  void onWake() override;
};

// A queued RewardPopUp.
class RewardPopUpQueue : public IPopupQueue {
 public:
  explicit RewardPopUpQueue(Ref<RewardInfo> reward);
  bool show(MainUI& ui) override;
  void hide(MainUI& ui) override;
  bool isCompleted(MainUI& ui) override;

 private:
  bool showed_ = false;
  Ref<RewardInfo> reward_;
};

// Lets the members of a party roll dice for an item. Not used yet.
class RewardDicePopUp : public PopUpBase {
 public:
  Live<Button> Btn_Roll;
  Live<Node> ready, waitingOthers;
  FIELDS(Btn_Roll, ready, waitingOthers)
};

}  // namespace Kelvo
