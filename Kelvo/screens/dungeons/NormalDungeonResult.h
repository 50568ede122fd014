#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

// Result of a normal dungeon: rewards found on the way, and for completing it. Stays open until the player returns to
// the field.
class NormalDungeonResult : public WidgetWindow {
 public:
  Live<Button> Btn_Return;
  Live<GridLayout> itemGrid, pointGrid, completeRewardGrid;
  Live<Node> foundTitle, completeTitle;  // headings of the two kinds of rewards; hidden if there are none
  FIELDS(base<WidgetWindow>(this), Btn_Return, itemGrid, pointGrid, completeRewardGrid, foundTitle, completeTitle)
  void plain(Node& node);

  Callback<> onReturnToField;                             // called after the return to the field
  void SetCompleteReward(const Ref<RewardInfo>& reward);  // for completing the dungeon
  void SetReward(const Ref<RewardInfo>& accumulated);     // found on the way
  void OnReturn();
  bool Close() override { return false; }
  bool shouldBeOnCloseBtnList() const override { return true; }
  void onWake() override;
};

}  // namespace Kelvo
