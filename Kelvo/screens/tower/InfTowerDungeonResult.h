#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Result of a run in the tower: the highest cleared floor, and the rewards. It remains open until the player returns to
// the field.
class InfTowerDungeonResult : public WidgetWindow {
 public:
  Live<Button> Btn_Return;
  Live<Node> success, failed;
  Live<GridLayout> itemGrid;
  Live<LayoutGroup> pointGrid;
  Live<Label> tmp_title;
  Live<Rect> rtScrollRect;
  FIELDS(base<WidgetWindow>(this), Btn_Return, success, failed, itemGrid, pointGrid, tmp_title, rtScrollRect)
  void plain(Node& node);

  Callback<> onReturnToField;  // called after the return to the field
  // A clearedStage below 1 means that no floor was cleared, and shows no reward.
  void SetReward(int clearedStage, const Ref<RewardInfo>& reward);
  void OnReturn();
  bool Close() override { return false; }
  bool shouldBeOnCloseBtnList() const override { return true; }
  void onWake() override;
};

}  // namespace Kelvo
