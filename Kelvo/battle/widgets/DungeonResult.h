#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace Kelvo {

class SmartGrid;

// The result of a dungeon, with its reward. The window stays open until the player returns to the field.
class DungeonResult : public WidgetWindow {
 public:
  Live<Node> success, fail;
  Live<SmartGrid> grid;  // list of the rewards
  Live<Button> Btn_ReturnSuccess, Btn_ReturnFailed;
  List<Live<Label>> tmp_titleTexts = empty;  // all of them show the name of the dungeon
  Live<Node> rewardTitle, rewardGuildRaidText, rewardMailSentObj;
  FIELDS(base<WidgetWindow>(this), success, fail, grid, Btn_ReturnSuccess, Btn_ReturnFailed, tmp_titleTexts,
         rewardTitle, rewardGuildRaidText, rewardMailSentObj)
  void plain(Node& node);

  void Set(bool victory, bool rewardMailSent, Ref<RewardInfo> reward, Callback<> onReturnToField);
  void OnReturn();
  bool Close() override { return false; }
  bool shouldBeOnCloseBtnList() const override { return true; }
  void onWake() override;

 private:
  Callback<> onReturnToField_;
};

}  // namespace Kelvo
