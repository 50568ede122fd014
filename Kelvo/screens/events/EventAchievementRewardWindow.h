#pragma once
#include "Kelvo/screens/events/EventPanel.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class SmartGrid;

// A step of an event: its goal, its rewards, and whether they were claimed. Lines connect it to the steps before and
// after it.
class EventAchievementRewardListItem : public WidgetBase {
 public:
  static constexpr int MaxSlotCount = 4;  // minimum number of icons; unused ones are empty
  static constexpr float plainHeight = 76;

  Live<SmartGrid> itemGrid;
  Live<Node> objReward, objRewardNot, objComplete;  // rewards claimable, goal not reached, rewards claimed
  Live<Image> imgRewardBoardBG, imgLine_U, imgLine_D, imgTargetBG;
  Live<Node> objWing, objEffect;
  Live<Label> tmpValTarget, tmpTxtlevel;
  FIELDS(itemGrid, objReward, objRewardNot, objComplete, imgRewardBoardBG, imgLine_U, imgLine_D, imgTargetBG, objWing,
         objEffect, tmpValTarget, tmpTxtlevel)
  void plain(Node& node);

  void initListItem(uint64_t eventId, int step, Callback<int> callback);
  bool isProcessingStep() const;  // whether this is the next step to reach
  void DoInvalidate() override;
  void onWake() override;

 private:
  void onRewardRequest();
  uint64_t eventId_ = 0;
  int curStepKey_ = 0;
  Callback<int> callback_;
};

// Panel of an event with goals in several steps.
class EventAchievementRewardWindow : public EventPanel {
 public:
  Live<LabelLocalFormat> fmtBody, fmtTarget;  // the event's message, and the player's progress
  Live<SmartGrid> listGrid;
  Live<Node> emptyObj;
  FIELDS(base<EventPanel>(this), fmtBody, fmtTarget, listGrid, emptyObj)
  void plain(Node& node);

 private:
  void refreshRewards(const EventDataInfo& event, const EventDataSchema& record) override;
};

}  // namespace Kelvo
