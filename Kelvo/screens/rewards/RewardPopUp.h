#pragma once
#include "Kelvo/ui/mainscreen/MainUI.h"
#include "Kelvo/ui/windows/PopUpBase.h"

namespace Kelvo {

// Shows what the player has won, for a few seconds.
class RewardPopUp : public PopUpBase {
 public:
  float closeDelay = 5;
  Live<GridLayout> grid;
  Live<Button> Btn_Close;
  FIELDS(closeDelay, grid, Btn_Close)
  static void plain(Node& node);

  void Show(const Ref<RewardInfo>& reward);
  void onWake() override;
};

// A reward that waits for its turn.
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

// Dice for what a party has found; whoever wants it throws one. Nobody does yet.
class RewardDicePopUp : public PopUpBase {
 public:
  Live<Button> Btn_Roll;
  Live<Node> ready, waitingOthers;
  FIELDS(Btn_Roll, ready, waitingOthers)
};

}  // namespace Kelvo
