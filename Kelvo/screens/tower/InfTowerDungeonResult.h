#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Result of a climb: how far it led, and what it gave. It stays until the player returns to the field.
class InfTowerDungeonResult : public WidgetWindow {
 public:
  Live<Button> Btn_Return;
  Live<Node> success, failed;
  Live<GridLayout> itemGrid;
  Live<LayoutGroup> pointGrid;
  Live<Label> tmp_title;
  Live<Rect> rtScrollRect;
  FIELDS(base<WidgetWindow>(this), Btn_Return, success, failed, itemGrid, pointGrid, tmp_title, rtScrollRect)
  static void plain(Node& node);

  Callback<> onReturnToField;                                       // once he is there
  void SetReward(int clearedStage, const Ref<RewardInfo>& reward);  // below 1 for none, which gives nothing
  void OnReturn();
  bool Close() override { return false; }
  bool shouldBeOnCloseBtnList() const override { return true; }
  void onWake() override;
};

}  // namespace Kelvo
