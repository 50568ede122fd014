#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Result of a normal dungeon: what was won on the way, and at its end. It stays until the player returns to the field.
class NormalDungeonResult : public WidgetWindow {
 public:
  Live<Button> Btn_Return;
  Live<GridLayout> itemGrid, pointGrid, completeRewardGrid;
  Live<Node> foundTitle, completeTitle;  // above what was won on the way and at the end, if anything was
  FIELDS(base<WidgetWindow>(this), Btn_Return, itemGrid, pointGrid, completeRewardGrid, foundTitle, completeTitle)
  static void plain(Node& node);

  Callback<> onReturnToField;                             // once he is there
  void SetCompleteReward(const Ref<RewardInfo>& reward);  // for the end of the dungeon
  void SetReward(const Ref<RewardInfo>& accumulated);     // won on the way
  void OnReturn();
  bool Close() override { return false; }
  bool shouldBeOnCloseBtnList() const override { return true; }
  void onWake() override;
};

}  // namespace Kelvo
