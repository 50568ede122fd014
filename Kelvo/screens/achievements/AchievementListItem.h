#pragma once
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

namespace Kelvo {

class ItemIconWidget;

// An achievement or daily mission in the list, with the progress and reward of its next step.
class AchievementListItem : public Component {
 public:
  Live<Node> bgCompleted;  // shown while a reward can be claimed
  // Only one is shown, depending on the state: all steps done, reward claimable, in progress.
  Live<Button> Btn_RewardComplete, Btn_Receive, Btn_Img;
  Live<Label> tmp_title;
  Live<Slider> progress;
  Live<Image> icon;
  Live<Node> skylightObj, goldObj, topazObj;  // parents of the amounts below
  Live<Label> skylight, topaz, goldText;
  Live<ItemIconWidget> rewardItem;  // first item of the reward
  FIELDS(bgCompleted, Btn_RewardComplete, Btn_Receive, Btn_Img, tmp_title, progress, icon, skylightObj, goldObj,
         topazObj, skylight, topaz, goldText, rewardItem)
  void plain(Node& node);
  static constexpr float plainHeight = 108;

  void Set(const AchievementData& goal);
  void onWake() override;
  void onFrame() override;

 private:
  void showProgress();
  void showReward();
  void updateSub_PlayTime();
  void OnReceive();
  void onTestClicked();

  Ptr<const AchievementData> data_;
  int64_t checkPlayTimeMin_ = 0;  // play time included in the shown progress, in minutes
  TestClick cheatClick_{3, 1};
};

// A single achievement with all rewards of its next step.
class AchievementRewardWidget : public Component {
 public:
  Live<Label> tmp_category, tmp_title;
  Live<GridLayout> points, items;
  Live<Button> Btn_Recv;
  FIELDS(tmp_category, tmp_title, points, items, Btn_Recv)

  void Set(const AchievementData& goal, Callback<> onReceived);
  void onWake() override;

 private:
  void OnRecv();
  Ptr<const AchievementData> data_;
  Callback<> onReceivedCallback_;
};

}  // namespace Kelvo
