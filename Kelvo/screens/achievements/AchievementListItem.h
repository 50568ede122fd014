#pragma once
#include "Kelvo/devtools/TestClick.h"
#include "Kelvo/ui/windows/WidgetBase.h"
#include "KelvoBattleLib/tables/quests/AchievementTable.h"

namespace Kelvo {

class ItemIconWidget;

// A goal in the list: how far one is, and what the next step gives.
class AchievementListItem : public Component {
 public:
  Live<Node> bgCompleted;                                 // while there is something to take
  Live<Button> Btn_RewardComplete, Btn_Receive, Btn_Img;  // one is seen: all is done, take it, go on
  Live<Label> tmp_title;
  Live<Slider> progress;
  Live<Image> icon;
  Live<Node> skylightObj, goldObj, topazObj;  // each with its amount
  Live<Label> skylight, topaz, goldText;
  Live<ItemIconWidget> rewardItem;  // the first of several
  FIELDS(bgCompleted, Btn_RewardComplete, Btn_Receive, Btn_Img, tmp_title, progress, icon, skylightObj, goldObj,
         topazObj, skylight, topaz, goldText, rewardItem)
  static void plain(Node& node);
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
  int64_t checkPlayTimeMin_ = 0;  // the minutes that are shown
  TestClick cheatClick_{3, 1};
};

// A goal by itself, with all that its next step gives.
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
