#pragma once
#include "Kelvo/core/contents/EventDataManager.h"
#include "Kelvo/ui/mainscreen/NotifierManager.h"
#include "Kelvo/ui/windows/WidgetWindow.h"
#include "KelvoBattleLib/tables/content/AchievementTypes.h"

namespace Kelvo {

class EventPremiumPassWindow;
class ItemIconWidget;
class LabelLocalFormat;
class PriceWidget;
class SmartGrid;

// Reward of a step in one of the two tracks.
class EventPremiumPassRewardItemSub : public WidgetBase {
 public:
  Live<Label> tmpTxtGoal;
  Live<ItemIconWidget> rewardIcon;
  Live<Node> noreward;
  Live<Node> btnReward, btnDisable;  // the latter greys out the former
  Live<Node> btnComplete, markComplete;
  FIELDS(tmpTxtGoal, rewardIcon, noreward, btnReward, btnDisable, btnComplete, markComplete)
  void plain(Node& node);

  void initListItem(PrePassDay day, int checkKey, bool normal);
  void DoInvalidate() override;
  void onWake() override;

 private:
  void requestEventDataReward();
  PrePassDay curPassDay_ = PrePassDay::None;
  int checkKey_ = 0;
  bool normalMode_ = true;
  bool rewardAble_ = false;
};

// A step with the rewards of both tracks.
class EventPremiumPassRewardItem : public WidgetBase {
 public:
  Live<EventPremiumPassRewardItemSub> itemSubNormal, itemSubPremium;
  FIELDS(itemSubNormal, itemSubPremium)
  void plain(Node& node);
  static constexpr float plainHeight = 80;

  void initListItem(PrePassDay day, int checkKey);
};

// A day with its task and steps. Until the player has bought the premium track, the price covers its rewards.
class EventPremiumPassRewardBody : public WidgetBase {
 public:
  Live<Image> bgLink;
  Live<LabelLocalFormat> fmtTitleGoal;  // day, task and progress
  Live<SmartGrid> itemGrid;
  Live<Node> buyPremium, btnBuyPremium;
  Live<PriceWidget> buyPriceInfo;
  FIELDS(bgLink, fmtTitleGoal, itemGrid, buyPremium, btnBuyPremium, buyPriceInfo)
  void plain(Node& node);

  void refreshRewardBoby(PrePassDay day, EventPremiumPassWindow& parent);
  static Text getTargetString(AchievementTaskType taskType);  // empty if no pass has this task
  void onWake() override;
  void onFrame() override;

 private:
  void refreshTargetString();
  void processBuyPremiumPass();
  void showSteps();

  Live<EventPremiumPassWindow> parentWindow_;
  PrePassDay curPassDay_ = PrePassDay::None;
  AchievementTaskType curTargetTask_{};
  float refreshCheckTime_ = 0;
  int prevTargetCount_ = 0;
};

// Premium pass: seven days, each with its own goals. Shows the current day.
class EventPremiumPassWindow : public WidgetWindow {
 public:
  Live<LabelLocalFormat> tmpEndDate;
  Live<EventPremiumPassRewardBody> rewardBody;
  Live<Node> objEmpty;  // shown after the last day
  FIELDS(base<WidgetWindow>(this), tmpEndDate, rewardBody, objEmpty)
  void plain(Node& node);

  void selectPassDay(PrePassDay day);
  PrePassDay todayPassDay() const { return todayPassDay_; }

  void Show(bool show) override;
  void DoInvalidate() override;
  void onFrame() override;

 private:
  void initPremiumPassWnd();
  void refreshEndTimeString();

  bool hasPass_ = true;
  PrePassDay todayPassDay_ = PrePassDay::None;
  uint32_t eventEndTime_ = 0, nextTimeUsec_ = 0;
  float checkUpdate_ = 1;
};

}  // namespace Kelvo
