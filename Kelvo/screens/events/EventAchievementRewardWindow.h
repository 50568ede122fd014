#pragma once
#include "Kelvo/screens/events/EventPanel.h"
#include "Kelvo/ui/windows/WidgetBase.h"

namespace Kelvo {

class SmartGrid;

// A step of an event: what it asks for, what it gives, and whether it was taken. Those in a row are joined by lines.
class EventAchievementRewardListItem : public WidgetBase {
 public:
  static constexpr int MaxSlotCount = 4;  // icons at least, perhaps empty
  static constexpr float plainHeight = 76;

  Live<SmartGrid> itemGrid;
  Live<Node> objReward, objRewardNot, objComplete;  // take it, not yet, taken
  Live<Image> imgRewardBoardBG, imgLine_U, imgLine_D, imgTargetBG;
  Live<Node> objWing, objEffect;
  Live<Label> tmpValTarget, tmpTxtlevel;
  FIELDS(itemGrid, objReward, objRewardNot, objComplete, imgRewardBoardBG, imgLine_U, imgLine_D, imgTargetBG, objWing,
         objEffect, tmpValTarget, tmpTxtlevel)
  static void plain(Node& node);

  void initListItem(uint64_t eventId, int step, Callback<int> callback);
  bool isProcessingStep() const;  // the one on which the player works
  void DoInvalidate() override;
  void onWake() override;

 private:
  void onRewardRequest();
  uint64_t eventId_ = 0;
  int curStepKey_ = 0;
  Callback<int> callback_;
};

// An event with goals in steps.
class EventAchievementRewardWindow : public EventPanel {
 public:
  Live<LabelLocalFormat> fmtBody, fmtTarget;  // its text, and how far one has come
  Live<SmartGrid> listGrid;
  Live<Node> emptyObj;
  FIELDS(base<EventPanel>(this), fmtBody, fmtTarget, listGrid, emptyObj)
  static void plain(Node& node);

 private:
  void refreshRewards(const EventDataInfo& event, const EventDataSchema& record) override;
};

}  // namespace Kelvo
