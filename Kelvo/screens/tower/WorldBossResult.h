#pragma once
#include "Kelvo/ui/windows/WidgetWindow.h"

namespace KelvoBattleLib {
struct WorldBossData;
}

namespace Kelvo {

// Result of the fight against a world boss. It remains open until the player returns to the field.
class WorldBossResult : public WidgetWindow {
 public:
  Live<Node> success;
  Live<Image> successBossImg;
  Live<Label> successMessage;  // contains the name of the boss, as does failMessage
  Live<Node> fail;
  Live<Image> failBossImg;
  Live<Label> failMessage;
  Live<Button> Btn_ReturnSuccess, Btn_ReturnFailed;
  Live<GridLayout> itemRewardGrid, pointRewardGrid;
  Live<Node> rewardTitle, rewardMailSentObj;
  Live<Rect> rtScrollRect;
  FIELDS(base<WidgetWindow>(this), success, successBossImg, successMessage, fail, failBossImg, failMessage,
         Btn_ReturnSuccess, Btn_ReturnFailed, itemRewardGrid, pointRewardGrid, rewardTitle, rewardMailSentObj,
         rtScrollRect)
  void plain(Node& node);

  void Set(bool victory, Ptr<const WorldBossData> field, bool rewardMailSent, const Ref<RewardInfo>& reward,
           Callback<> onReturnToField);
  void OnReturn();
  bool Close() override { return false; }
  bool shouldBeOnCloseBtnList() const override { return true; }
  void onWake() override;

 private:
  Callback<> onReturnToField_;
};

}  // namespace Kelvo
